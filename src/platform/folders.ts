import { Directory, File } from 'expo-file-system';

/** Folders outside the app, which the member opens to it. */
export const folders = {
  /** The address of the chosen folder, which stays valid over restarts; null when none was chosen. */
  async pick(): Promise<string | null> {
    try {
      return (await Directory.pickDirectoryAsync()).uri;
    } catch (error) {
      if (/cancel/i.test(String(error))) return null;
      throw error;
    }
  },

  async write(folder: string, name: string, mime: string, bytes: Uint8Array): Promise<void> {
    const file = new Directory(folder).createFile(name, mime);
    try {
      new File(file.uri).write(bytes);
    } catch (error) {
      // No half file may stay behind in the member's folder.
      if (file.exists) file.delete();
      throw error;
    }
  },
};
