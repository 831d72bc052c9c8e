import { useEffect, useId, useRef, useState } from 'react';
import { Keyboard, type TextInput, View } from 'react-native';
import { type Ask, Confirm } from '#/core/Confirm';
import { giveBack } from '#/core/format';
import { IconButton } from '#/core/kit';
import { choices } from '#/core/layout';
import { useBackLayer, useIsActive } from '#/core/navigation';
import { themed } from '#/core/theme';
import { useTyped } from '#/core/typed';
import { focusHeld } from '#/platform/release';
import { stickerCode } from '#/social/bodies';
import { type AttachOption, AttachTray } from '#/social/composer/AttachTray';
import { attachments } from '#/social/composer/attachments';
import { noticeOf } from '#/social/composer/guarded';
import { ProgressBar, ReplyBar, UnsentBar } from '#/social/composer/inputBars';
import { RecordingRow, WritingRow } from '#/social/composer/inputRows';
import { askToDelete, keepUnsent, useUnsent } from '#/social/composer/unsent';
import { useDelivery } from '#/social/composer/useDelivery';
import { useVoiceNote } from '#/social/composer/useVoiceNote';
import { LiveBar } from '#/social/location/LiveBar';
import { LocationSheet } from '#/social/location/LocationSheet';
import { gpsReady } from '#/social/location/positions';
import { SendLocation } from '#/social/location/SendLocation';
import type { MessagePayload, Previewed } from '#/social/message';
import { StickerTray } from '#/social/StickerTray';

/** The message that the member answers. */
export interface ReplyTarget extends Previewed {
  id: string;
  /** Its author, "You" for an own one. */
  name?: string | null;
}

export interface ComposerProps {
  userId: string;
  /** Ends when the message is stored or queued; fails with an error to show. */
  onSend(payload: MessagePayload): Promise<unknown>;
  onFiles?(): void;
  /** The conversation's outbox key: recordings and files that could not be sent are kept for it. */
  room?: string;
  placeholder?: string;
  /** Shows a line of feedback; an empty one clears it. */
  onNotice(text: string): void;
  replyTo?: ReplyTarget | null;
  onCancelReply(): void;
  onTyping?(on: boolean): void;
}

const DOUBLE_TAP_MS = 500;

type Panel = 'stickers' | 'tray' | null;

