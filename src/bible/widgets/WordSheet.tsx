import { LinearGradient } from 'expo-linear-gradient';
import { useEffect, useState } from 'react';
import { ActivityIndicator, ScrollView, Text, type TextStyle, View } from 'react-native';
import { PLUM, SERIF } from '#/bible/constants';
import { grammar } from '#/bible/grammar';
import { type LexiconEntry, lookupStrong, strongLabel, type Word } from '#/bible/interlinear';
import { WORD_DATA } from '#/bible/sources';
import { useHebrewFace } from '#/bible/widgets/hebrewFace';
import { Kicker } from '#/bible/widgets/Kicker';
import { Sheet } from '#/bible/widgets/Sheet';
import { useUi } from '#/core/kit';
import { size, themed } from '#/core/theme';

export interface StudiedWord {
  w: Word;
  hebrew: boolean;
  /** Where it stands: book, chapter and verse. */
  ref: string;
}

interface Props {
  word: StudiedWord | null;
  acc: string;
  onClose(): void;
}

/** Everything known about one Hebrew or Greek word. */
export const WordSheet = ({ word, acc, onClose }: Props) => (
  <Sheet visible={word !== null} onClose={onClose} tall label="Word study">
    {word && <Study word={word} acc={acc} />}
  </Sheet>
);

/** Before a text that begins with a Hebrew word: it still runs from left to right. */
const LEFT_TO_RIGHT = '\u200e';

/** Alone, a word stands without the signs of its sentence. */
const alone = (text: string): string => text.replace(/[.,;:·!?\u05c3]+$/, '');

/** Undefined while it is looked up, null when there is none. */
function useLexicon(id: string): LexiconEntry | null | undefined {
  const [found, setFound] = useState<{ id: string; entry: LexiconEntry | null }>();
  useEffect(() => {
    let asked = true;
    const take = (entry: LexiconEntry | null) => asked && setFound({ id, entry });
    lookupStrong(id).then(take, () => take(null));
    return () => {
      asked = false;
    };
  }, [id]);
  return found?.id === id ? found.entry : undefined;
}

function Study({ word: { w, hebrew, ref }, acc }: { word: StudiedWord; acc: string }) {
  const styles = useStyles();
  const ui = useUi();
  const [text, sound, gloss, id, code, lemma, meaning] = w;
  const entry = useLexicon(id);
  const hebrewFace = useHebrewFace();
  const form = lemma || entry?.[0];
  return (
    <>
      <View style={styles.head}>
        <Kicker text={`${ref} · ${hebrew ? 'Hebrew' : 'Greek'}`} acc={acc} style={styles.ref} />
        {strongLabel(id) ? (
          <View style={styles.badge}>
            <Text style={styles.badgeText}>{`Strong’s ${strongLabel(id)}`}</Text>
          </View>
        ) : null}
      </View>
      <ScrollView
        style={styles.scroll}
        contentContainerStyle={styles.content}
        showsVerticalScrollIndicator={false}
      >
        <LinearGradient
          colors={['#5B1260', PLUM, '#22042A']}
          start={{ x: 0, y: 0 }}
          end={{ x: 1, y: 1 }}
          style={styles.panel}
        >
          <Text style={[styles.word, hebrew && [styles.hebrew, hebrewFace]]}>{alone(text)}</Text>
          <Text style={styles.sound}>{sound}</Text>
          <Text style={styles.gloss}>{`“${alone(gloss)}”`}</Text>
        </LinearGradient>
        <Info
          acc={acc}
          label="Dictionary form"
          value={[form, entry?.[1]].filter(Boolean).join('\u00a0\u00a0·  ')}
          big
          face={hebrew ? hebrewFace : undefined}
        />
        <Info acc={acc} label="Basic meaning" value={meaning || entry?.[2]} />
        <Info acc={acc} label="Grammar" value={grammar(code, hebrew)} />
        <View style={styles.info}>
          <Kicker text="Definition" acc={acc} />
          {entry === undefined ? (
            <ActivityIndicator color={acc} style={styles.wait} accessibilityLabel="Loading" />
          ) : (
            <Text style={ui.body}>
              {LEFT_TO_RIGHT + (entry?.[3] || 'No definition available offline yet.')}
            </Text>
          )}
        </View>
        <Text style={styles.source}>{`Lexicon: ${WORD_DATA} (CC BY 4.0)`}</Text>
      </ScrollView>
    </>
  );
}

interface InfoProps {
  acc: string;
  label: string;
  value?: string;
  big?: boolean;
  face?: TextStyle;
}

/** A value under its name; nothing without a value. */
const Info = ({ acc, label, value, big, face }: InfoProps) => {
  const styles = useStyles();
  return value ? (
    <View style={styles.info}>
      <Kicker text={label} acc={acc} />
      <Text style={[styles.value, big && styles.bigValue, face]}>{LEFT_TO_RIGHT + value}</Text>
    </View>
  ) : null;
};

const useStyles = themed(({ colors }) => ({
  head: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  ref: { flex: 1 },
  badge: { paddingHorizontal: 11, paddingVertical: 4, borderRadius: 12, backgroundColor: PLUM },
  badgeText: { color: '#FFFFFF', fontSize: 12, lineHeight: 17, fontWeight: '700' },
  scroll: { flexShrink: 1, flexGrow: 0 },
  content: { gap: 18, paddingBottom: 4 },
  panel: { alignItems: 'center', gap: 3, paddingHorizontal: 18, paddingVertical: 22, borderRadius: 20 },
  word: { color: '#FFFFFF', fontSize: 44, lineHeight: 66, textAlign: 'center' },
  hebrew: { writingDirection: 'rtl' },
  sound: { color: 'rgba(255,255,255,0.8)', fontSize: size.strong, lineHeight: 22, fontStyle: 'italic' },
  gloss: { color: colors.gold, fontFamily: SERIF, fontSize: size.head, lineHeight: 28, textAlign: 'center' },
  info: { gap: 4 },
  value: { color: colors.ink, fontSize: size.body, lineHeight: 22, fontWeight: '600' },
  bigValue: { fontSize: size.title, lineHeight: 28, fontWeight: '800' },
  wait: { alignSelf: 'flex-start', marginVertical: 6 },
  source: { color: colors.mute, fontSize: 11.5, lineHeight: 16 },
}));
