/** A browser has one folder, its downloads, and asks by itself where it is set to. */
export const folders = {
  pick: async (): Promise<string | null> => 'downloads',

  async write(_folder: string, name: string, mime: string, bytes: Uint8Array): Promise<void> {
    const link = document.createElement('a');
    const address = URL.createObjectURL(new Blob([bytes as BlobPart], { type: mime }));
    link.href = address;
    link.download = name;
    link.click();
    setTimeout(() => URL.revokeObjectURL(address), 60_000);
  },
};
