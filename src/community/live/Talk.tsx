import { useRef } from 'react';
import { ScrollView, StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { OVER_VIDEO } from '#/community/clip/look';
import type { Line } from '#/community/live/live';
import { Avatar } from '#/core/Avatar';
import { useKeyboardHeight } from '#/core/layout';
import { GOLD } from '#/core/theme';

interface Props {
  lines: Line[];
  host: string;
  /** Address of somebody's picture. */
  pictureOf(identity: string): string | null;
}

/** How much of the height that the keyboard leaves it may take. */
export const TALK_SHARE = 0.32;

/** What is said during a live, over its pictures. */
export function Talk({ lines, host, pictureOf }: Props) {
  const free = useWindowDimensions().height - useKeyboardHeight();
  const list = useRef<ScrollView>(null);
  const toEnd = () => list.current?.scrollToEnd({ animated: true });
  return (
    <ScrollView
      ref={list}
      role="log"
      aria-label="Chat"
      showsVerticalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      onContentSizeChange={toEnd}
      onLayout={toEnd}
      style={[styles.list, { maxHeight: TALK_SHARE * free }]}
      contentContainerStyle={styles.content}
    >
      {lines.map((line) =>
        line.kind === 'joined' ? (
          <View key={line.id} style={styles.row}>
            <View style={styles.hand}>
              <Text style={styles.wave}>👋</Text>
            </View>
            <Text numberOfLines={1} style={[styles.text, styles.dim]}>
              {line.name} joined
            </Text>
          </View>
        ) : (
          <View key={`said ${line.id}`} style={styles.row}>
            <Avatar uri={pictureOf(line.from)} name={line.name || '?'} size={32} />
            <View style={styles.said}>
              <View style={styles.who}>
                {line.from === host && <Text style={styles.host}>HOST</Text>}
                <Text numberOfLines={1} style={[styles.text, styles.name]}>
                  {line.name || 'Someone'}
                </Text>
              </View>
              <Text style={styles.text}>{line.text}</Text>
            </View>
          </View>
        ),
      )}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  // An old line goes for each new one. A browser would hold on to what is in sight, and leave the new ones below.
  list: { width: '78%', flexGrow: 0, overflowAnchor: 'none' } as object,
  content: { gap: 8, paddingVertical: 6 },
  row: { flexDirection: 'row', alignItems: 'flex-start', gap: 8 },
  said: { flex: 1, minWidth: 0 },
  who: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  host: {
    paddingHorizontal: 5,
    borderRadius: 4,
    overflow: 'hidden',
    backgroundColor: GOLD,
    color: '#1B0320',
    fontSize: 10,
    lineHeight: 14,
    fontWeight: '900',
  },
  text: { color: '#FFFFFF', fontSize: 14.5, lineHeight: 19.5, ...OVER_VIDEO },
  name: { flexShrink: 1, fontSize: 13, lineHeight: 17, fontWeight: '800', opacity: 0.85 },
  dim: { flex: 1, lineHeight: 32, opacity: 0.8 },
  hand: {
    width: 32,
    height: 32,
    borderRadius: 16,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(255,255,255,0.18)',
  },
  wave: { fontSize: 16, lineHeight: 21 },
});
