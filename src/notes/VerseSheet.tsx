import { useEffect, useState } from 'react';
import { Text, View } from 'react-native';
import { getVersesAsync } from '#/bible/text';
import { VERSIONS } from '#/core/books';
import { Chips } from '#/core/Choice';
import { useFaces } from '#/core/fonts';
import { Button, Input, useUi } from '#/core/kit';
import { type ScriptureRef, splitRefs } from '#/core/scripture';
import { BottomSheet } from '#/core/sheets';
import { themed } from '#/core/theme';

const CODES = VERSIONS.map(({ code }) => ({ key: code, label: code }));
/** No chapter has more verses. */
const LAST = 200;

/** "John 3:16-18", or "John 3" for the whole chapter. */
const nameOf = ({ book, chapter, verse, verseEnd }: ScriptureRef): string =>
  `${book} ${chapter}${verse ? `:${verse}` : ''}${verseEnd ? `-${verseEnd}` : ''}`;

/** Names as they are written: a phone makes "Song Of Songs" of one, and "john" is as quickly typed. */
const inCase = (typed: string): string =>
  typed.toLowerCase().replace(/\b(?!of\b)[a-z]/g, (letter) => letter.toUpperCase());

interface Props {
  onInsert(quote: string): void;
  onClose(): void;
}

/** Looks a verse up and quotes it into the note. */
export function VerseSheet({ onInsert, onClose }: Props) {
  const ui = useUi();
  const styles = useStyles();
  const faces = useFaces();
  const [typed, setTyped] = useState('');
  const [code, setCode] = useState('KJV');
  const [found, setFound] = useState('');
  const ref = splitRefs(inCase(typed)).find((piece) => piece.ref)?.ref;
  const name = ref && nameOf(ref);

  useEffect(() => {
    setFound('');
    if (!ref) return;
    let here = true;
    const wanted = ref.verse ? ref : { ...ref, verse: 1, verseEnd: LAST };
    getVersesAsync(code, wanted).then(
      (text) => here && setFound(text),
      () => {},
    );
    return () => {
      here = false;
    };
  }, [name, code]);

  const insert = () => onInsert(`> “${found}” ${name} (${code})\n`);
  return (
    <BottomSheet
      title="Insert a Bible verse"
      onClose={onClose}
      foot={
        <Button title="Insert verse" icon="book" disabled={!found} onPress={insert} style={styles.insert} />
      }
    >
      <Input
        autoFocus
        aria-label="Bible reference"
        placeholder="For example: John 3:16 or Psalm 23:1-3"
        autoCapitalize="words"
        autoCorrect={false}
        value={typed}
        onChangeText={setTyped}
        onSubmitEditing={() => found && insert()}
      />
      <Chips row label="Bible version" items={CODES} value={code} onPick={(key) => key && setCode(key)} />
      {name ? (
        <View>
          <Text style={[styles.verse, faces.italic]}>{found || 'That verse was not found.'}</Text>
          <Text style={styles.name}>
            {name} ({code})
          </Text>
        </View>
      ) : (
        <Text style={ui.mute}>Type a book, chapter and verse.</Text>
      )}
    </BottomSheet>
  );
}

const useStyles = themed(({ colors }) => ({
  verse: { color: colors.ink, fontSize: 16, lineHeight: 25 },
  name: { color: colors.mute, fontSize: 13.5, lineHeight: 20, fontWeight: '700', marginTop: 4 },
  insert: { alignSelf: 'stretch', backgroundColor: colors.gold },
}));
