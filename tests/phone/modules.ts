import { randomUUID } from 'node:crypto';
import { readdirSync } from 'node:fs';
import { basename, join, parse } from 'node:path';
import { pathToFileURL } from 'node:url';
import { expoModules, NativeObject } from './expoModules.ts';
import { fetching } from './fetching.ts';
import { StoredFile } from './files.ts';
import { SIZE } from './screen.ts';
import type { Failed } from './scripts.ts';

type Done = (error: null, answer?: unknown) => void;

interface Exception {
  message: string;
  originalMessage?: string;
  stack: { file: string; methodName: string; lineNumber: number; column: number }[];
}

/** Names under which packages look for something that this app doesn't have. */
const ABSENT = /^(EX|Expo|NativeUnimodule|PlatformLocalStorage|RNC_)/;

/** Has every function there is. Those that aren't given do nothing. */
export const anything = (given: object = {}): object =>
  new Proxy(given, {
    get(_, name) {
      if (name in given) return Reflect.get(given, name);
      return name === 'getConstants' ? () => ({}) : () => {};
    },
  });

const no = (answer: (value: boolean) => void) => answer(false);

/** React Native's own modules, as far as the app waits for their answers. */
function answers(kept: Map<string, string>, failed: Failed): Record<string, object> {
  const pixels = { width: SIZE.width * 3, height: SIZE.height * 3, scale: 3, fontScale: 1 };
  const Dimensions = { windowPhysicalPixels: pixels, screenPhysicalPixels: pixels };
  return {
    PlatformConstants: { getConstants: () => ({ Version: 35, reactNativeVersion: {} }) },
    DeviceInfo: { getConstants: () => ({ Dimensions }) },
    AppState: { getConstants: () => ({ initialAppState: 'active' }) },
    AccessibilityInfo: { isReduceMotionEnabled: no, isTouchExplorationEnabled: no },
    IntentAndroid: { getInitialURL: async () => null },
    NativePerformanceCxx: { now: () => performance.now() },
    NativeMicrotasksCxx: { queueMicrotask },
    NativeIdleCallbacksCxx: { requestIdleCallback: setImmediate },
    ExceptionsManager: {
      reportException({ message, originalMessage, stack }: Exception) {
        const error = new Error(originalMessage ?? message);
        const lines = stack.map(
          ({ file, methodName, lineNumber, column }) =>
            `    at ${methodName} (${file}:${lineNumber}:${column + 1})`,
        );
        error.stack = [error.message, ...lines].join('\n');
        failed(error);
      },
    },
    RNCAsyncStorage: {
      multiGet: (names: string[], done: Done) =>
        done(
          null,
          names.map((name) => [name, kept.get(name) ?? null]),
        ),
      multiSet(rows: [string, string][], done: Done) {
        for (const [name, text] of rows) kept.set(name, text);
        done(null);
      },
      multiRemove(names: string[], done: Done) {
        for (const name of names) kept.delete(name);
        done(null);
      },
      getAllKeys: (done: Done) => done(null, [...kept.keys()]),
    },
  };
}

interface Options {
  /** The folder of the files that came with the scripts. */
  resources: string;
  kept: Map<string, string>;
  onRequest(change: 1 | -1): void;
  failed: Failed;
}

/** The globals through which scripts reach everything native but the screen. */
export function nativeModules({ resources, kept, onRequest, failed }: Options): object {
  const known = answers(kept, failed);
  const module = (name: string) => (ABSENT.test(name) ? null : anything(known[name]));
  const files = readdirSync(resources, { recursive: true, encoding: 'utf8' });
  const own = {
    ExponentConstants: { manifest: '{}' },
    ExpoAsset: {
      async downloadAsync(address: string) {
        const file = files.find((name) => parse(name).name === basename(address));
        if (!file) throw new Error(`The build has no file for ${address}`);
        return String(pathToFileURL(join(resources, file)));
      },
    },
    ExpoCrypto: { randomUUID },
    ExpoFetchModule: fetching(onRequest),
    ExpoFontLoader: { getLoadedFonts: () => [] },
    FileSystem: {
      FileSystemFile: StoredFile,
      FileSystemDirectory: StoredFile,
      documentDirectory: 'file:///nowhere/files/',
      cacheDirectory: 'file:///nowhere/cache/',
    },
  };
  return {
    RN$Bridgeless: true,
    RN$registerCallableModule() {},
    __turboModuleProxy: module,
    nativeModuleProxy: new Proxy({}, { get: (_, name) => module(String(name)) }),
    expo: {
      EventEmitter: NativeObject,
      NativeModule: NativeObject,
      SharedObject: NativeObject,
      SharedRef: NativeObject,
      modules: expoModules(own, failed),
      uuidv4: randomUUID,
      getViewConfig: () => ({ validAttributes: {}, directEventTypes: {} }),
    },
  };
}
