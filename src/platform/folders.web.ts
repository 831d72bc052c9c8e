/** A browser has one folder, its downloads, and asks by itself where it is set to. */
export const folders = {
  pick: async (): Promise<string | null> => 'downloads',

  async write(_folder: string, name: string, mime: string, address: string): Promise<void> {
    const link = document.createElement('a');
    const content = new Blob([await (await fetch(address)).blob()], { type: mime });
    link.href = URL.createObjectURL(content);
    link.download = name;
    link.click();
    setTimeout(() => URL.revokeObjectURL(link.href), 60_000);
  },
};
