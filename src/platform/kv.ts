import AsyncStorage from '@react-native-async-storage/async-storage';

/** Texts under names, kept on the phone. Every call may reject: "absent" is null, "unreadable" is not. */
export const store = {
  get: (key: string): Promise<string | null> => AsyncStorage.getItem(key),
  set: (key: string, text: string): Promise<void> => AsyncStorage.setItem(key, text),
  remove: (key: string): Promise<void> => AsyncStorage.removeItem(key),
  many: async (keys: string[]): Promise<Record<string, string | null>> =>
    Object.fromEntries(await AsyncStorage.multiGet(keys)),
  keys: async (): Promise<string[]> => [...(await AsyncStorage.getAllKeys())],
};
