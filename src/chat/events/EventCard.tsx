import { Text, View } from 'react-native';
import { DateBlock } from '#/chat/events/DateBlock';
import type { PersonEvent } from '#/chat/events/data';
import { whenLine } from '#/chat/events/when';
import { Avatar } from '#/core/Avatar';
import { Icon, type IconName } from '#/core/Icon';
import { Button, IconButton, useUi } from '#/core/kit';
import { ScriptureText } from '#/core/ScriptureText';
import { themed, useTheme } from '#/core/theme';

interface Props {
  event: PersonEvent;
  own: boolean;
  /** The one that the member came for. */
  marked: boolean;
  onRemove(): void;
  onMessage(): void;
  /** A Bible reference was tapped. */
  onLeave(): void;
}

export function EventCard({ event, own, marked, onRemove, onMessage, onLeave }: Props) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const { who, title, place, details, starts_at } = event;
  const fact = (icon: IconName, text: string) => (
    <View style={styles.fact}>
      <Icon name={icon} size={15} color={colors.accent} />
      <Text numberOfLines={2} style={[ui.mute, styles.grow]}>
        {text}
      </Text>
    </View>
  );
  return (
    <View style={[ui.card, styles.card, marked && styles.marked]}>
      <View style={styles.row}>
        <DateBlock iso={starts_at} />
        <View style={styles.grow}>
          <Text role="heading" style={ui.strong}>
            {title}
          </Text>
          {fact('time-outline', whenLine(starts_at))}
          {place ? fact('location-outline', place) : null}
        </View>
      </View>
      {details ? (
        <ScriptureText style={ui.body} before={onLeave}>
          {details}
        </ScriptureText>
      ) : null}
      <View style={styles.foot}>
        <Avatar path={who.avatar_path} name={who.name} size={28} />
        <Text numberOfLines={1} style={[ui.label, styles.grow]}>
          {own ? 'Your event' : who.name}
        </Text>
        {own ? (
          <IconButton
            icon="trash-outline"
            label={`Remove ${title}`}
            color={colors.danger}
            onPress={onRemove}
          />
        ) : (
          <Button
            title="Message"
            icon="chatbubble-ellipses"
            label={`Message ${who.name}`}
            color={colors.onGold}
            onPress={onMessage}
            style={styles.button}
          />
        )}
      </View>
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  card: { gap: 12, borderWidth: 2, borderColor: 'transparent' },
  marked: { borderColor: colors.gold },
  row: { flexDirection: 'row', gap: 14 },
  grow: { flex: 1, minWidth: 0 },
  fact: { flexDirection: 'row', alignItems: 'center', gap: 6, marginTop: 4 },
  foot: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  button: { paddingHorizontal: 16, backgroundColor: colors.gold },
}));
