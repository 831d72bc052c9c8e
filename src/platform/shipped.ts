import { Asset } from 'expo-asset';
import { readAddress, readTextAt } from '#/platform/disk';

async function addressOf(module: number): Promise<string> {
  const asset = await Asset.fromModule(module).downloadAsync();
  return asset.localUri ?? asset.uri;
}

/** The text of a file shipped with the app; rejects when it is missing. */
export const readShipped = async (module: number): Promise<string> => readTextAt(await addressOf(module));
export const readShippedBytes = async (module: number): Promise<Uint8Array> =>
  readAddress(await addressOf(module));
