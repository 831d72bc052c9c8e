import { readAddress } from '#/platform/disk';

export const contentOf = (uri: string): Promise<Blob | Uint8Array> => readAddress(uri);

/** A browser's files are sent like everything else. */
export const sendStored = (_url: string, _init: RequestInit, _still: number): Promise<Response> | null =>
  null;
