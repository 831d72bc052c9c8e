import { StyleSheet, Text } from 'react-native';
import { useAction } from '#/core/async';
import { Failure } from '#/core/Failure';
import { Button, useUi } from '#/core/kit';
import { BottomSheet } from '#/core/sheets';
import { endLive } from '#/social/people/lives';

interface EndProps {
  id: string;
  watching: number;
  onClose(): void;
  onEnded(): void;
}

/** The live goes on for everybody when it could not be ended, so the host stays to try again. */
export function EndCard({ id, watching, onClose, onEnded }: EndProps) {
  const ui = useUi();
  const end = useAction(async () => {
    await endLive(id);
    onEnded();
  });
  return (
    <BottomSheet title="End your live?" held={end.busy} onClose={onClose}>
      <Text style={ui.body}>Everyone watching will see that it ended. {watching} watching now.</Text>
      <Failure text={end.error} />
      <Button
        look="gold"
        title="End live"
        color="#FFFFFF"
        busy={end.busy}
        onPress={end.go}
        style={styles.end}
      />
      <Button look="plain" title="Keep going" disabled={end.busy} onPress={onClose} />
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  end: { backgroundColor: '#E53935' },
});