/** The foot of a conversation, where messages are written. */
export function Composer(props: ComposerProps) {
  const styles = useStyles();
  const { userId, onSend, onNotice, onTyping, placeholder = 'Message' } = props;
  const own = useId();
  const room = props.room ?? own;
  const [text, setText] = useTyped(room, props.room !== undefined);
  const [panel, setPanel] = useState<Panel>(null);
  const [choosingPlace, setChoosingPlace] = useState(false);
  const [ask, setAsk] = useState<Ask | null>(null);
  const field = useRef<TextInput>(null);
  const sentAt = useRef(0);
  /** The reply that came back with a text that was not sent. */
  const [returned, setReturned] = useState<ReplyTarget | null>(null);
  const replyTo = props.replyTo ?? returned;
  const onCancelReply = () => {
    setReturned(null);
    props.onCancelReply();
  };
  const { busy, progress, send, sendAgain } = useDelivery({
    ...props,
    room,
    replyTo,
    onCancelReply,
  });
  const unsent = useUnsent(userId, room);
  const voice = useVoiceNote({
    say: onNotice,
    onRecorded: (draft) => void send([draft]),
    onLeft: (draft) => void keepUnsent(userId, room, draft),
  });
  const attach = attachments(`${userId} ${room}`, send, onNotice);
  useBackLayer(panel !== null, () => setPanel(null));
  const choosing = useIsActive() && panel !== null;
  useEffect(() => {
    if (!choosing) return;
    choices.set(true);
    return () => choices.set(false);
  }, [choosing]);

  const answered = useRef(replyTo?.id);
  useEffect(() => {
    if (replyTo && replyTo.id !== answered.current) focusHeld(() => field.current?.focus());
    answered.current = replyTo?.id;
  }, [replyTo?.id]);

  const write = (next: string) => {
    setText(next);
    onTyping?.(next.trim() !== '');
  };

  /** A text stands in the conversation at once, so it leaves the field; it comes back when it is refused. */
  const sendBody = async (body: string) => {
    const reply = replyTo && { reply_to: replyTo.id };
    if (replyTo) onCancelReply();
    onNotice('');
    try {
      await onSend({ kind: 'text', body, ...reply });
      return true;
    } catch (error) {
      setReturned(replyTo);
      onNotice(noticeOf(error));
      return false;
    }
  };
  const sendTyped = async () => {
    const body = text.trim();
    if (!body) return;
    sentAt.current = Date.now();
    write('');
    if (!(await sendBody(body))) setText(giveBack(text));
  };

  const sendSticker = (id: string) => {
    setPanel(null);
    onNotice('');
    const reply = replyTo ? { reply_to: replyTo.id } : null;
    onSend({ kind: 'text', body: stickerCode(id), ...reply }).catch((error) => onNotice(noticeOf(error)));
  };

  const sendPlace = (body: string) => {
    setChoosingPlace(false);
    sendBody(body);
  };
  const closePlaces = () => setChoosingPlace(false);

  /** The microphone takes the place of the send button: the second of two quick taps is not for it. */
  const record = () => {
    if (Date.now() - sentAt.current < DOUBLE_TAP_MS) return;
    setPanel(null);
    voice.start();
  };

  const toggle = (which: Panel) => {
    // The keyboard and the tray together would leave nothing of the conversation.
    if (which === 'tray') Keyboard.dismiss();
    setPanel(panel === which ? null : which);
  };
  const from = (open: () => unknown) => () => {
    setPanel(null);
    open();
  };

  const options: AttachOption[] = [
    { k: 'photo', icon: 'images', label: 'Gallery', color: '#9A4DE0', fn: from(attach.gallery) },
    { k: 'camera', icon: 'camera', label: 'Camera', color: '#E0457B', fn: from(attach.camera) },
    { k: 'record', icon: 'videocam', label: 'Record', color: '#E5484D', fn: from(attach.record) },
    { k: 'doc', icon: 'document-text', label: 'Document', color: '#3F7BE0', fn: from(attach.documents) },
    { k: 'audio', icon: 'musical-notes', label: 'Audio', color: '#F28C0F', fn: from(attach.audio) },
    { k: 'sticker', icon: 'happy', label: 'Sticker', color: '#D99A00', fn: () => setPanel('stickers') },
    { k: 'gif', icon: 'images-outline', label: 'GIF', color: '#0E9AA7', fn: from(attach.gif) },
    { k: 'video', icon: 'film', label: 'Video', color: '#7B5BE6', fn: from(attach.gallery) },
    {
      k: 'location',
      icon: 'location',
      label: 'Location',
      color: '#1E9A55',
      fn: from(() => setChoosingPlace(true)),
    },
  ];

  return (
    <View>
      {progress ? <ProgressBar text={progress} /> : null}
      {unsent.length ? (
        <UnsentBar
          words={unsent.map(({ draft }) => draft.word)}
          busy={busy}
          onSend={() => sendAgain(unsent)}
          onDelete={() => setAsk(askToDelete(unsent, () => onNotice('')))}
        />
      ) : null}
      {replyTo ? <ReplyBar to={replyTo} onCancel={onCancelReply} /> : null}
      {panel === 'stickers' ? (
        <View style={styles.stickers}>
          <IconButton
            icon="close"
            label="Close stickers"
            onPress={() => setPanel(null)}
            color="#333333"
            style={styles.close}
          />
          <View style={styles.strip}>
            <StickerTray onPick={sendSticker} onGif={from(attach.gallery)} />
          </View>
        </View>
      ) : null}
      {voice.elapsed === null ? (
        <WritingRow
          ref={field}
          text={text}
          placeholder={placeholder}
          busy={busy}
          stickersOpen={panel === 'stickers'}
          trayOpen={panel === 'tray'}
          onText={write}
          onFocus={() => setPanel((open) => (open === 'tray' ? null : open))}
          onStickers={() => toggle('stickers')}
          onTray={() => toggle('tray')}
          onCamera={from(attach.camera)}
          onRecord={record}
          onSend={sendTyped}
        />
      ) : (
        <RecordingRow ms={voice.elapsed} onDelete={voice.discard} onSend={voice.finish} />
      )}
      <LiveBar />
      {panel === 'tray' ? <AttachTray options={options} /> : null}
      {choosingPlace ? (
        gpsReady() ? (
          <SendLocation onClose={closePlaces} onSend={sendPlace} />
        ) : (
          <LocationSheet onClose={closePlaces} onSend={sendPlace} notice={onNotice} />
        )
      ) : null}
      <Confirm ask={ask} onClose={() => setAsk(null)} />
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  stickers: { flexDirection: 'row', alignItems: 'center', marginTop: 6, backgroundColor: '#fafafa' },
  strip: { flex: 1, minWidth: 0 },
  close: { marginLeft: 8, backgroundColor: '#EFEFF2', boxShadow: 'none', borderColor: colors.line },
}));
