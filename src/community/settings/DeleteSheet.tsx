import { useState } from 'react';
import { Text } from 'react-native';
import { deleteAccount } from '#/community/settings/data';
import { useAction } from '#/core/async';
import { Failure } from '#/core/Failure';
import { Button, Field, useUi } from '#/core/kit';
import { BottomSheet } from '#/core/sheets';
import { RED } from '#/core/theme';

/** Asks once more, in the member's own hand, before an account is gone. */
export function DeleteSheet({ onClose, onGone }: { onClose(): void; onGone(): void }) {
  const ui = useUi();
  const [typed, setTyped] = useState('');
  const remove = useAction(async () => {
    await deleteAccount();
    onGone();
  });
  return (
    <BottomSheet title="Delete your account?" held={remove.busy} onClose={onClose}>
      <Text style={ui.body}>
        This removes your account for good: your profile, picture, videos, photos, stories, comments, likes,
        follows and messages. It cannot be undone.
      </Text>
      <Text style={ui.body}>Your notes and highlights on this phone stay on this phone.</Text>
      <Text style={ui.body}>
        What stays, without your name: the sums of your gifts, as the church must account for them, chat
        groups that you started, for those who are in them, announcements that you wrote, and requests for
        prayer that you sent without your name. The leaders’ reports and records stay as they were written.
      </Text>
      <Field
        label="Type DELETE to confirm."
        placeholder="DELETE"
        autoCapitalize="characters"
        autoCorrect={false}
        value={typed}
        onChangeText={(text) => {
          setTyped(text);
          remove.clear();
        }}
      />
      <Failure text={remove.error} />
      <Button
        look="gold"
        title="Delete my account"
        color="#FFFFFF"
        style={{ backgroundColor: RED }}
        disabled={typed.trim() !== 'DELETE'}
        busy={remove.busy}
        onPress={() => void remove.go()}
      />
      <Button title="Cancel" look="plain" disabled={remove.busy} onPress={onClose} />
    </BottomSheet>
  );
}
