import { LinearGradient } from 'expo-linear-gradient';
import { useEffect, useRef, useState } from 'react';
import { FlatList, StyleSheet, Text, View } from 'react-native';
import { loadClips } from '#/assistant/call/clips';
import { LiveCall, liveReady } from '#/assistant/call/LiveCall';
import { RozuCall } from '#/assistant/call/RozuCall';
import { conversation } from '#/assistant/conversation';
import { RozuOrb } from '#/assistant/motion/RozuOrb';
import { Thinking } from '#/assistant/motion/Thinking';
import { StartPage } from '#/assistant/StartPage';
import { TurnCard } from '#/assistant/TurnCard';
import type { Turn } from '#/assistant/turns';
import { useAccount } from '#/core/account';
import { Told } from '#/core/Heard';
import { Icon } from '#/core/Icon';
import { Button, IconButton, Press, useUi } from '#/core/kit';
import { type ScreenProps, useArrival } from '#/core/navigation';
import { hasBackend } from '#/core/settings';
import { radius, size, themed, useTheme } from '#/core/theme';
import { useTyped } from '#/core/typed';
import { FitText } from '#/platform/FitText';
import { GrowingField } from '#/platform/GrowingField';
import { pulse, tick } from '#/platform/haptics';
import { onTalk } from '#/platform/hush';

const FOLLOW_UPS = [
  'Explain it more simply',
  'Give me more verses',
  'Pray with me about this',
  'Turn this into a 7-day plan',
];

/** The conversation with Veyla, the church's assistant. */
export function AskScreen({ goTo, target }: Pick<ScreenProps<'ask'>, 'goTo' | 'target'>) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const [account, ready] = useAccount();
  // Each opening starts anew.
  useState(conversation.open);
  const { talk, turns, last, busy, error, streaming, revealing, left } = conversation.use();
  const list = useRef<FlatList>(null);
  const [input, setInput] = useTyped('veyla', true);

  const signIn = () => goTo('more', { section: 'member' });
  const ask = (question: string) => {
    if (!question.trim() || busy) return;
    if (!account) return signIn();
    tick();
    setInput('');
    // A question without an answer goes back into the field, so that nobody has to type it twice.
    void conversation.ask(question).then((done) => done || setInput((typed) => typed || question));
  };
  const startNew = () => {
    conversation.startNew();
    list.current?.scrollToOffset({ offset: 0, animated: false });
  };
  const [call, setCall] = useState<'live' | 'turns' | null>(null);
  useEffect(() => void loadClips(), []);
  const startCall = () => {
    if (!account) return signIn();
    pulse();
    conversation.clearError();
    setCall(liveReady() ? 'live' : 'turns');
  };
  const endCall = () => setCall(null);
  const said = (call: Turn[]) => conversation.addCall(talk, call);
  // Veyla must not hear what the member says to somebody else.
  useEffect(() => onTalk(endCall), []);
  useArrival(target, ({ ask: question }) => question && ask(question), account !== null && !busy);

  if (!hasBackend)
    return (
      <View style={styles.away}>
        <LinearGradient colors={['#22042A', '#3A0A3E']} style={StyleSheet.absoluteFill} />
        <RozuOrb size={130} />
        <Text style={styles.awayTitle}>Veyla</Text>
        <Text style={styles.awayText}>Veyla answers in the phone app. This preview cannot reach it.</Text>
      </View>
    );

  const answered = !busy && turns.at(-1)?.role === 'model' && revealing === null;
  return (
    // Before it is known who is here, a tap would lead members to the sign-in.
    <View style={[styles.screen, { pointerEvents: ready ? 'auto' : 'none' }]}>
      <Header busy={busy} left={left} onCall={startCall} onNew={turns.length ? startNew : undefined} />
      <FlatList
        ref={list}
        data={turns}
        keyExtractor={({ id }) => id}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={styles.list}
        onContentSizeChange={(_width, height) => {
          // `scrollToEnd` would stop short of the list's margins.
          if (turns.length) list.current?.scrollToOffset({ offset: height });
        }}
        renderItem={({ item }) => (
          <TurnCard
            turn={item}
            streaming={item.id === streaming}
            revealing={item.id === revealing}
            onRevealed={conversation.revealed}
            onSave={(text) => goTo('notes', { verse: text, title: 'From Veyla' })}
          />
        )}
        ListHeaderComponent={
          turns.length ? null : (
            <StartPage
              busy={busy}
              last={last}
              onAsk={ask}
              onCall={startCall}
              onGoOn={() => {
                tick();
                conversation.goOn();
              }}
            />
          )
        }
        ListFooterComponent={
          <View style={styles.foot}>
            {busy && !streaming && (
              <View style={styles.thinking}>
                <RozuOrb size={40} busy />
                <Thinking />
              </View>
            )}
            {error !== '' && (
              <View role="alert" aria-live="assertive" style={styles.error}>
                <Icon name="alert-circle" size={18} color={colors.danger} />
                <Text style={[ui.error, styles.fill]}>{error}</Text>
              </View>
            )}
            {answered &&
              FOLLOW_UPS.map((text) => (
                <Press key={text} onPress={() => ask(text)} style={styles.chip} held={ui.pressed}>
                  <Text style={styles.chipText}>{text}</Text>
                </Press>
              ))}
          </View>
        }
      />
      {turns.length > 0 && <Told at={answered ? turns.length : 0} words="Veyla has answered" />}
      <Dock
        input={input}
        onInput={setInput}
        busy={busy}
        known={ready}
        signedIn={Boolean(account)}
        onAsk={ask}
        onSignIn={signIn}
      />
      {call === 'live' && (
        <LiveCall history={turns} onEnd={endCall} onSaid={said} onFallback={() => setCall('turns')} />
      )}
      {call === 'turns' && <RozuCall history={turns} onEnd={endCall} onSaid={said} />}
    </View>
  );
}

