import { useState } from 'react';
import { refreshAccount } from '#/core/account';
import { useAction } from '#/core/async';
import { pickAvatar, uploadAvatar } from '#/core/uploads';

/** A new picture for the signed-in member: shown as soon as it is chosen, and taken back when it can't be stored. */
export function useOwnPicture(id: string) {
  const [chosen, setChosen] = useState<{ uri: string; saving: boolean } | null>(null);
  const { go, error } = useAction(async (camera: boolean) => {
    const uri = await pickAvatar(camera && `picture ${id}`);
    if (!uri) return;
    setChosen({ uri, saving: true });
    try {
      await uploadAvatar(id, uri);
      setChosen({ uri, saving: false });
    } catch (failure) {
      setChosen(null);
      throw failure;
    }
    await refreshAccount();
  });
  return { uri: chosen?.uri, saving: chosen?.saving ?? false, error, choose: go };
}
