import { StyleSheet, Text, View } from 'react-native';
import { Press } from '#/core/kit';
import { Ground } from '#/core/Layer';
import { FadeLayer } from '#/core/sheets';
import { useFocusInside } from '#/platform/focus';
import { REACTIONS, type ReactionKey } from '#/social/posts/reactions';

interface Props {
  mine: string | null;
  onPick(kind: ReactionKey): void;
  onClose(): void;
}

export function ReactionPicker({ mine, onPick, onClose }: Props) {
  const inside = useFocusInside<View>('React');
  return (
    <FadeLayer onClose={onClose} ms={160} style={styles.behind}>
      <Ground onPress={onClose} />
      <View ref={inside} role="dialog" aria-modal aria-label="React" style={styles.pill}>
        {REACTIONS.map(({ k, e, label }) => (
          <Press
            key={k}
            aria-label={label}
            aria-pressed={k === mine}
            onPress={() => onPick(k)}
            style={[styles.one, k === mine && styles.mine]}
            held={styles.held}
          >
            <Text allowFontScaling={false} style={styles.emoji}>
              {e}
            </Text>
            <Text allowFontScaling={false} style={styles.label}>
              {label}
            </Text>
          </Press>
        ))}
      </View>
    </FadeLayer>
  );
}

const styles = StyleSheet.create({
  behind: { alignItems: 'center', justifyContent: 'center', backgroundColor: 'rgba(0,0,0,0.35)' },
  pill: {
    flexDirection: 'row',
    maxWidth: '96%',
    padding: 6,
    borderRadius: 40,
    backgroundColor: '#FFFFFF',
    boxShadow: '0px 10px 34px rgba(0,0,0,0.35)',
  },
  one: { width: 62, alignItems: 'center', paddingVertical: 8, borderRadius: 30, flexShrink: 1 },
  mine: { backgroundColor: '#FFE1E8' },
  held: { opacity: 0.6 },
  emoji: { fontSize: 34, lineHeight: 44 },
  label: { color: '#3A0A3E', fontSize: 11.5, lineHeight: 15, fontWeight: '700' },
});
