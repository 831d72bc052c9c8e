import { useState } from 'react';
import { Text, View } from 'react-native';
import { useAction, useOutcome } from '#/core/async';
import { Failure } from '#/core/Failure';
import { Icon, type IconName } from '#/core/Icon';
import { Button, Card, Field, Press, useUi } from '#/core/kit';
import { LENGTHS } from '#/core/lengths';
import { useClosing } from '#/core/navigation';
import { refreshRows } from '#/core/rows';
import { themed, useTheme } from '#/core/theme';
import { useEntered } from '#/core/typed';
import { pickDocuments } from '#/platform/documents';
import { addTeaching } from '#/teaching/data';
import { checked, EMPTY, FORMS, type TeachingKind, withFile } from '#/teaching/library/draft';

interface Props {
  kind: TeachingKind;
  /** Of the button that opens the form. */
  title: string;
}

/** For leaders, at the foot of each library. */
export function AddTeaching({ kind, title }: Props) {
  const [open, setOpen] = useState(false);
  if (!open) return <Button title={title} icon="add" look="plain" onPress={() => setOpen(true)} />;
  return <Form kind={kind} onClose={() => setOpen(false)} />;
}

function Form({ kind, onClose }: { kind: TeachingKind; onClose(): void }) {
  const styles = useStyles();
  const ui = useUi();
  const [draft, setDraft, sending] = useEntered(`teaching ${kind}`, EMPTY);
  const close = useClosing(onClose);
  const form = FORMS[kind];

  const outcome = useOutcome();
  const pick = useAction(async () => {
    const [file] = (await pickDocuments({ types: form.types }).catch(() => null)) ?? [];
    if (file) setDraft(withFile(file));
  }, outcome);
  const pickCover = useAction(async () => {
    const [cover] = (await pickDocuments({ types: ['image/*'] }).catch(() => null)) ?? [];
    if (cover) setDraft((now) => ({ ...now, cover }));
  });
  const add = useAction(async () => {
    await sending(() => addTeaching(checked(kind, draft)));
    refreshRows(['teachings', kind]);
    close();
  }, outcome);
  const field = (key: 'title' | 'speaker' | 'description') => ({
    value: draft[key],
    maxLength: LENGTHS.teachings[key],
    onChangeText: (text: string) => setDraft((now) => ({ ...now, [key]: text })),
  });
  const sounds = kind === 'audio' || kind === 'podcast';
  return (
    <Card style={styles.form}>
      <Text role="heading" style={ui.strong}>
        {form.heading}
      </Text>
      <FileRow
        icon={sounds ? 'musical-notes' : 'document-text'}
        text={draft.file?.name ?? form.prompt}
        onPress={pick.go}
      />
      {form.covers && (
        <FileRow icon="image" text={draft.cover?.name ?? 'Cover picture (optional)'} onPress={pickCover.go} />
      )}
      <Field label="Title" {...field('title')} />
      <Field
        label={kind === 'book' ? 'Author' : 'Speaker'}
        placeholder={form.speaker}
        {...field('speaker')}
      />
      <Field label="A short description (optional)" multiline {...field('description')} />
      <Failure text={outcome.error} />
      <View style={styles.buttons}>
        <Button
          title={add.busy ? 'Uploading…' : 'Add it'}
          icon="cloud-upload"
          busy={add.busy}
          onPress={() => void add.go()}
        />
        <Button title="Cancel" outline disabled={add.busy} onPress={onClose} />
      </View>
    </Card>
  );
}

function FileRow({ icon, text, onPress }: { icon: IconName; text: string; onPress(): void }) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  return (
    <Press onPress={onPress} style={styles.file}>
      <Icon name={icon} size={22} color={colors.accent} />
      <Text numberOfLines={1} style={[ui.body, styles.name]}>
        {text}
      </Text>
    </Press>
  );
}

const useStyles = themed(({ colors }) => ({
  form: { gap: 14 },
  file: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    minHeight: 52,
    paddingHorizontal: 14,
    borderRadius: 14,
    borderWidth: 1.5,
    borderStyle: 'dashed',
    borderColor: colors.accent,
  },
  name: { flex: 1 },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
}));
