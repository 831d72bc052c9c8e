import { Text, View } from 'react-native';
import { useAction } from '#/core/async';
import { Failure } from '#/core/Failure';
import { Button, Input, useUi } from '#/core/kit';
import { LENGTHS } from '#/core/lengths';
import { useClosing } from '#/core/navigation';
import { BottomSheet } from '#/core/sheets';
import { themed } from '#/core/theme';
import { useEntered } from '#/core/typed';
import type { TalkRow } from '#/social/talk/room';

interface Props {
  m: TalkRow;
  onClose(): void;
  /** Fails with an error to show. */
  onSave(text: string): Promise<void>;
}

/** The words of a message, to be written anew. */
export function MessageEditor({ m, onClose, onSave }: Props) {
  const ui = useUi();
  const styles = useStyles();
  const before = m.body ?? '';
  const [text, setText, sending] = useEntered(`edit ${m.id}`, before);
  const close = useClosing(onClose);
  const saving = useAction(async () => {
    const now = text.trim();
    if (now && now !== before.trim()) await sending(() => onSave(text));
    close();
  });
  return (
    <BottomSheet
      title="Edit message"
      onClose={onClose}
      foot={
        <View style={styles.buttons}>
          <Button title="Cancel" outline onPress={onClose} />
          <Button title={saving.busy ? 'Saving…' : 'Save'} onPress={() => saving.go()} busy={saving.busy} />
        </View>
      }
    >
      <Text numberOfLines={2} style={[ui.mute, styles.before]}>
        {before}
      </Text>
      <Input
        aria-label="Message"
        placeholder="Message"
        autoFocus
        multiline
        maxLength={LENGTHS.direct_messages.body}
        value={text}
        onChangeText={setText}
        style={styles.field}
      />
      <Failure text={saving.error} />
    </BottomSheet>
  );
}

const useStyles = themed(() => ({
  before: { fontStyle: 'italic' },
  field: { minHeight: 96, maxHeight: 220, lineHeight: 22, textAlignVertical: 'top' },
  buttons: { flexDirection: 'row', justifyContent: 'flex-end', gap: 10 },
}));
