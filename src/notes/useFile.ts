import { useEffect, useState } from 'react';
import { fileAddress } from '#/notes/attachments';

/** Where a note's file lies on this phone: undefined while that is looked up, null when it is on another phone. */
export function useFile(uri: string): string | null | undefined {
  const [address, setAddress] = useState<string | null>();
  useEffect(() => {
    let here = true;
    fileAddress(uri).then((found) => here && setAddress(found));
    return () => {
      here = false;
    };
  }, [uri]);
  return address;
}
