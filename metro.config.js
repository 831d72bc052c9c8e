const { getDefaultConfig } = require('expo/metro-config');
const { leanPackages } = require('./tools/lean.cjs');

const config = getDefaultConfig(__dirname);
// Bible books, devotions and the prayer room's paintings ship as files of their own ending: as JSON they would land in the script bundle.
config.resolver.assetExts.push('bible', 'devotions', 'murals');

// Settings are written into the scripts: the cache must not give back those of another build.
const settings = Object.entries(process.env).filter(([name]) => name.startsWith('EXPO_PUBLIC_'));
config.cacheVersion += JSON.stringify(settings.sort());

const lean = leanPackages(['valibot', '@tanstack/react-query']);
// A phone has the whole icon font; a browser fetches only the signs in use, see tools/signs.ts.
const icons = '@expo/vector-icons/build/vendor/react-native-vector-icons';
const browser = {
  ...lean,
  // The phones' engine can't read this form of it.
  ...leanPackages(['@supabase/supabase-js']),
  [`${icons}/Fonts/Ionicons.ttf`]: `${__dirname}/src/core/built/Ionicons.ttf`,
  [`${icons}/glyphmaps/Ionicons.json`]: `${__dirname}/src/core/built/Ionicons.json`,
};
config.resolver.resolveRequest = (context, name, platform) => {
  const own = platform === 'web' ? browser : lean;
  return context.resolveRequest(context, (!context.dev && own[name]) || name, platform);
};

module.exports = config;
