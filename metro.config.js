const { getDefaultConfig } = require('expo/metro-config');
const { leanPackages } = require('./tools/lean.cjs');

const config = getDefaultConfig(__dirname);
// Bible books, devotions and the prayer room's paintings ship as files of their own ending: as JSON they would land in the script bundle.
config.resolver.assetExts.push('bible', 'devotions', 'murals');

const lean = leanPackages();
config.resolver.resolveRequest = (context, name, platform) =>
  context.resolveRequest(context, (!context.dev && lean[name]) || name, platform);

module.exports = config;
