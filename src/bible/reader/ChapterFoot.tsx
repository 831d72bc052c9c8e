import { memo } from 'react';
import { Text, View } from 'react-native';
import { accentOf, ON_GOLD, SERIF } from '#/bible/constants';
import { verseOfDay } from '#/bible/daily';
import { isRemote } from '#/bible/library';
import { useReader, useReaderState } from '#/bible/reader/reader';
import { chapterName, verseName } from '#/bible/reader/references';
import { type ChapterPlace, nextPlace, previousPlace } from '#/bible/reader/steps';
import { useReadToday } from '#/bible/reader/work';
import { WORD_DATA } from '#/bible/sources';
import { useToday } from '#/bible/streak';
import { COPYRIGHT, loadBook, useBible } from '#/bible/text';
import { FIRST_NEW } from '#/core/books';
import { parseDay } from '#/core/format';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { GOLD, themed, useTheme } from '#/core/theme';
import { FitText } from '#/platform/FitText';
import { tick } from '#/platform/haptics';

/** What stands below the last verse in both views. */
export const ChapterFoot = memo(function ChapterFoot({ hasText }: { hasText: boolean }) {
  const styles = useStyles();
  const mode = useReaderState((now) => now.mode);
  const version = useReaderState((now) => now.version);
  const copyright = mode === 'text' && hasText && isRemote(version) && COPYRIGHT[version];
  return (
    <View style={styles.foot}>
      {copyright && <Text style={[styles.small, styles.italic]}>{copyright}</Text>}
      {hasText && <ReadButton />}
      <Steps />
      {mode === 'orig' && <Attribution />}
      <VerseOfDay />
    </View>
  );
});

function ReadButton() {
  const styles = useStyles();
  const { soft, dark } = useTheme();
  const reader = useReader();
  const read = useReadToday(reader);
  const label = 'I have read this chapter';
  if (read) {
    return (
      <Press disabled aria-label="Chapter read today" style={[styles.read, styles.done]}>
        <Icon name="checkmark-circle" size={20} color={ON_GOLD} />
        <Text style={[styles.readText, { color: ON_GOLD }]}>Read today&nbsp;· counted in your streak</Text>
      </Press>
    );
  }
  return (
    <Press aria-label={label} onPress={() => reader.credit(0)} style={styles.read} held={soft.down()}>
      <Icon name="flame-outline" size={20} color={accentOf(dark)} />
      <Text style={styles.readText}>{label}</Text>
    </Press>
  );
}

function Steps() {
  const styles = useStyles();
  const { colors, soft } = useTheme();
  const { open } = useReader();
  const book = useReaderState((now) => now.book);
  const chapter = useReaderState((now) => now.chapter);
  const previous = previousPlace({ book, chapter });
  const next = nextPlace({ book, chapter });
  const go = (place: ChapterPlace) => {
    tick();
    open(place.book, place.chapter);
  };
  return (
    <View style={styles.steps}>
      {previous ? (
        <Press
          aria-label="Previous chapter"
          onPress={() => go(previous)}
          style={styles.step}
          held={soft.down()}
        >
          <Icon name="arrow-back" size={20} color={colors.ink} />
          <View style={styles.stepNames}>
            <Text style={styles.stepLabel}>Previous</Text>
            <FitText style={styles.stepName}>{chapterName(previous.book, previous.chapter)}</FitText>
          </View>
        </Press>
      ) : (
        <View style={styles.noStep} />
      )}
      {next ? (
        <Press
          aria-label="Next chapter"
          onPress={() => go(next)}
          style={[styles.step, styles.next]}
          held={soft.down()}
        >
          <View style={[styles.stepNames, styles.toTheRight]}>
            <Text style={[styles.stepLabel, { color: ON_GOLD }]}>Next</Text>
            <FitText style={[styles.stepName, { color: ON_GOLD }]}>
              {chapterName(next.book, next.chapter)}
            </FitText>
          </View>
          <Icon name="arrow-forward" size={20} color={ON_GOLD} />
        </Press>
      ) : (
        <View style={styles.noStep} />
      )}
    </View>
  );
}

function Attribution() {
  const styles = useStyles();
  const old = useReaderState(({ book }) => book < FIRST_NEW);
  const source = old ? 'Hebrew: Leningrad Codex' : 'Greek: Textus Receptus (the text behind the KJV)';
  return <Text style={styles.small}>{`${source}\u00a0· word data by ${WORD_DATA} (CC BY 4.0)`}</Text>;
}

function VerseOfDay() {
  const styles = useStyles();
  const { soft, dark } = useTheme();
  const { openVerseOfDay } = useReader();
  const version = useReaderState((now) => now.version);
  const [book, chapter, verse] = verseOfDay(parseDay(useToday()));
  useBible(version, book, chapter);
  const text = loadBook(version, book)[chapter]?.[verse - 1];
  return (
    <Press onPress={openVerseOfDay} style={styles.day} held={soft.down()}>
      <View style={styles.dayHead}>
        <Icon name="sunny" size={16} color={accentOf(dark)} />
        <Text style={[styles.kicker, { color: accentOf(dark) }]}>VERSE OF THE DAY</Text>
      </View>
      {text && <Text style={styles.dayText}>{`“${text}”`}</Text>}
      <Text style={styles.dayRef}>{`${verseName(book, chapter, verse)}\u00a0· ${version}`}</Text>
    </Press>
  );
}

const useStyles = themed(({ colors, soft }) => ({
  foot: { gap: 18, paddingHorizontal: 18, paddingTop: 28 },
  small: { color: colors.mute, fontSize: 12, lineHeight: 17, textAlign: 'center' },
  italic: { fontStyle: 'italic' },
  read: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 9,
    minHeight: 50,
    paddingHorizontal: 18,
    borderRadius: 25,
    backgroundColor: colors.card,
    ...soft.up(4),
  },
  done: { backgroundColor: GOLD },
  readText: { color: colors.ink, fontSize: 15, lineHeight: 20, fontWeight: '700' },
  steps: { flexDirection: 'row', gap: 12 },
  step: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    minHeight: 62,
    paddingHorizontal: 15,
    borderRadius: 18,
    backgroundColor: colors.card,
    ...soft.up(4),
  },
  next: { backgroundColor: GOLD },
  noStep: { flex: 1 },
  stepNames: { flex: 1, minWidth: 0 },
  toTheRight: { alignItems: 'flex-end' },
  stepLabel: { color: colors.mute, fontSize: 12, lineHeight: 16 },
  stepName: { color: colors.ink, fontSize: 15, lineHeight: 20, fontWeight: '700', maxWidth: '100%' },
  day: { gap: 10, padding: 18, borderRadius: 18, backgroundColor: colors.card, ...soft.up(4) },
  dayHead: { flexDirection: 'row', alignItems: 'center', gap: 7 },
  kicker: { fontSize: 12, lineHeight: 16, fontWeight: '800', letterSpacing: 1.2 },
  dayText: { color: colors.ink, fontFamily: SERIF, fontStyle: 'italic', fontSize: 17, lineHeight: 27 },
  dayRef: { color: colors.mute, fontSize: 13, lineHeight: 18, fontWeight: '700' },
}));
