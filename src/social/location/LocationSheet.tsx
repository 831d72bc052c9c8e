import { useState } from 'react';
import { Text, View } from 'react-native';
import { Failure } from '#/core/Failure';
import { Icon } from '#/core/Icon';
import { Button, IconButton, Input, Press, useUi } from '#/core/kit';
import { BottomSheet } from '#/core/sheets';
import { GOLD, themed, useTheme } from '#/core/theme';
import { pasteText } from '#/platform/clipboard';
import { openUrl } from '#/platform/links';
import { LANDMARK } from '#/social/location/mapServices';
import { pastedShare, typedPlace } from '#/social/location/sendTexts';
import { openMapLink } from '#/social/mapLinks';

interface Props {
  onClose(): void;
  /** Gets the finished message text. */
  onSend(body: string): void;
  /** Shows a line of feedback in the composer. */
  notice(text: string): void;
}

const STEPS = [
  ['Open Google Maps', 'Tap the button below.'],
  [
    'Turn on location sharing',
    'Tap your picture (top right) › Location sharing › Share location. Choose how long.',
  ],
  ['Copy the link', 'Choose “Copy to clipboard” (or More options › Copy), then come back here.'],
  ['Paste and send', 'Tap Paste and send. Everyone in this chat can follow you on the map.'],
];

function Choose({ onLive, onSend }: { onLive(): void; onSend(body: string): void }) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const [typed, setTyped] = useState('');
  const send = () => {
    const body = typedPlace(typed);
    if (body) onSend(body);
  };
  return (
    <>
      <Press onPress={onLive} style={styles.choice} held={ui.pressed}>
        <View style={[styles.sign, { backgroundColor: GREEN }]}>
          <Icon name="radio" size={20} color="#FFFFFF" />
        </View>
        <View style={styles.words}>
          <Text style={ui.strong}>Share live location</Text>
          <Text style={ui.mute}>People see where you are as you move, through Google Maps</Text>
        </View>
        <Icon name="chevron-forward" size={20} color={colors.mute} />
      </Press>
      <Text style={ui.label}>Send a place</Text>
      <View style={styles.entry}>
        <Input
          aria-label="Send a place"
          value={typed}
          onChangeText={setTyped}
          onSubmitEditing={send}
          submitBehavior="submit"
          returnKeyType="send"
          placeholder={`e.g. ${LANDMARK}`}
          style={styles.field}
        />
        <IconButton icon="send" label="Send this place" onPress={send} color="#1B0320" style={styles.send} />
      </View>
    </>
  );
}

function Guide({ onBack, onSend, notice }: { onBack(): void } & Pick<Props, 'onSend' | 'notice'>) {
  const styles = useStyles();
  const ui = useUi();
  const [problem, setProblem] = useState('');
  // The sheet covers the composer's own line.
  const say = (text: string) => {
    setProblem(text);
    notice(text);
  };
  const open = async () => {
    if (!(await openUrl(openMapLink))) say('Google Maps could not be opened.');
  };
  const paste = async () => {
    const body = pastedShare(await pasteText());
    if (body) onSend(body);
    else say('Copy the link from Google Maps first, then tap Paste and send.');
  };
  return (
    <>
      {STEPS.map(([title, line], at) => (
        <View key={title} style={styles.step}>
          <View style={styles.number}>
            <Text style={styles.digit}>{at + 1}</Text>
          </View>
          <View style={styles.words}>
            <Text style={ui.strong}>{title}</Text>
            <Text style={ui.mute}>{line}</Text>
          </View>
        </View>
      ))}
      <Failure text={problem} />
      <View style={styles.buttons}>
        <Button outline title="Open Maps" onPress={open} style={styles.button} />
        <Press onPress={paste} style={[ui.btn, styles.button, { backgroundColor: GREEN }]} held={ui.pressed}>
          <Text style={[ui.btnText, { color: '#FFFFFF' }]}>Paste and send</Text>
        </Press>
      </View>
      <Press onPress={onBack} style={styles.back}>
        <Text style={styles.backWord}>‹ Back</Text>
      </Press>
    </>
  );
}

/** Sends a place by its name or by a link, on phones that can't tell where they are. */
export function LocationSheet({ onClose, onSend, notice }: Props) {
  const [guided, setGuided] = useState(false);
  return (
    <BottomSheet title="Share location" onClose={onClose}>
      {guided ? (
        <Guide onBack={() => setGuided(false)} onSend={onSend} notice={notice} />
      ) : (
        <Choose onLive={() => setGuided(true)} onSend={onSend} />
      )}
    </BottomSheet>
  );
}

const GREEN = '#1E8A57';

const useStyles = themed(({ colors }) => ({
  choice: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    padding: 12,
    borderRadius: 16,
    backgroundColor: colors.raised,
  },
  sign: { width: 40, height: 40, borderRadius: 20, alignItems: 'center', justifyContent: 'center' },
  words: { flex: 1, minWidth: 0 },
  entry: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  field: { flex: 1, minWidth: 0 },
  send: { width: 48, height: 48, borderRadius: 24, backgroundColor: GOLD },
  step: { flexDirection: 'row', gap: 12 },
  number: {
    width: 28,
    height: 28,
    borderRadius: 14,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: GOLD,
  },
  digit: { color: '#1B0320', fontSize: 14, lineHeight: 19, fontWeight: '800' },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 10, marginTop: 4 },
  button: { flexGrow: 1, flexBasis: 130, alignSelf: 'auto', paddingHorizontal: 12 },
  back: { alignSelf: 'center', minHeight: 44, paddingHorizontal: 18, justifyContent: 'center' },
  backWord: { color: colors.link, fontSize: 15, lineHeight: 20, fontWeight: '700' },
}));
