import { objectPath, upload } from '#/core/uploads';

const sent = new Map<string, string>();

/** Files of one post or story. One that has arrived isn't sent again when the member has to try once more. */
export function sendFiles(uid: string) {
  const used: string[] = [];
  return {
    async send({ uri, ext, type }: { uri: string; ext: string; type: string }, prefix = ''): Promise<string> {
      used.push(uri);
      const path = sent.get(uri) ?? (await upload('posts', objectPath(uid, ext, prefix), uri, type));
      sent.set(uri, path);
      return path;
    },
    /** Forgets the sent files: they belong to the stored post, and another one needs copies of its own. */
    stored() {
      for (const uri of used) sent.delete(uri);
    },
  };
}
