import { useState } from 'react';
import { Text, View } from 'react-native';
import { SERIF } from '#/bible/constants';
import { Kicker } from '#/bible/widgets/Kicker';
import { Sheet, SheetScroll } from '#/bible/widgets/Sheet';
import { quietly } from '#/core/async';
import { clip } from '#/core/format';
import { useKept } from '#/core/kept';
import { member } from '#/core/keys';
import { Button, Input, useUi } from '#/core/kit';
import { size, themed, useTheme } from '#/core/theme';

/** What is written, and the text kept so far. */
export interface Edited {
  kind: 'title' | 'note';
  key: string;
  to: number;
  ref: string;
  text: string;
}

const FORMS = {
  title: {
    name: 'Tag',
    most: 60,
    help: 'A small tag shown above these verses, like “God’s promise” or “Faith”. Tap Tag again to change or remove it.',
    placeholder: 'Tag, e.g. God’s promise',
  },
  note: {
    name: 'Note',
    most: 600,
    help: 'A short note kept on these verses. A note badge shows on the verse; tap it to read.',
    placeholder: 'Write your note…',
  },
};

/** Whether a text has no letter that the one before it didn't have in the same order. */
function isLeftOf(before: string, text: string): boolean {
  let at = 0;
  for (const letter of before) if (text.startsWith(letter, at)) at += letter.length;
  return at === text.length;
}

interface Props {
  editor: Edited | null;
  acc: string;
  onClose(): void;
  /** An empty text removes it. */
  onSave(text: string): void;
}

/** Writes, changes or removes the tag or note of verses. */
export function VerseEditor({ editor, acc, onClose, onSave }: Props) {
  const [unsaved, keep, known] = useKept(member.verseWords);
  const place = editor && `${editor.kind} ${editor.key}`;
  const keepHere = (text: string | null) =>
    quietly(() =>
      keep(({ [place!]: _, ...others }) => (text === null ? others : { ...others, [place!]: text })),
    );
  return (
    <Sheet visible={editor !== null} onClose={onClose} label={editor ? FORMS[editor.kind].name : undefined}>
      {editor && place && known && (
        <Form
          key={place}
          editor={editor}
          acc={acc}
          start={unsaved[place] ?? editor.text}
          // A touch beside the sheet closes it, so what is typed is kept at once; words that were only deleted
          // aren't.
          onType={(text) => keepHere(isLeftOf(editor.text, text) ? null : text)}
          onSave={(text) => {
            keepHere(null);
            onSave(text);
          }}
        />
      )}
    </Sheet>
  );
}

interface FormProps {
  editor: Edited;
  acc: string;
  start: string;
  onType(text: string): void;
  onSave(text: string): void;
}

function Form({ editor, acc, start, onType, onSave }: FormProps) {
  const ui = useUi();
  const styles = useStyles();
  const { colors } = useTheme();
  const { name, most, help, placeholder } = FORMS[editor.kind];
  const [text, setText] = useState(start);
  const tag = editor.kind === 'title';
  // Written elsewhere: it shows whole until its first change. Otherwise the field itself holds to its length, once a
  // composed word is done.
  const [tooLong] = useState(start.length > most);
  const save = () => onSave(text);
  const type = (typed: string) => {
    const next = tooLong ? clip(typed, most) : typed;
    setText(next);
    onType(next);
  };
  return (
    <SheetScroll>
      <Kicker text={`${name} · ${editor.ref}`} acc={acc} />
      <Text style={ui.mute}>{help}</Text>
      <Input
        autoFocus
        aria-label={name}
        placeholder={placeholder}
        maxLength={tooLong ? undefined : most}
        value={text}
        onChangeText={type}
        multiline={!tag}
        {...(tag && { returnKeyType: 'done', onSubmitEditing: save })}
        style={tag ? styles.tag : styles.note}
      />
      <Text style={styles.count}>{`${text.length}/${most}`}</Text>
      <View style={styles.buttons}>
        {editor.text !== '' && (
          <Button
            look="plain"
            title="Remove"
            icon="trash-outline"
            color={colors.danger}
            onPress={() => onSave('')}
            style={styles.remove}
          />
        )}
        <Button look="gold" title="Save" icon="checkmark" onPress={save} style={styles.save} />
      </View>
    </SheetScroll>
  );
}

const useStyles = themed(({ colors }) => ({
  tag: { fontFamily: SERIF, fontSize: size.head, fontWeight: '700' },
  note: { minHeight: 110, maxHeight: 220, lineHeight: 23, textAlignVertical: 'top' },
  count: { color: colors.mute, fontSize: size.small, lineHeight: 17, textAlign: 'right' },
  buttons: { flexDirection: 'row', gap: 12 },
  remove: { flex: 1, minWidth: 116, paddingHorizontal: 10 },
  save: { flex: 2 },
}));
