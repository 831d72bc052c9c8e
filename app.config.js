const {
  CodeGenerator,
  withAndroidManifest,
  withAppBuildGradle,
  withGradleProperties,
  withMainActivity,
  withMainApplication,
  withStringsXml,
} = require('expo/config-plugins');

const { ANDROID_PACKAGE, ANDROID_VERSION_CODE, EXPO_PUBLIC_SUPABASE_URL, GOOGLE_SERVICES_FILE, UPDATES_URL } =
  process.env;

const gradleProperties = {
  // The phone's key-value store holds 6 MB by default: too little for years of notes, marks and cached chats.
  AsyncStorage_db_size_in_MB: '64',
  // Members load the whole package, and no phone runs the code for other processors.
  reactNativeArchitectures: 'armeabi-v7a,arm64-v8a',
  // Packed, the native code takes about half the data. The phone unpacks it once.
  'expo.useLegacyPackaging': 'true',
};

const withOwnProperties = (config) =>
  withGradleProperties(config, (gradle) => {
    const own = Object.entries(gradleProperties).map(([key, value]) => ({ type: 'property', key, value }));
    gradle.modResults = gradle.modResults.filter(({ key }) => !(key in gradleProperties)).concat(own);
    return gradle;
  });

/**
 * The notice of a shared screen takes its sign from this name only. Without one Android shows a notice of its own, which
 * offers to stop the app.
 */
const withSharingSign = (config) =>
  withStringsXml(config, (texts) => {
    texts.modResults.resources.drawable = [
      { $: { name: 'ic_notification' }, _: '@drawable/notification_icon' },
    ];
    return texts;
  });

/** All is written in English. A phone in Arabic may mirror the screens, and seek bars would run against the finger. */
const withLeftToRight = (config) =>
  withAndroidManifest(config, (manifest) => {
    Object.assign(manifest.modResults.manifest.application[0].$, {
      'android:supportsRtl': 'false',
      // A package that says otherwise would stop the build.
      'tools:replace': 'android:supportsRtl',
    });
    return manifest;
  });

/** Puts code into a native file, each piece before the line that it names: once, however often the project is made anew. */
const withCode = (withFile, tag, pieces) => (config) =>
  withFile(config, (file) => {
    pieces.forEach(([anchor, newSrc], index) => {
      const { contents } = file.modResults;
      const merge = { tag: `${tag}-${index}`, src: contents, newSrc, anchor, offset: 0, comment: '//' };
      file.modResults.contents = CodeGenerator.mergeContents(merge).contents;
    });
    return file;
  });

/**
 * Gradle sees neither the settings nor the data that go into the scripts. It would take those of the build before, with
 * the old address of the backend, and date the package so that scripts fetched for the last one pass for newer.
 */
