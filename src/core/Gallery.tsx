import { type ReactNode, useState } from 'react';
import { Text, View } from 'react-native';
import { Avatar } from '#/core/Avatar';
import { Chips, PartSwitch, Tick } from '#/core/Choice';
import { type Ask, Confirm } from '#/core/Confirm';
import { useFaces } from '#/core/fonts';
import { HelpLink } from '#/core/HelpLink';
import { Button, Card, Count, Empty, Field, H, IconButton, OnlineDot, useUi } from '#/core/kit';
import { Page } from '#/core/Page';
import { PersonRow } from '#/core/PersonRow';
import { PopMenu } from '#/core/PopMenu';
import { QR } from '#/core/QR';
import { ScriptureText } from '#/core/ScriptureText';
import { BottomSheet, FullSheet } from '#/core/sheets';
import { size, themed, toggleTheme, useTheme } from '#/core/theme';
import { Toast, useToast } from '#/core/toast';
import { showVerified, VerifiedName } from '#/core/Verified';

const LONG = 'Nakimuli-Ssempebwa Tendo Immaculate Birungi-Katushabe of the Riverside home group';
const nothing = () => {};

const PEOPLE = [
  { name: 'Amara Okello', username: 'amara.sings', is_verified: true, role_title: 'Worship leader' },
  { name: 'Joel', username: 'joel_k' },
  { name: LONG, is_verified: true },
];

const TOPICS = [
  { key: 'all', label: 'All' },
  { key: 'faith', label: 'Faith', icon: 'leaf' },
  { key: 'prayer', label: 'Prayer', icon: 'hand-left' },
  { key: 'family', label: 'Family and friends', icon: 'people' },
  { key: 'hope', label: 'Hope', icon: 'sunny' },
] as const;

const VIEWS = [
  { key: 'text', label: 'English', icon: 'book' },
  { key: 'words', label: 'Greek', icon: 'language' },
] as const;

function Row({ children }: { children: ReactNode }) {
  const styles = useStyles();
  return <View style={styles.row}>{children}</View>;
}

function Texts() {
  const ui = useUi();
  const styles = useStyles();
  const faces = useFaces();
  return (
    <>
      <H>Texts</H>
      <Card>
        <Text style={ui.strong}>Evening fellowship</Text>
        <Text style={ui.body}>We meet by the river, sing together and share a meal.</Text>
        <Text style={ui.mute}>Every Thursday at 6 PM</Text>
        <Text style={ui.error}>The picture is too large to send.</Text>
        <ScriptureText style={ui.body} onMention={nothing}>
          Read Psalm 23 and Romans 8:28-30 (NHEB) before you come, and tell @amara.sings which song you like.
        </ScriptureText>
        <Text style={[styles.face, faces.bold]}>Literata bold</Text>
        <Text style={[styles.face, faces.italic]}>Literata italic</Text>
        <Text style={[styles.face, faces.condensedBold]}>OSWALD SEMI-BOLD</Text>
      </Card>
    </>
  );
}

function Buttons() {
  const ui = useUi();
  const { colors } = useTheme();
  return (
    <>
      <H>Buttons</H>
      <Row>
        <Button title="Save" onPress={nothing} />
        <Button title="Add a photo" icon="camera" onPress={nothing} />
        <Button title="Cancel" outline onPress={nothing} />
        <Button title="Saving…" disabled onPress={nothing} />
        <Button look="gold" title="Next" after="chevron-forward" onPress={nothing} />
        <Button look="plain" title="Previous" icon="chevron-back" onPress={nothing} />
        <IconButton icon="search" label="Search" onPress={nothing} />
        <IconButton icon="heart" label="Like" color={colors.live} onPress={nothing} />
        <IconButton bare icon="ellipsis-vertical" label="Options" onPress={nothing} />
      </Row>
      <Row>
        <Count of={3} />
        <Count of={140} />
        <Count of={7} gold />
        <View>
          <Avatar name="Amara Okello" size={44} />
          <OnlineDot />
        </View>
      </Row>
      <Card onPress={nothing}>
        <Text style={ui.strong}>A card that opens something</Text>
        <Text style={ui.mute}>{LONG}</Text>
      </Card>
      <HelpLink />
    </>
  );
}

function Forms() {
  const [name, setName] = useState('');
  const [word, setWord] = useState('morning-star');
  const [about, setAbout] = useState(`${LONG}.\n\nI look after the sound desk.`);
  return (
    <>
      <H>Fields</H>
      <Field label="Full name" placeholder="Your name" value={name} onChangeText={setName} />
      <Field
        label="Password"
        value={word}
        onChangeText={setWord}
        secure
        hint="At least 6 characters (letters, numbers or both)"
        hintOk={word.length >= 6}
      />
      <Field
        label="About you"
        value={about}
        onChangeText={setAbout}
        multiline
        hint="Shown on your profile to the whole church family"
      />
      <Field label="E-mail" value="amara@example.org" onChangeText={nothing} editable={false} />
    </>
  );
}

