import { Directory, File, FileMode } from 'expo-file-system';
import { baseOf } from '#/platform/mime';
import { pause } from '#/platform/waiting';

/** A whole film would fill the memory of a small phone. */
const PIECE = 4_194_304;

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

  /** Puts a copy of a file of the app there. */
  async write(folder: string, name: string, mime: string, address: string): Promise<void> {
    // The folder adds the ending of a type that it knows.
    const file = new File(new Directory(folder).createFile(baseOf(name), mime).uri);
    const source = new File(address).open(FileMode.ReadOnly);
    try {
      for (let piece = source.readBytes(PIECE); piece.length > 0; piece = source.readBytes(PIECE)) {
        file.write(piece, { append: true });
        // Lets the member's taps in between.
        await pause(0);
      }
    } catch (error) {
      // No half file may stay behind in the member's folder.
      if (file.exists) file.delete();
      throw error;
    } finally {
      source.close();
    }
  },
};
