import { Text, View } from 'react-native';
import type { Pane } from '#/chat/hub/place';
import { useFaces } from '#/core/fonts';
import { short } from '#/core/format';
import { Icon } from '#/core/Icon';
import { Count, IconButton, Press } from '#/core/kit';
import { useWide } from '#/core/layout';
import { themed, useTheme } from '#/core/theme';
import { FitText } from '#/platform/FitText';

interface Props {
  pane: Pane;
  /** How many are here, guests too; null while that isn't known. */
  online: number | null;
  /** Unread private messages. */
  unread: number;
  /** A tap on the button of the shown pane is a tap too. */
  onPane(pane: Pane): void;
  /** Opens the pane's menu; absent where it has none. */
  onMenu?(): void;
}

const CHURCH = 'Orvane Live Chat';

/** The switch between the church chat and the member's own conversations. */
export function HubHead({ pane, online, unread, onPane, onMenu }: Props) {
  const styles = useStyles();
  const { colors } = useTheme();
  const faces = useFaces();
  const church = pane === 'church';
  const narrow = useWide().width < 380;
  const color = (on: boolean) => ({ color: on ? colors.primary : colors.mute });
  return (
    <View style={styles.row}>
      <View role="tablist" style={styles.switch}>
        <Press
          role="tab"
          aria-selected={church}
          aria-label={online === null ? CHURCH : `${CHURCH}, ${online} online`}
          onPress={() => onPane('church')}
          style={[styles.tab, styles.wide, narrow && styles.close, church && styles.on]}
        >
          <FitText style={[styles.church, narrow && styles.small, faces.bold, color(church)]}>
            {CHURCH}
          </FitText>
          {online === null ? null : (
            <>
              <View style={styles.dot} />
              <Text style={styles.online}>{short(online)}</Text>
            </>
          )}
        </Press>
        <Press
          role="tab"
          aria-selected={!church}
          aria-label={unread ? `Inbox, ${unread} unread` : 'Inbox'}
          onPress={() => onPane('inbox')}
          style={[styles.tab, narrow && styles.close, !church && styles.on]}
        >
          {narrow ? null : <Icon name="mail" size={17} color={color(!church).color} />}
          <Text style={[styles.inbox, narrow && styles.small, color(!church)]}>Inbox</Text>
          <Count of={unread} />
        </Press>
      </View>
      {onMenu ? (
        <IconButton
          icon={church ? 'ellipsis-horizontal' : 'menu'}
          label={church ? 'Chat options' : 'Inbox menu: profile, new group, events'}
          onPress={onMenu}
        />
      ) : null}
    </View>
  );
}

const useStyles = themed(({ colors, soft }) => ({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    width: '100%',
    maxWidth: 900,
    alignSelf: 'center',
    paddingHorizontal: 12,
    paddingVertical: 8,
  },
  switch: {
    flex: 1,
    minWidth: 0,
    flexDirection: 'row',
    gap: 4,
    padding: 4,
    borderRadius: 26,
    backgroundColor: colors.bg,
    ...soft.down(2),
  },
  tab: {
    minWidth: 0,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    minHeight: 44,
    paddingHorizontal: 12,
    borderRadius: 22,
  },
  wide: { flex: 1 },
  close: { gap: 4, paddingHorizontal: 7 },
  small: { fontSize: 12 },
  on: { backgroundColor: colors.card, ...soft.up(2) },
  church: { flexShrink: 1, fontSize: 15, lineHeight: 20 },
  inbox: { fontSize: 14.5, lineHeight: 19, fontWeight: '800' },
  dot: { width: 8, height: 8, borderRadius: 4, backgroundColor: '#2EBD6B' },
  online: { color: colors.mute, fontSize: 12.5, lineHeight: 17, fontWeight: '800' },
}));