function Choices() {
  const [hidden, setHidden] = useState(true);
  const [topic, setTopic] = useState<(typeof TOPICS)[number]['key'] | null>('faith');
  const [view, setView] = useState<(typeof VIEWS)[number]['key']>('text');
  return (
    <>
      <H>Choices</H>
      <PartSwitch items={VIEWS} value={view} onPick={setView} />
      <Chips label="Topic" items={TOPICS} value={topic} onPick={setTopic} clearable />
      <Chips label="Topic, in one row" items={TOPICS} value={topic} onPick={setTopic} row />
      <Tick label="Keep my name private" on={hidden} onChange={setHidden} />
      <QR value="https://example.org" size={120} />
    </>
  );
}

function People() {
  const styles = useStyles();
  return (
    <>
      <H>People</H>
      <Row>
        {['Amara Okello', 'Joel', 'ruth namara', 'Peter Isa', 'Dina', 'Musa Bwire', ''].map((name) => (
          <Avatar key={name} name={name} size={52} />
        ))}
      </Row>
      <Card>
        <VerifiedName name="Halvo Orvane Media" verified style={styles.name} size={22} />
        {PEOPLE.map((card) => (
          <PersonRow key={card.name} card={card} onPress={nothing} />
        ))}
      </Card>
      <Empty title="No one here yet" text="When members join the group, you find them here." />
    </>
  );
}

type Open = 'menu' | 'sheet' | 'night' | 'page' | null;

function Layers() {
  const { soft } = useTheme();
  const [open, setOpen] = useState<Open>(null);
  const [ask, setAsk] = useState<Ask | null>(null);
  const [text, say] = useToast(2200);
  const [name, setName] = useState('');
  const close = () => setOpen(null);
  const remove: Ask = {
    title: 'Delete this note?',
    text: 'It goes to the trash, where you can bring it back for 30 days.',
    yes: 'Delete',
    danger: true,
    fn: () => say('Note deleted'),
  };
  return (
    <>
      <H>Layers</H>
      <Row>
        <Button title="Menu" outline onPress={() => setOpen('menu')} />
        <Button
          title="Question"
          outline
          onPress={() => setAsk({ ...remove, danger: false, yes: undefined })}
        />
        <Button title="Danger" outline onPress={() => setAsk(remove)} />
        <Button title="Sheet" outline onPress={() => setOpen('sheet')} />
        <Button title="Night sheet" outline onPress={() => setOpen('night')} />
        <Button title="Full page" outline onPress={() => setOpen('page')} />
        <Button title="Seal" outline onPress={() => showVerified('Amara Okello')} />
        <Button title="Notice" outline onPress={() => say('Copied')} />
      </Row>
      <Toast text={text} />
      <Confirm ask={ask} onClose={() => setAsk(null)} />
      {open === 'menu' && (
        <PopMenu
          onClose={close}
          items={[
            { icon: 'search', text: 'Search', fn: () => say('Search') },
            { icon: 'notifications-off-outline', text: 'Mute', on: true, fn: () => say('Mute') },
            { icon: 'people-outline', text: `Invite ${LONG}`, fn: nothing },
            '-',
            { icon: 'trash-outline', text: 'Clear chat', danger: true, fn: () => setAsk(remove) },
          ]}
        />
      )}
      {(open === 'sheet' || open === 'night') && (
        <BottomSheet title="New folder" onClose={close}>
          {open === 'sheet' && <Field label="Name" value={name} onChangeText={setName} autoFocus />}
          <Button title="Create folder" onPress={close} style={open === 'night' && soft.upDark} />
        </BottomSheet>
      )}
      {open === 'page' && (
        <FullSheet
          title="Church family"
          subtitle="3 members"
          onClose={close}
          right={<IconButton icon="person-add" label="Invite" onPress={nothing} />}
        >
          <Page>
            {PEOPLE.map((card) => (
              <PersonRow key={card.name} card={card} />
            ))}
          </Page>
        </FullSheet>
      )}
    </>
  );
}

/** Every widget of the kit on one page, to look at after a change. Stands in place of the shell, under the layer host. */
export function Gallery() {
  const styles = useStyles();
  const ui = useUi();
  const { dark } = useTheme();
  return (
    <View style={styles.screen}>
      <Page
        top={
          <View style={styles.top}>
            <Text style={[ui.h, { flex: 1 }]}>Widgets</Text>
            <IconButton icon={dark ? 'sunny' : 'moon'} label="Change theme" onPress={toggleTheme} />
          </View>
        }
      >
        <Texts />
        <Buttons />
        <Forms />
        <Choices />
        <People />
        <Layers />
      </Page>
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  screen: { flex: 1, backgroundColor: colors.bg },
  top: { flexDirection: 'row', alignItems: 'center', paddingHorizontal: 18, paddingVertical: 8 },
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 12 },
  face: { color: colors.ink, fontSize: size.head, lineHeight: 28 },
  name: { color: colors.ink, fontSize: size.head, lineHeight: 26, fontWeight: '800' },
}));
