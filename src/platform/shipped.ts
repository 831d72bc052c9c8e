import { Asset } from 'expo-asset';
import { readTextAt } from './disk';

/** The text of a file shipped with the app; rejects when it is missing. */
export async function readShipped(module: number): Promise<string> {
  const asset = await Asset.fromModule(module).downloadAsync();
  return readTextAt(asset.localUri ?? asset.uri);
}
