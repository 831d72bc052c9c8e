const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);
// Bible books ship as files of their own ending: as JSON they would land in the script bundle.
config.resolver.assetExts.push('bible');
module.exports = config;
