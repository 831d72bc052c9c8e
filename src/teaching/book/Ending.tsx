import { StyleSheet, Text, View } from 'react-native';
import { Icon } from '#/core/Icon';
import { Button, Press } from '#/core/kit';
import { GOLD } from '#/core/theme';
import { shareText } from '#/platform/share';
import { type BookPart, nameOf } from '#/teaching/book/book';
import { finishedText } from '#/teaching/book/bookText';
import type { PageLook } from '#/teaching/book/looks';
import type { ReadingProps } from '#/teaching/book/reading.types';

type Props = Pick<ReadingProps, 'book' | 'parts' | 'ch' | 'look' | 'onGo'>;

export function PreviousPart({ parts, ch, look, onGo }: Props) {
  const { colors } = look;
  return (
    <Press
      aria-label="Previous chapter"
      onPress={() => onGo(ch - 1)}
      style={[styles.previous, { borderColor: colors.line }]}
    >
      <Icon name="arrow-back" size={18} color={colors.accent} />
      <View style={styles.words}>
        <Text style={[styles.kicker, { color: colors.soft }]}>PREVIOUS</Text>
        <Text numberOfLines={1} style={[styles.name, { color: colors.ink }]}>
          {nameOf(parts[ch - 1]!, 'short')}
        </Text>
      </View>
    </Press>
  );
}

/** Under the text: the way on, or the end of the book. */
export function Ending(props: Props) {
  const { book, parts, ch, look, onGo } = props;
  const next = parts[ch + 1];
  return (
    <View style={[styles.ending, { borderColor: look.colors.line }]}>
      {next ? (
        <UpNext part={next} look={look} onPress={() => onGo(ch + 1)} />
      ) : (
        <Finished book={book} look={look} />
      )}
      {ch > 0 && <PreviousPart {...props} />}
    </View>
  );
}

function UpNext({ part, look, onPress }: { part: BookPart; look: PageLook; onPress(): void }) {
  const { size, colors, letters } = look;
  return (
    <Press onPress={onPress} style={[styles.next, { backgroundColor: colors.quote }]}>
      <Text style={[styles.kicker, { color: colors.accent }]}>UP NEXT</Text>
      <Text style={[{ color: colors.ink, fontSize: 1.15 * size, lineHeight: 1.6 * size }, letters.bold]}>
        {nameOf(part, 'colon')}
      </Text>
      <View style={styles.button}>
        <Text style={styles.buttonText}>Next chapter</Text>
        <Icon name="arrow-forward" size={18} color={ON_GOLD} />
      </View>
    </Press>
  );
}

function Finished({ book, look: { size, colors, letters } }: Pick<Props, 'book' | 'look'>) {
  return (
    <View style={styles.finished}>
      <Text style={styles.hands}>🙌</Text>
      <Text
        style={[
          styles.centred,
          { color: colors.ink, fontSize: 1.3 * size, lineHeight: 1.8 * size },
          letters.bold,
        ]}
      >
        You finished the book!
      </Text>
      <Text style={[styles.centred, styles.wish, { color: colors.soft }]}>
        Your new life starts now. Share it with someone who needs to be born again.
      </Text>
      <Button
        look="gold"
        icon="share-social"
        title="Share this book"
        onPress={() => void shareText(finishedText(book))}
        style={styles.flat}
      />
    </View>
  );
}

const ON_GOLD = '#1B0320';

const styles = StyleSheet.create({
  previous: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 56,
    paddingHorizontal: 16,
    borderWidth: 1,
    borderRadius: 16,
  },
  words: { flex: 1, minWidth: 0 },
  kicker: { fontSize: 11, lineHeight: 16, fontWeight: '800', letterSpacing: 1.6 },
  name: { fontSize: 14.5, lineHeight: 20, fontWeight: '700' },
  ending: { gap: 16, marginTop: 14, paddingTop: 26, borderTopWidth: 1 },
  next: { gap: 6, padding: 20, borderRadius: 20 },
  button: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    minHeight: 48,
    marginTop: 10,
    borderRadius: 24,
    backgroundColor: GOLD,
  },
  buttonText: { color: ON_GOLD, fontSize: 15.5, fontWeight: '800' },
  finished: { alignItems: 'center', gap: 8, paddingVertical: 8 },
  hands: { fontSize: 44, lineHeight: 56 },
  centred: { textAlign: 'center' },
  wish: { maxWidth: 360, marginBottom: 12, fontSize: 15, lineHeight: 22 },
  flat: { boxShadow: 'none' },
});
