import type { ReactNode } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { Icon, type IconName } from '#/core/Icon';
import { IconButton, Press } from '#/core/kit';
import { SearchBox } from '#/core/SearchBox';
import { themed, useTheme } from '#/core/theme';
import { type Choice, isListed, NOTE_VIEWS, SORTS } from '#/notes/list';
import type { Note } from '#/notes/note';
import { notebook, type SyncState } from '#/notes/notebook';
import { FitText } from '#/platform/FitText';

const SYNC: Record<SyncState, string> = {
  local: 'Saved on this phone',
  syncing: 'Backing up…',
  'backed-up': 'Backed up to your account',
  offline: 'Saved on this phone. Will back up when online.',
};

function SyncLine({ sync, signedIn }: { sync: SyncState; signedIn: boolean }) {
  const styles = useStyles();
  const { colors } = useTheme();
  const isKept = notebook.safe.use();
  const isSafe = sync === 'backed-up';
  const line = (icon: IconName, text: string, color = colors.mute) => (
    <>
      <Icon name={icon} size={15} color={color} />
      <Text style={styles.syncText}>{text}</Text>
    </>
  );
  if (!isKept && !isSafe) {
    return (
      <View role="alert" aria-live="assertive" style={styles.sync}>
        {line('warning-outline', 'This phone has no room left for your last changes.', colors.danger)}
      </View>
    );
  }
  if (!signedIn) {
    return (
      <View style={styles.sync}>
        {line('phone-portrait-outline', 'Saved on this phone. Sign in to back up your notes.')}
      </View>
    );
  }
  return (
    <Press aria-live="polite" onPress={notebook.syncNow} style={styles.sync}>
      {isSafe ? line('cloud-done-outline', SYNC[sync], colors.success) : line('cloud-outline', SYNC[sync])}
    </Press>
  );
}

interface Props {
  notes: readonly Note[];
  tags: readonly string[];
  choice: Choice;
  grid: boolean;
  sync: SyncState;
  signedIn: boolean;
  /** The trash holds something. */
  hasTrash: boolean;
  /** The bar of those who choose lies over the first row. */
  choosing: boolean;
  onChoice(change: Partial<Choice>): void;
  onGrid(grid: boolean): void;
}

/** Everything above the notes: search, order, and what part of the notebook shows. */
export function ListHead(props: Props) {
  const { notes, tags, choice, grid, sync, signedIn, hasTrash, choosing, onChoice, onGrid } = props;
  const styles = useStyles();
  const { colors } = useTheme();
  const { label, next } = SORTS[choice.sort];
  const count = notes.filter(isListed).length;
  return (
    <View style={styles.head}>
      <View aria-hidden={choosing} style={[styles.top, choosing && styles.covered]}>
        <View style={styles.names}>
          <FitText role="heading" style={styles.title}>
            Notebook
          </FitText>
          <SyncLine sync={sync} signedIn={signedIn} />
        </View>
        <Press
          aria-label={`Sort by ${choice.sort}`}
          onPress={() => onChoice({ sort: next })}
          style={styles.sort}
          held={styles.held}
        >
          <Icon name="swap-vertical" size={17} color={colors.primary} />
          <Text style={styles.sortText}>{label}</Text>
        </Press>
        <IconButton
          icon={grid ? 'list' : 'grid-outline'}
          label={grid ? 'Show as a list' : 'Show as a grid'}
          color={colors.primary}
          onPress={() => onGrid(!grid)}
        />
      </View>
      <SearchBox
        label="Search your notes"
        value={choice.search}
        onChangeText={(search) => onChoice({ search })}
      />
      <Strip>
        {NOTE_VIEWS.map(({ key, title, icon }) => {
          const on = key === choice.view;
          return (
            <Press
              key={key}
              aria-pressed={on}
              onPress={() => onChoice({ view: key, tag: null })}
              style={[styles.chip, on && styles.chosen]}
            >
              <Icon name={icon} size={16} color={on ? colors.bg : colors.primary} />
              <Text style={[styles.chipText, on && { color: colors.bg }]}>
                {key === 'all' ? `${title} ${count}` : title}
              </Text>
            </Press>
          );
        })}
      </Strip>
      {tags.length > 0 && (
        <Strip>
          {tags.map((tag) => {
            const on = tag === choice.tag;
            return (
              <Press
                key={tag}
                aria-pressed={on}
                onPress={() => onChoice({ tag: on ? null : tag })}
                style={[styles.tag, on && { backgroundColor: colors.link }]}
              >
                <Text style={[styles.tagText, on && styles.onTag]}>#{tag}</Text>
              </Press>
            );
          })}
        </Strip>
      )}
      {hasTrash && (
        <Text style={styles.syncText}>Notes in the trash are deleted for good after 30 days.</Text>
      )}
    </View>
  );
}

function Strip({ children }: { children: ReactNode }) {
  const styles = useStyles();
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      style={styles.strip}
      contentContainerStyle={styles.row}
    >
      {children}
    </ScrollView>
  );
}

const useStyles = themed(({ colors, dark, soft }) => ({
  head: { gap: 12, paddingTop: 14, paddingBottom: 14 },
  top: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  covered: { opacity: 0, pointerEvents: 'none' },
  names: { flex: 1, minWidth: 0 },
  title: { color: colors.ink, fontSize: 26, lineHeight: 32, fontWeight: '900' },
  sync: { flexDirection: 'row', alignItems: 'center', gap: 6, minHeight: 26 },
  syncText: { flexShrink: 1, color: colors.mute, fontSize: 12.5, lineHeight: 17 },
  sort: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 5,
    height: 44,
    paddingHorizontal: 13,
    borderRadius: 22,
    backgroundColor: colors.card,
    ...soft.up(3),
  },
  held: soft.down(),
  sortText: { color: colors.ink, fontSize: 13.5, fontWeight: '700' },
  strip: { flexGrow: 0, marginHorizontal: -16, marginVertical: -5 },
  row: { gap: 9, paddingHorizontal: 16, paddingVertical: 5 },
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 7,
    minHeight: 44,
    paddingHorizontal: 15,
    borderRadius: 22,
    backgroundColor: colors.card,
    ...soft.up(2),
  },
  chosen: { backgroundColor: colors.ink },
  chipText: { color: colors.ink, fontSize: 14, fontWeight: '700' },
  tag: {
    minHeight: 44,
    justifyContent: 'center',
    paddingHorizontal: 13,
    borderRadius: 22,
    backgroundColor: colors.raised,
  },
  tagText: { color: colors.link, fontSize: 13, fontWeight: '700' },
  onTag: { color: dark ? '#2A0A2E' : '#FFFFFF' },
}));
