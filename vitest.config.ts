import { fileURLToPath } from 'node:url';
import { transformWithOxc } from 'vite';
import { defineConfig } from 'vitest/config';

const at = (path: string) => fileURLToPath(new URL(path, import.meta.url));

export default defineConfig({
  plugins: [
    {
      // Several phone packages ship JSX in plain .js files.
      name: 'jsx-in-js',
      enforce: 'pre',
      transform(code, id) {
        if (!/node_modules\/.*\.js$/.test(id) || !/<[A-Za-z][^>]*\/?>/.test(code)) return null;
        return transformWithOxc(code, id, { lang: 'jsx' });
      },
    },
    {
      name: 'asset-as-number',
      enforce: 'pre',
      load: (id) => {
        // Drawn pictures look their number up, so they get an address instead.
        if (/\.(png|webp|jpg)$/.test(id)) return 'export default { uri: "picture.png", width: 1, height: 1 }';
        return /\.(ttf|m4a|wav|mp4|html|bible|devotions|murals)$/.test(id) ? 'export default 1' : null;
      },
    },
  ],
  define: { __DEV__: 'false', 'process.env.EXPO_OS': '"web"' },
  resolve: {
    alias: [
      { find: /^react-native$/, replacement: 'react-native-web' },
      // What this package builds for Node asks for the phone's own react-native.
      {
        find: /^react-native-safe-area-context$/,
        replacement: at('./node_modules/react-native-safe-area-context/lib/module/index.js'),
      },
      { find: /^#\//, replacement: `${at('./src')}/` },
    ],
    extensions: ['.web.tsx', '.web.ts', '.tsx', '.ts', '.web.js', '.js', '.json'],
  },
  test: {
    include: ['src/**/*.test.{ts,tsx}', 'local/**/*.test.ts', 'supabase/**/*.test.ts', 'tools/**/*.test.ts'],
    server: { deps: { inline: [/expo/, /react-native/] } },
    // A phone that speaks German shows which dates follow it, and which are English everywhere.
    env: { LC_ALL: 'de_DE' },
    // A small machine takes three times as long as the one that the tests were written on.
    testTimeout: 60_000,
    // The first test of new migrations prepares the database for all others.
    hookTimeout: 60_000,
    expect: { poll: { timeout: 10_000 } },
  },
});
