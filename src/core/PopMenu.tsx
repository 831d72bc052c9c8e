import { Animated, ScrollView, useWindowDimensions, View } from 'react-native';
import { Icon, type IconName } from '#/core/Icon';
import { Press } from '#/core/kit';
import { Ground, Layer } from '#/core/Layer';
import { useTrack } from '#/core/motion';
import { RED, size, themed, useTheme } from '#/core/theme';
import { FitText } from '#/platform/FitText';
import { useFocusInside } from '#/platform/focus';

export interface MenuItem {
  icon: IconName;
  /** Different from every other text of the menu. */
  text: string;
  fn(): void;
  danger?: boolean;
  on?: boolean;
}

interface Props {
  /** "-" draws a line; empty entries are left out, so that a condition can stand in the list. */
  items: (MenuItem | '-' | false | null | undefined)[];
  onClose(): void;
  top?: number;
}

const isItem = (entry: Props['items'][number]): entry is MenuItem | '-' => !!entry;

function Menu({ items, onClose, top = 64 }: Props) {
  const styles = useStyles();
  const { colors } = useTheme();
  const { height } = useWindowDimensions();
  const shown = useTrack(1, 160, undefined, 0);
  const inside = useFocusInside<View>('Menu');
  const place = top + 24;

  const pick = (item: MenuItem) => {
    onClose();
    setTimeout(item.fn, 120);
  };
  return (
    <Animated.View style={[styles.screen, { opacity: shown }]}>
      <Ground onPress={onClose} />
      <View ref={inside} role="menu" aria-modal style={[styles.card, { top: place }]}>
        <ScrollView
          keyboardShouldPersistTaps="handled"
          style={{ maxHeight: height - place - 16 }}
          showsVerticalScrollIndicator={false}
        >
          {items.filter(isItem).map((item, at) =>
            item === '-' ? (
              <View key={at} role="separator" style={styles.line} />
            ) : (
              <Press
                key={item.text}
                role="menuitem"
                onPress={() => pick(item)}
                style={styles.row}
                held={styles.held}
              >
                <Icon name={item.icon} size={20} color={item.danger ? RED : colors.primary} />
                <FitText style={[styles.text, item.danger && { color: RED }]}>{item.text}</FitText>
                {item.on && <Icon name="checkmark" size={19} color={colors.gold} />}
              </Press>
            ),
          )}
        </ScrollView>
      </View>
    </Animated.View>
  );
}

/** The menu of a "more" button, below the right end of the top bar. */
export function PopMenu(props: Props) {
  return (
    <Layer keepsKeyboard onClose={props.onClose}>
      <Menu {...props} />
    </Layer>
  );
}

const useStyles = themed(({ colors, soft }) => ({
  screen: { position: 'absolute', top: 0, right: 0, bottom: 0, left: 0 },
  card: {
    position: 'absolute',
    right: 12,
    minWidth: 236,
    maxWidth: 300,
    paddingVertical: 6,
    borderRadius: 18,
    borderWidth: 1,
    borderColor: colors.line,
    backgroundColor: colors.card,
    ...soft.up(10),
  },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 13,
    minHeight: 46,
    marginHorizontal: 6,
    paddingHorizontal: 12,
    borderRadius: 12,
  },
  held: { backgroundColor: colors.soft },
  // The widest entry makes the card wider, as far as it may.
  text: { flexGrow: 1, flexShrink: 1, color: colors.ink, fontSize: size.body, fontWeight: '600' },
  line: { height: 1, marginVertical: 6, backgroundColor: colors.line },
}));