const withFreshScripts = withCode(withAppBuildGradle, 'fresh-scripts', [
  [
    /^dependencies \{/,
    `tasks.matching { it.name ==~ /create.+(JsAndAssets|UpdatesResources)/ }.configureEach {
    outputs.upToDateWhen { false }
}`,
  ],
]);

/**
 * Android brings an app that it had ended, or that was left and is chosen among the recent ones, back with the link or
 * notice that once began it. And it tells of the one that was just tapped before anything listens.
 */
const withNewestTap = withCode(withMainActivity, 'newest-tap', [
  [
    /^import android\.os\.Build$/,
    `import android.content.Intent
import com.facebook.react.ReactInstanceEventListener
import com.facebook.react.bridge.ReactContext`,
  ],
  [
    /override fun onCreate\(/,
    `  override fun onNewIntent(intent: Intent) {
    setIntent(intent)
    val host = reactHost
    if (host.currentReactContext != null) return super.onNewIntent(intent)
    host.addReactInstanceEventListener(object : ReactInstanceEventListener {
      override fun onReactContextInitialized(context: ReactContext) {
        host.removeReactInstanceEventListener(this)
        super@MainActivity.onNewIntent(intent)
      }
    })
  }`,
  ],
  [
    /super\.onCreate\(null\)/,
    `    val isFromRecent = (intent.flags and Intent.FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY) != 0
    if (savedInstanceState != null || isFromRecent) intent = Intent(Intent.ACTION_MAIN)`,
  ],
]);

/** Android colours the bar with the phone's buttons once, by the phone's theme: it would stand white below a dark app. */
const withButtonsInTheme = withCode(withMainActivity, 'buttons-in-theme', [
  [
    /^import android\.os\.Build$/,
    `import android.content.res.Configuration
import androidx.core.view.WindowInsetsControllerCompat`,
  ],
  [
    /override fun onCreate\(/,
    `  override fun onConfigurationChanged(newConfig: Configuration) {
    super.onConfigurationChanged(newConfig)
    // The app's own theme: newConfig may tell of the phone's.
    val night = resources.configuration.uiMode and Configuration.UI_MODE_NIGHT_MASK
    val isDark = night == Configuration.UI_MODE_NIGHT_YES
    WindowInsetsControllerCompat(window, window.decorView).isAppearanceLightNavigationBars = !isDark
    // Later versions find the fitting background by themselves.
    if (Build.VERSION.SDK_INT in Build.VERSION_CODES.O..Build.VERSION_CODES.P) {
      window.navigationBarColor = (if (isDark) 0x801B1B1B else 0xE6FFFFFF).toInt()
    }
  }`,
  ],
]);

/**
 * On a mobile network a connection can die without a word. The phone would go on sending every request over it for
 * minutes, also when the network has long been back: only questions that nobody answers tell.
 *
 * No store for answers: several parts make such a client, and one folder can't serve two of them.
 */
const withPings = withCode(withMainApplication, 'pings', [
  [
    /^import android\.app\.Application$/,
    `import com.facebook.react.modules.network.OkHttpClientProvider
import java.util.concurrent.TimeUnit`,
  ],
  [
    /^ +loadReactNative\(this\)$/,
    `    OkHttpClientProvider.setOkHttpClientFactory {
      OkHttpClientProvider.createClientBuilder().pingInterval(30, TimeUnit.SECONDS).build()
    }`,
  ],
]);

const cameraText = 'Allow Halvo Orvane to take pictures and videos that you share.';
const microphoneText = 'Allow Halvo Orvane to record your voice notes and find verses by voice.';
const locationText = 'Allow Halvo Orvane to share your location with people you choose.';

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
    package: ANDROID_PACKAGE || 'org.halvoorvane.app',
    versionCode: Number(ANDROID_VERSION_CODE || 1),
    permissions: [
      'REQUEST_INSTALL_PACKAGES',
      'POST_NOTIFICATIONS',
      'VIBRATE',
      // "Starts in an hour" could come an hour late. Phones before Android 13 know the first name only.
      'SCHEDULE_EXACT_ALARM',
      'USE_EXACT_ALARM',
      // Calls: headsets, and a screen that is shared while another app is in front.
      'BLUETOOTH_CONNECT',
      'FOREGROUND_SERVICE_MEDIA_PROJECTION',
    ],
    ...(GOOGLE_SERVICES_FILE ? { googleServicesFile: GOOGLE_SERVICES_FILE } : {}),
    // Share links open the app instead of the browser.
    intentFilters: EXPO_PUBLIC_SUPABASE_URL?.startsWith('https://')
      ? [
          {
            action: 'VIEW',
            data: [
              {
                scheme: 'https',
                host: new URL(EXPO_PUBLIC_SUPABASE_URL).host,
                pathPrefix: '/functions/v1/updates',
              },
            ],
            category: ['BROWSABLE', 'DEFAULT'],
          },
        ]
      : [],
  },
  web: { bundler: 'metro', output: 'single', favicon: './assets/favicon.png' },
  // Scripts fetched over the air fit only packages of the same version.
  runtimeVersion: { policy: 'appVersion' },
  updates: UPDATES_URL ? { url: UPDATES_URL } : { enabled: false },
  plugins: [
    ['expo-splash-screen', { image: './assets/splash.png', imageWidth: 180, backgroundColor: '#12021A' }],
    ['expo-notifications', { icon: './assets/notification.png', color: '#F9B233' }],
    ['expo-camera', { cameraPermission: cameraText, microphonePermission: microphoneText }],
    ['expo-audio', { microphonePermission: microphoneText }],
    ['expo-image-picker', { cameraPermission: cameraText, microphonePermission: microphoneText }],
    [
      'expo-location',
      {
        locationAlwaysAndWhenInUsePermission: locationText,
        isAndroidBackgroundLocationEnabled: true,
        isAndroidForegroundServiceEnabled: true,
      },
    ],
    ['@livekit/react-native-expo-plugin', { android: { enableScreenShareService: true } }],
    withOwnProperties,
    withSharingSign,
    withLeftToRight,
    withFreshScripts,
    withNewestTap,
    withButtonsInTheme,
    withPings,
  ],
  experiments: { tsconfigPaths: true },
};

module.exports = config;
