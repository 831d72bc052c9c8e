import { LinearGradient } from 'expo-linear-gradient';
import { useEffect, useMemo, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { formatRef, getVersesAsync } from '#/bible/text';
import { useLatest } from '#/core/async';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { ease } from '#/core/motion';
import { splitRefs } from '#/core/scripture';
import { GOLD } from '#/core/theme';
import { Moving } from '#/platform/Moving';
import { ramp } from '#/platform/moving.types';

const ENTER = [{ to: 1, ms: 700, wait: 600, ease: ease.cubicOut }];
const RISE = ramp(12, 0);
const SHOW = ramp(0, 1);

/** The Bible verse that a caption names, with its words. */
export function VerseSpotlight({ caption }: { caption: string | null }) {
  const ref = useMemo(() => splitRefs(caption).find((piece) => piece.ref?.verse)?.ref, [caption]);
  const [text, setText] = useState('');
  const [open, setOpen] = useState(false);
  const latest = useLatest();
  useEffect(() => {
    setText('');
    if (ref)
      latest(
        getVersesAsync('KJV', ref).catch(() => ''),
        (found) => setText(found || ''),
      );
  }, [ref]);
  if (!ref || !text) return null;
  const name = formatRef(ref);
  return (
    <Moving steps={ENTER} opacity={SHOW} y={RISE} style={styles.place}>
      <Press aria-label={`Bible verse ${name}`} aria-expanded={open} onPress={() => setOpen(!open)}>
        <LinearGradient colors={[GOLD, '#E0457B']} start={[0, 0]} end={[1, 1]} style={styles.card}>
          <View style={styles.head}>
            <Icon name="book" size={15} color="#2A0631" />
            <Text style={styles.name}>{name}</Text>
            <Icon name={open ? 'chevron-up' : 'chevron-down'} size={15} color="#2A0631" />
          </View>
          <Text numberOfLines={open ? 8 : 2} style={styles.text}>
            {text}
          </Text>
        </LinearGradient>
      </Press>
    </Moving>
  );
}

const styles = StyleSheet.create({
  place: { alignSelf: 'flex-start', maxWidth: 300 },
  card: { gap: 3, paddingHorizontal: 12, paddingVertical: 9, borderRadius: 14 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  name: { flexShrink: 1, color: '#2A0631', fontSize: 13.5, lineHeight: 18, fontWeight: '800' },
  text: { color: '#2A0631', fontSize: 13.5, lineHeight: 18, fontStyle: 'italic', fontWeight: '600' },
});
