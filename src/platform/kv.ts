import AsyncStorage from '@react-native-async-storage/async-storage';

/** Texts under names, kept on the phone. Every call may reject: "absent" is null, "unreadable" is not. */
export const store = {
  get: (key: string): Promise<string | null> => AsyncStorage.getItem(key),
  set: (key: string, text: string): Promise<void> => AsyncStorage.setItem(key, text),
  remove: (key: string): Promise<void> => AsyncStorage.removeItem(key),
  many: async (keys: string[]): Promise<Record<string, string | null>> =>
    Object.fromEntries(await AsyncStorage.multiGet(keys)),
  /** Every key that begins so, with its text: one question for many small rows. */
  under: async (prefix: string): Promise<[string, string][]> => {
    const keys = (await AsyncStorage.getAllKeys()).filter((key) => key.startsWith(prefix));
    const found = await AsyncStorage.multiGet(keys);
    return found.flatMap(([key, text]) => (text === null ? [] : [[key, text]]));
  },
  keys: async (): Promise<string[]> => [...(await AsyncStorage.getAllKeys())],
};
