/** @type {import("expo/config").ExpoConfig} */
const config = {
  name: 'Halvo Orvane',
  slug: 'halvo-orvane',
  scheme: 'halvoorvane',
  version: '1.0.0',
  orientation: 'default',
  userInterfaceStyle: 'automatic',
  backgroundColor: '#12021A',
  android: {
    package: process.env.ANDROID_PACKAGE ?? 'org.halvoorvane.app',
    versionCode: Number(process.env.ANDROID_VERSION_CODE ?? 1),
  },
  web: { bundler: 'metro', output: 'single' },
  experiments: { tsconfigPaths: true },
};

module.exports = config;
