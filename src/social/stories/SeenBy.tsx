import { ActivityIndicator, Text, View } from 'react-native';
import { Failure } from '#/core/Failure';
import { useUi } from '#/core/kit';
import { PersonRow } from '#/core/PersonRow';
import { useRows } from '#/core/rows';
import { BottomSheet } from '#/core/sheets';
import { useTheme } from '#/core/theme';
import { storyViewers } from '#/social/stories/data';

/** Who has seen a story of the member's own. */
export function SeenBy({ story, onClose }: { story: string; onClose(): void }) {
  const ui = useUi();
  const { colors } = useTheme();
  const { data, error } = useRows(['storyViewers', story], () => storyViewers(story));
  return (
    <BottomSheet title={data ? `Seen by ${data.length}` : 'Seen by'} max={0.6} onClose={onClose}>
      <View>
        {data?.map((card) => (
          <PersonRow key={card.id} card={card} size={36} line={card.username ? `@${card.username}` : ''} />
        ))}
        {data?.length === 0 && <Text style={ui.mute}>No one yet.</Text>}
        {!data && (error ? <Failure text={error} /> : <ActivityIndicator color={colors.gold} />)}
      </View>
    </BottomSheet>
  );
}
