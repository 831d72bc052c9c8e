import { Text } from 'react-native';
import { firstName } from '#/core/format';
import { Button, Input, useUi } from '#/core/kit';
import { LENGTHS } from '#/core/lengths';
import { BottomSheet } from '#/core/sheets';
import { useTheme } from '#/core/theme';
import { useEntered } from '#/core/typed';

interface Props {
  name?: string | null;
  onClose(): void;
  onStart(title: string): void;
}

/** Asks what a live is about. */
export function GoLiveSheet({ name, onClose, onStart }: Props) {
  const ui = useUi();
  const { colors } = useTheme();
  const [title, setTitle] = useEntered('live', '');
  return (
    <BottomSheet title="🔴 Go LIVE" onClose={onClose}>
      <Text style={ui.body}>
        Everyone gets a notification and can watch, comment and send reactions. Only you are on camera.
      </Text>
      <Input
        aria-label="What is it about?"
        placeholder={`What is it about? e.g. "Evening worship with ${firstName(name, 'me')}"`}
        maxLength={LENGTHS.meetings.title}
        value={title}
        onChangeText={setTitle}
      />
      <Button
        look="gold"
        icon="radio"
        title="Start live video"
        color="#FFFFFF"
        onPress={() => onStart(title.trim())}
        style={{ backgroundColor: colors.live }}
      />
    </BottomSheet>
  );
}
