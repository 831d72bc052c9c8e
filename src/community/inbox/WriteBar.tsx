import { useRef, useState } from 'react';
import { ActivityIndicator, Keyboard, ScrollView, Text, View } from 'react-native';
import { feedDraft, storeFeedDraft } from '#/community/inbox/media';
import { quoteOf } from '#/community/inbox/news';
import { type Ask, Confirm } from '#/core/Confirm';
import { giveBack } from '#/core/format';
import { Icon } from '#/core/Icon';
import { IconButton, Press } from '#/core/kit';
import { LENGTHS } from '#/core/lengths';
import { radius, size, themed, useTheme } from '#/core/theme';
import { useTyped } from '#/core/typed';
import { Spoken } from '#/platform/errors';
import { GrowingField } from '#/platform/GrowingField';
import { pickPhotos } from '#/platform/photos';
import { keepsKeyboard } from '#/platform/writing';
import { stickerCode } from '#/social/bodies';
import { UnsentBar } from '#/social/composer/inputBars';
import { askToDelete, useUnsent } from '#/social/composer/unsent';
import { useDelivery } from '#/social/composer/useDelivery';
import type { MessagePayload } from '#/social/message';
import { StickerTray } from '#/social/StickerTray';
import { useTalk } from '#/social/talk/talk';

const QUICK = ['🙏', '❤️', '🙌', '🔥', 'Amen!', 'God bless you'];
/** Within which a second tap on a quick reply belongs to the first. */
const DOUBLE_TAP_MS = 500;

