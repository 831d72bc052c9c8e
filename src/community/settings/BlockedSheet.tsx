import { ActivityIndicator, Text, View } from 'react-native';
import { useRowAction } from '#/core/async';
import { Failure } from '#/core/Failure';
import { Button, useUi } from '#/core/kit';
import { PersonRow } from '#/core/PersonRow';
import { useRows } from '#/core/rows';
import { BottomSheet } from '#/core/sheets';
import { readBlocked, setBlocked } from '#/social/people/blocks';

/** Whom the member has blocked, and the way to take it back. */
export function BlockedSheet({ me, onClose }: { me: string; onClose(): void }) {
  const ui = useUi();
  const { data, error, reload } = useRows(['blocked'], () => readBlocked(me), {
    live: [{ table: 'blocks' }],
  });
  const lift = useRowAction(async (id: string) => {
    await setBlocked(me, id, false);
    reload();
  });
  return (
    <BottomSheet title="Blocked accounts" onClose={onClose}>
      {!data && !error && <ActivityIndicator />}
      <Failure text={lift.error ?? error} />
      {data?.length === 0 && (
        <Text style={ui.body}>
          You have not blocked anyone. You can block someone from the ⋯ on their profile.
        </Text>
      )}
      <View>
        {data?.map((card) => (
          <PersonRow
            key={card.id}
            card={card}
            right={
              <Button
                title="Unblock"
                outline
                turns={lift.busy(card.id)}
                onPress={() => void lift.go(card.id)}
              />
            }
          />
        ))}
      </View>
    </BottomSheet>
  );
}
