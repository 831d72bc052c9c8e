const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);
// Bible books and devotions ship as files of their own ending: as JSON they would land in the script bundle.
config.resolver.assetExts.push('bible', 'devotions');
module.exports = config;