/** The foot of a conversation of the feed. */
export function WriteBar({
  me,
  first,
  onTyping,
}: {
  me: string;
  first: string;
  onTyping(on: boolean): void;
}) {
  const styles = useStyles();
  const { colors } = useTheme();
  const talk = useTalk();
  const replyTo = talk.state.use((state) => state.replyTo);
  const [text, setText] = useTyped(talk.room.key, true);
  const [tray, setTray] = useState(false);
  const [writing, setWriting] = useState(false);
  const [ask, setAsk] = useState<Ask | null>(null);
  const media = useDelivery({
    userId: me,
    room: talk.room.key,
    onSend: talk.send,
    onNotice: (text) => (text ? talk.fail(new Spoken(text)) : talk.say('')),
    onCancelReply: talk.cancelReply,
    store: storeFeedDraft,
  });
  const unsent = useUnsent(me, talk.room.key);
  const quick = useRef({ words: '', at: 0 });

  /** False when it was refused, which the conversation then says. */
  const send = async (payload: Partial<MessagePayload>) => {
    const reply = replyTo && { reply_to: replyTo.id };
    if (replyTo) talk.cancelReply();
    // What was said of the last message doesn't hold for this one.
    talk.say('');
    try {
      await talk.send({ kind: 'text', ...payload, ...reply } as MessagePayload);
      return true;
    } catch (error) {
      // Another message may have been chosen to reply to in the meantime.
      if (replyTo && !talk.state.get().replyTo) talk.reply(replyTo, replyTo.name ?? first);
      talk.fail(error);
      return false;
    }
  };
  /** What was refused comes back, before whatever was typed meanwhile. */
  const say = async (body: string) => {
    if (!(await send({ body }))) setText(giveBack(body));
  };
  const sendQuick = (words: string) => {
    const { current: last } = quick;
    const now = Date.now();
    if (words === last.words && now - last.at < DOUBLE_TAP_MS) return;
    quick.current = { words, at: now };
    void say(words);
  };
  const write = async () => {
    const body = text.trim();
    if (!body || writing) return;
    setWriting(true);
    setText('');
    onTyping(false);
    await say(body);
    setWriting(false);
  };
  const sendMedia = async () => {
    setTray(false);
    const picked = await pickPhotos({ kind: 'both', many: true, max: 10 }).catch(() => null);
    if (picked?.length) await media.send(picked.map(feedDraft));
  };
  const blank = !text.trim();
  return (
    <View style={styles.foot}>
      {unsent.length > 0 && (
        <UnsentBar
          words={unsent.map(({ draft }) => draft.word)}
          busy={writing || media.busy}
          onSend={() => media.sendAgain(unsent)}
          onDelete={() => setAsk(askToDelete(unsent, () => talk.say('')))}
        />
      )}
      {replyTo && (
        <View style={styles.reply}>
          <View style={styles.fill}>
            <Text style={styles.replyTo}>Replying to {replyTo.name === 'You' ? 'yourself' : first}</Text>
            <Text numberOfLines={1} style={styles.quote}>
              {quoteOf(replyTo)}
            </Text>
          </View>
          <IconButton icon="close" label="Cancel reply" onPress={talk.cancelReply} />
        </View>
      )}
      <ScrollView
        horizontal
        showsHorizontalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
        style={styles.strip}
        contentContainerStyle={styles.quick}
      >
        {QUICK.map((words) => (
          <Press key={words} onPress={() => sendQuick(words)} style={styles.chip}>
            <Text style={[styles.chipText, words.length < 4 && styles.emoji]}>{words}</Text>
          </Press>
        ))}
      </ScrollView>
      {tray && (
        <StickerTray
          onPick={(id) => {
            setTray(false);
            void send({ body: stickerCode(id) });
          }}
          onGif={() => void sendMedia()}
        />
      )}
      <View style={styles.line}>
        <IconButton
          icon={tray ? 'happy' : 'happy-outline'}
          label="Stickers and GIFs"
          color={colors.goldText}
          onPress={() => {
            // Both together would leave little of the conversation.
            if (!tray) Keyboard.dismiss();
            setTray(!tray);
          }}
        />
        <IconButton
          icon="image-outline"
          label="Send a picture or GIF"
          color={colors.goldText}
          onPress={() => void sendMedia()}
        />
        <GrowingField
          aria-label="Message"
          value={text}
          onChangeText={(next) => {
            setText(next);
            onTyping(Boolean(next.trim()));
          }}
          maxLength={LENGTHS.community_messages.body}
          numberOfLines={1}
          placeholder="Message…"
          placeholderTextColor={colors.mute}
          style={styles.input}
        />
        <Press
          {...keepsKeyboard}
          aria-label="Send"
          // Off, but not deaf: a finger on it would put the keyboard away.
          aria-disabled={blank || writing}
          onPress={() => void write()}
          style={[styles.send, blank && styles.dim]}
        >
          {writing || (blank && media.busy) ? (
            <ActivityIndicator size={18} color={colors.onGold} />
          ) : (
            <Icon name="arrow-up" size={20} color={colors.onGold} />
          )}
        </Press>
      </View>
      <Confirm ask={ask} onClose={() => setAsk(null)} />
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  foot: { borderTopWidth: 1, borderTopColor: colors.line, backgroundColor: colors.card },
  fill: { flex: 1 },
  reply: { flexDirection: 'row', alignItems: 'center', gap: 10, paddingTop: 8, paddingHorizontal: 14 },
  replyTo: { color: colors.goldText, fontSize: size.small, fontWeight: '800' },
  quote: { color: colors.mute, fontSize: size.note },
  strip: { flexGrow: 0 },
  quick: { gap: 8, paddingTop: 8, paddingHorizontal: 12 },
  chip: {
    minHeight: 36,
    justifyContent: 'center',
    paddingHorizontal: 13,
    borderRadius: radius.pill,
    backgroundColor: colors.raised,
  },
  chipText: { color: colors.ink, fontSize: size.note, fontWeight: '600' },
  emoji: { fontSize: 19 },
  line: { flexDirection: 'row', alignItems: 'flex-end', gap: 8, padding: 10 },
  input: {
    flex: 1,
    minWidth: 0,
    minHeight: 44,
    maxHeight: 120,
    paddingVertical: 11,
    paddingHorizontal: 14,
    borderRadius: 22,
    color: colors.ink,
    fontSize: size.body,
    backgroundColor: colors.raised,
  },
  send: {
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 22,
    backgroundColor: colors.gold,
  },
  dim: { opacity: 0.45 },
}));
