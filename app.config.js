/** @type {import("expo/config").ExpoConfig} */
const config = {
  name: 'Halvo Orvane',
  slug: 'halvo-orvane',
  scheme: 'halvoorvane',
  version: '1.0.0',
  orientation: 'default',
  userInterfaceStyle: 'automatic',
  backgroundColor: '#12021A',
  icon: './assets/icon.png',
  android: {
    adaptiveIcon: {
      foregroundImage: './assets/adaptive-foreground.png',
      backgroundImage: './assets/adaptive-background.png',
      monochromeImage: './assets/adaptive-monochrome.png',
      backgroundColor: '#12021A',
    },
    package: process.env.ANDROID_PACKAGE ?? 'org.halvoorvane.app',
    versionCode: Number(process.env.ANDROID_VERSION_CODE ?? 1),
  },
  web: { bundler: 'metro', output: 'single', favicon: './assets/favicon.png' },
  plugins: [
    ['expo-splash-screen', { image: './assets/splash.png', imageWidth: 180, backgroundColor: '#12021A' }],
    ['expo-notifications', { icon: './assets/notification.png', color: '#F9B233' }],
  ],
  experiments: { tsconfigPaths: true },
};

module.exports = config;