interface HeaderProps {
  busy: boolean;
  left: number | null;
  onCall(): void;
  onNew?: () => void;
}

function Header({ busy, left, onCall, onNew }: HeaderProps) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const under = busy
    ? 'Thinking…'
    : left === null
      ? 'AI companion · Halvo Orvane'
      : `${left} questions left today`;
  return (
    <View style={styles.header}>
      <RozuOrb size={34} busy={busy} />
      <View style={styles.fill}>
        <Text role="heading" style={ui.strong}>
          Veyla
        </Text>
        <FitText style={ui.mute}>{under}</FitText>
      </View>
      <IconButton icon="call" label="Start a voice call with Veyla" color={colors.link} onPress={onCall} />
      {onNew && (
        <Press aria-label="Start a new conversation" onPress={onNew} style={styles.fresh} held={ui.pressed}>
          <Icon name="create-outline" size={16} color={colors.link} />
          <Text style={styles.chipText}>New</Text>
        </Press>
      )}
    </View>
  );
}

interface DockProps {
  input: string;
  onInput(text: string): void;
  busy: boolean;
  known: boolean;
  signedIn: boolean;
  onAsk(question: string): void;
  onSignIn(): void;
}

function Dock({ input, onInput, busy, known, signedIn, onAsk, onSignIn }: DockProps) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const idle = busy || !input.trim();
  return (
    <View style={styles.dock}>
      <Text style={styles.note}>
        Veyla can make mistakes. Weigh its answers against the Bible and talk to a pastor about big decisions.
      </Text>
      {known &&
        (signedIn ? (
          <View style={styles.field}>
            <Icon name="sparkles" size={18} color={colors.gold} style={styles.sparkle} />
            <GrowingField
              aria-label="Your question"
              value={input}
              onChangeText={onInput}
              maxLength={1500}
              placeholder="Ask Veyla anything…"
              placeholderTextColor={colors.mute}
              style={styles.input}
            />
            <Press
              aria-label="Ask Veyla"
              disabled={idle}
              onPress={() => onAsk(input)}
              style={[styles.send, idle && styles.idle]}
              held={ui.pressed}
            >
              <Icon name="arrow-up" size={20} color={colors.onGold} />
            </Press>
          </View>
        ) : (
          <View style={styles.sign}>
            <Text style={[ui.body, styles.fill]}>Sign in to talk with Veyla.</Text>
            <Button title="Sign in" onPress={onSignIn} />
          </View>
        ))}
    </View>
  );
}

const useStyles = themed(({ colors, soft }) => ({
  screen: { flex: 1, backgroundColor: colors.bg },
  away: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 12, padding: 30 },
  awayTitle: { color: '#FFFFFF', fontSize: size.huge, fontWeight: '800' },
  awayText: { color: '#DCC6E0', fontSize: size.body, lineHeight: 22, textAlign: 'center' },
  fill: { flex: 1 },
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingVertical: 9,
    paddingHorizontal: 16,
    borderBottomWidth: 1,
    borderBottomColor: colors.line,
    backgroundColor: colors.card,
  },
  fresh: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 5,
    minHeight: 40,
    paddingHorizontal: 12,
    borderRadius: radius.pill,
    backgroundColor: colors.raised,
  },
  list: { gap: 14, padding: 16, width: '100%', maxWidth: 820, alignSelf: 'center' },
  foot: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  thinking: {
    width: '100%',
    flexDirection: 'row',
    gap: 12,
    padding: 14,
    borderRadius: radius.card,
    backgroundColor: colors.card,
    ...soft.up(4),
  },
  error: { width: '100%', flexDirection: 'row', gap: 8 },
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    minHeight: 40,
    paddingHorizontal: 14,
    borderRadius: radius.pill,
    borderWidth: 1,
    borderColor: colors.line,
    backgroundColor: colors.card,
  },
  chipText: { color: colors.link, fontSize: size.note, fontWeight: '700' },
  dock: {
    gap: 8,
    paddingTop: 8,
    paddingBottom: 10,
    paddingHorizontal: 14,
    borderTopWidth: 1,
    borderTopColor: colors.line,
    backgroundColor: colors.card,
  },
  note: { color: colors.mute, fontSize: size.tiny, lineHeight: 14, textAlign: 'center' },
  field: {
    flexDirection: 'row',
    alignItems: 'flex-end',
    gap: 10,
    paddingVertical: 6,
    paddingLeft: 14,
    paddingRight: 6,
    borderRadius: 26,
    backgroundColor: colors.bg,
    ...soft.down(2),
  },
  sparkle: { marginBottom: 12 },
  input: {
    flex: 1,
    minWidth: 0,
    maxHeight: 120,
    paddingVertical: 9,
    color: colors.ink,
    fontSize: size.strong,
    outlineWidth: 0,
  },
  send: {
    width: 42,
    height: 42,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 21,
    backgroundColor: colors.gold,
  },
  idle: { opacity: 0.45 },
  sign: { flexDirection: 'row', alignItems: 'center', gap: 12 },
}));
