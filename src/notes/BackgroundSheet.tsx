import { useEffect, useRef, useState } from 'react';
import { ActivityIndicator, ScrollView, Text, useWindowDimensions, View } from 'react-native';
import { Chips } from '#/core/Choice';
import { Failure } from '#/core/Failure';
import { Icon } from '#/core/Icon';
import { Press, useUi } from '#/core/kit';
import { Picture } from '#/core/Picture';
import { BottomSheet } from '#/core/sheets';
import { themed, useTheme } from '#/core/theme';
import { type Background, backgroundFile, isSaved, loadBackgrounds, thumbUrl } from '#/notes/backgrounds';
import { FitText } from '#/platform/FitText';
import { files } from '#/platform/files';

const ALL = 'All';

interface Props {
  /** The note's background. */
  current?: string;
  onPick(background: Background | null): void;
  onClose(): void;
}

/** The pictures that can stand behind a note. */
export function BackgroundSheet({ current, onPick, onClose }: Props) {
  const ui = useUi();
  const styles = useStyles();
  const { colors } = useTheme();
  const window = useWindowDimensions();
  const [list, setList] = useState<Background[] | null>(null);
  const [group, setGroup] = useState(ALL);
  const [fetching, setFetching] = useState<string | null>(null);
  const [failed, setFailed] = useState(false);
  /** The last one tapped; an earlier one that arrives after it, or after the sheet has closed, comes too late. */
  const wanted = useRef<string | null>(null);

  useEffect(() => {
    let here = true;
    Promise.all([loadBackgrounds(), files.ready()]).then(([found]) => here && setList(found));
    return () => {
      here = false;
      wanted.current = null;
    };
  }, []);

  async function pick(background: Background) {
    wanted.current = background.id;
    setFailed(false);
    setFetching(background.id);
    const file = await backgroundFile(background.id);
    if (wanted.current !== background.id) return;
    setFetching(null);
    if (file) onPick(background);
    else setFailed(true);
  }

  const width = Math.floor((Math.min(window.width, 640) - 60) / 3);
  const size = { width, height: width * 1.6 };
  const groups = [ALL, ...new Set(list?.map((each) => each.group))].map((key) => ({ key, label: key }));
  const shown = list?.filter((each) => group === ALL || each.group === group);
  return (
    <BottomSheet list title="Backgrounds" max={0.82} onClose={onClose}>
      <Text style={ui.mute}>Tap one to put it behind your note. It downloads once, then works offline.</Text>
      {failed && <Failure text="Could not download it. Check your internet and try again." />}
      {!shown && <ActivityIndicator color={colors.gold} accessibilityLabel="Loading" style={styles.wait} />}
      {shown && list?.length === 0 && (
        <Text style={ui.emptyText}>
          The backgrounds could not load. Connect to the internet and open this again.
        </Text>
      )}
      {list && list.length > 0 && (
        <Chips row label="Group" items={groups} value={group} onPick={(key) => key && setGroup(key)} />
      )}
      {shown && (
        <ScrollView
          keyboardShouldPersistTaps="handled"
          style={styles.scroll}
          contentContainerStyle={styles.grid}
        >
          <Press
            aria-label="No background"
            aria-pressed={!current}
            onPress={() => onPick(null)}
            style={[styles.tile, size, styles.none, !current && styles.chosen]}
          >
            <Icon name="ban-outline" size={28} color={colors.mute} />
            <Text style={styles.noneText}>None</Text>
          </Press>
          {shown.map((each) => (
            <Press
              key={each.id}
              aria-label={`Background ${each.name}`}
              aria-pressed={each.id === current}
              onPress={() => pick(each)}
              style={[styles.tile, size, each.id === current && styles.chosen]}
            >
              <Picture source={{ uri: thumbUrl(each.id) }} style={styles.fill} />
              <FitText style={styles.name}>{each.name}</FitText>
              {isSaved(each.id) && (
                <View style={styles.badge}>
                  <Icon name="checkmark" size={13} color="#FFFFFF" />
                </View>
              )}
              {fetching === each.id && (
                <View style={styles.busy}>
                  <ActivityIndicator color="#FFFFFF" />
                </View>
              )}
            </Press>
          ))}
        </ScrollView>
      )}
    </BottomSheet>
  );
}

const useStyles = themed(({ colors }) => ({
  wait: { paddingVertical: 40 },
  scroll: { flexShrink: 1 },
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
  tile: { borderRadius: 14, borderWidth: 3, borderColor: 'transparent', overflow: 'hidden' },
  chosen: { borderColor: colors.gold },
  none: { alignItems: 'center', justifyContent: 'center', gap: 6, backgroundColor: colors.raised },
  noneText: { color: colors.mute, fontSize: 13, fontWeight: '700' },
  fill: { width: '100%', height: '100%' },
  name: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    paddingHorizontal: 7,
    paddingVertical: 5,
    color: '#FFFFFF',
    backgroundColor: 'rgba(12,2,14,0.6)',
    fontSize: 11.5,
    fontWeight: '700',
  },
  badge: {
    position: 'absolute',
    top: 6,
    right: 6,
    width: 20,
    height: 20,
    borderRadius: 10,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#1E9E5A',
  },
  busy: {
    position: 'absolute',
    top: 0,
    right: 0,
    bottom: 0,
    left: 0,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(12,2,14,0.5)',
  },
}));
