import { LinearGradient } from 'expo-linear-gradient';
import { useEffect, useState } from 'react';
import { Text, View } from 'react-native';
import { verseOfDay } from '#/bible/daily';
import { quietly } from '#/core/async';
import { BOOKS } from '#/core/books';
import { useNow } from '#/core/clock';
import { useFaces } from '#/core/fonts';
import { dayKey } from '#/core/format';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import type { GoTo } from '#/core/navigation';
import type { ScriptureRef } from '#/core/scripture';
import { GOLD, themed } from '#/core/theme';

const VERSION = 'KJV';

function refOf(now: Date): ScriptureRef & { verse: number } {
  const [book, chapter, verse] = verseOfDay(now);
  return { book: BOOKS[book]!.name, chapter: chapter + 1, verse };
}

/** The verse of the day; it opens the Bible at its place. */
export function VerseCard({ goTo }: { goTo: GoTo }) {
  const styles = useStyles();
  const now = useNow();
  const ref = refOf(now);
  const { regular } = useFaces();
  const [text, setText] = useState('');
  useEffect(() => {
    let wanted = true;
    quietly(async () => {
      // The texts are heavy, and the first picture of the app must not wait for them.
      const { getVersesAsync } = await import('#/bible/text');
      const verse = await getVersesAsync(VERSION, ref);
      if (wanted) setText(verse);
    });
    return () => {
      wanted = false;
    };
  }, [dayKey(now)]);

  const place = `${ref.book} ${ref.chapter}:${ref.verse}`;
  return (
    <Press
      aria-label={`Verse of the day. ${text} ${place}`}
      onPress={() => goTo('bible', ref)}
      style={styles.card}
      held={styles.held}
    >
      <LinearGradient
        colors={['#22042A', '#3A0A3E', '#5B1260']}
        start={{ x: 0, y: 0 }}
        end={{ x: 1, y: 1 }}
        style={styles.ground}
      />
      <View style={styles.head}>
        <Icon name="sunny" size={16} color={GOLD} />
        <Text style={styles.kicker}>VERSE OF THE DAY</Text>
      </View>
      <Text style={[styles.text, regular, !text && styles.waiting]}>{text && `“${text}”`}</Text>
      <Text style={styles.place}>
        {place} · {VERSION}
      </Text>
    </Press>
  );
}

const useStyles = themed(({ colors }) => ({
  card: {
    overflow: 'hidden',
    gap: 10,
    padding: 20,
    borderRadius: 22,
    boxShadow: '0px 10px 26px rgba(34,4,42,0.28)',
  },
  held: { opacity: 0.92 },
  ground: { position: 'absolute', top: 0, right: 0, bottom: 0, left: 0 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  kicker: { color: colors.gold, fontSize: 11.5, lineHeight: 16, fontWeight: '800', letterSpacing: 1.8 },
  text: { color: '#FFFFFF', fontSize: 19, lineHeight: 29 },
  // Room for a usual verse, so that little jumps when it arrives.
  waiting: { minHeight: 116 },
  place: { color: colors.onPrimarySoft, fontSize: 14, lineHeight: 19, fontWeight: '700' },
}));
