import { Text } from 'react-native';
import { Button, useUi } from '#/core/kit';
import { FootBar } from '#/social/talk/FootBar';

/** In place of the field while the member blocks the partner. */
export function BlockedBar({ first, onUnblock }: { first: string; onUnblock(): void }) {
  const ui = useUi();
  return (
    <FootBar>
      <Text style={[ui.body, { flex: 1 }]}>{`You blocked ${first}.`}</Text>
      <Button title="Unblock" onPress={onUnblock} />
    </FootBar>
  );
}
