import { ScrollView, Text, View } from 'react-native';
import { accentOf, ON_GOLD, SERIF } from '#/bible/constants';
import { colorOf, live, useMarks } from '#/bible/marks';
import { ReaderSheet } from '#/bible/reader/ReaderSheet';
import { useReader, useReaderState } from '#/bible/reader/reader';
import { verseName } from '#/bible/reader/references';
import { Kicker } from '#/bible/widgets/Kicker';
import { Icon } from '#/core/Icon';
import { Button } from '#/core/kit';
import { GOLD, themed, useTheme } from '#/core/theme';

/** The member's note on a verse. */
export function NoteSheet() {
  const styles = useStyles();
  const { dark } = useTheme();
  const { put, removeNote } = useReader();
  const key = useReaderState((now) => now.openNote);
  const marks = useMarks();
  const mark = key === null ? null : live(marks[key]);
  const close = () => put({ openNote: null });
  if (!key || !mark?.note) return null;
  const [book = 0, chapter = 0, verse = 1] = key.split(':').map(Number);
  const ref = verseName(book, chapter, verse);
  const ink = colorOf(mark.color)?.ink ?? GOLD;
  const edit = () =>
    put({
      openNote: null,
      editor: { kind: 'note', key, to: mark.to ?? verse, ref, text: mark.note ?? '' },
    });
  return (
    <ReaderSheet visible onClose={close}>
      <View style={styles.head}>
        <View style={[styles.dot, { backgroundColor: ink }]}>
          <Icon name="chatbubble-ellipses" size={17} color={ON_GOLD} />
        </View>
        <View style={styles.names}>
          <Kicker acc={accentOf(dark)} text={`My note · ${ref}${mark.to ? `–${mark.to}` : ''}`} />
          {mark.title ? <Text style={styles.title}>{mark.title}</Text> : null}
        </View>
      </View>
      <ScrollView style={styles.scroll}>
        <Text style={styles.note}>{mark.note}</Text>
      </ScrollView>
      <View style={styles.buttons}>
        <Button look="gold" title="Edit" icon="create-outline" onPress={edit} style={styles.button} />
        <Button
          look="plain"
          title="Remove"
          icon="trash-outline"
          onPress={() => removeNote(key)}
          style={styles.button}
        />
      </View>
    </ReaderSheet>
  );
}

const useStyles = themed(({ colors }) => ({
  head: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  dot: { width: 38, height: 38, borderRadius: 19, alignItems: 'center', justifyContent: 'center' },
  names: { flex: 1, minWidth: 0, gap: 2 },
  title: { color: colors.ink, fontSize: 16, lineHeight: 21, fontWeight: '800' },
  scroll: { flexGrow: 0, maxHeight: 340, marginVertical: 14 },
  note: { color: colors.ink, fontFamily: SERIF, fontSize: 18, lineHeight: 29 },
  buttons: { flexDirection: 'row', gap: 12 },
  button: { flex: 1 },
}));
