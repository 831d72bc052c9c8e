import { LinearGradient } from 'expo-linear-gradient';
import { useState } from 'react';
import { StyleSheet, Text, TextInput, View } from 'react-native';
import { useGone } from '#/core/async';
import { useLeaving } from '#/core/Confirm';
import { isNetworkError, plainError } from '#/core/errors';
import { Failure } from '#/core/Failure';
import { Icon, type IconName } from '#/core/Icon';
import { Button, IconButton, Press } from '#/core/kit';
import { useInsets, useKeyboardHeight } from '#/core/layout';
import { useClosing } from '#/core/navigation';
import { refreshRows } from '#/core/rows';
import { SlidePage } from '#/core/sheets';
import { atNight, themed, useTheme } from '#/core/theme';
import { banner } from '#/notices/banner';
import { VideoView } from '#/platform/video';
import { type PickedMedia, pickPostMedia } from '#/social/posts/media';
import { MusicTrim } from '#/social/songs/MusicTrim';
import { type PickedSong, pickSong, type SongPart } from '#/social/songs/song';
import { useSegment } from '#/social/songs/useSegment';
import { Backdrop } from '#/social/stories/Backdrop';
import { addStory } from '#/social/stories/data';
import { BGS, wordsSize } from '#/social/stories/looks';

const LONGEST = 300;
/** Title and tools stay readable over a bright picture. */
const SHADE = ['rgba(0,0,0,0.5)', 'rgba(0,0,0,0)', 'rgba(0,0,0,0.85)'] as const;

export interface StoryComposerProps {
  userId: string;
  onClose(): void;
  /** Closes nothing: it is also told when the page was closed while the story was on its way. */
  onDone(): void;
}

interface ToolProps {
  icon: IconName;
  label: string;
  gold?: boolean;
  onPress(): void;
}

function Tool({ icon, label, gold, onPress }: ToolProps) {
  const styles = useStyles();
  const { colors } = useTheme();
  return (
    <Press onPress={onPress} style={styles.tool} held={styles.held}>
      <View style={[styles.disc, gold && styles.gold]}>
        <Icon name={icon} size={21} color={gold ? colors.onGold : '#FFFFFF'} />
      </View>
      <Text maxFontSizeMultiplier={1.1} numberOfLines={2} style={styles.toolText}>
        {label}
      </Text>
    </Press>
  );
}

/** What is being made, and the steps that change it. */
function useDraft({ userId, onClose, onDone }: StoryComposerProps) {
  const [media, setMedia] = useState<PickedMedia | null>(null);
  const [text, setText] = useState('');
  const [bg, setBg] = useState(0);
  /** Open in the trimmer. */
  const [song, setSong] = useState<PickedSong | null>(null);
  const [part, setPart] = useState<SongPart | null>(null);
  const [message, setMessage] = useState('');
  const [sharing, setSharing] = useState(false);
  const gone = useGone();
  const close = useClosing(onClose);
  useSegment(part?.uri, part?.start, part?.seconds, part !== null && song === null);

  const pick = async (kind: PickedMedia['kind'], camera: boolean) => {
    setMessage('');
    try {
      const picked = await pickPostMedia(kind, camera && `story ${userId}`);
      if (picked) setMedia(picked);
    } catch (error) {
      setMessage(plainError(error));
    }
  };
  const chooseSong = async () => {
    setMessage('');
    if (part) return setSong(part);
    try {
      setSong(await pickSong());
    } catch (error) {
      setMessage(plainError(error));
    }
  };
  const share = async () => {
    if (!media && !part && !text.trim()) return setMessage('Write something or add a song first.');
    setMessage('');
    setSharing(true);
    try {
      await addStory(userId, media, text, media ? null : String(bg), part);
      refreshRows(['stories']);
      close();
      onDone();
    } catch (error) {
      const lost = isNetworkError(error);
      const body = lost ? 'Could not share it. Check your internet and try again.' : plainError(error);
      setMessage(body);
      if (gone.current)
        banner.set({
          key: `story ${Date.now()}`,
          kind: 'unposted',
          title: 'Your story was not shared',
          body,
        });
    }
    setSharing(false);
  };
  return {
    ...{ media, setMedia, text, setText, bg, setBg, song, setSong, part, setPart, message, sharing },
    ...{ pick, chooseSong, share },
  };
}

function Page({ draft, leave }: { draft: ReturnType<typeof useDraft>; leave(): void }) {
  const styles = useStyles();
  const { colors } = useTheme();
  const insets = useInsets();
  const keyboard = useKeyboardHeight();
  const { media, text, part, song, sharing } = draft;

  return (
    <View style={[styles.page, { paddingTop: insets.top, paddingBottom: Math.max(keyboard, insets.bottom) }]}>
      {media?.kind === 'image' && <Backdrop uri={media.uri} />}
      {media?.kind === 'video' && (
        <VideoView
          source={media.uri}
          playing={!song}
          muted={part !== null}
          loop
          style={StyleSheet.absoluteFill}
        />
      )}
      {media && <LinearGradient colors={SHADE} style={[StyleSheet.absoluteFill, styles.shade]} />}
      {!media && (
        <LinearGradient colors={BGS[draft.bg]!} start={[0, 0]} end={[1, 1]} style={StyleSheet.absoluteFill} />
      )}

      <View style={styles.head}>
        <IconButton icon="close" label="Close" onPress={leave} color="#FFFFFF" style={styles.close} />
        <Text role="heading" style={styles.title}>
          New story
        </Text>
        <View style={styles.balance} />
      </View>

      <View style={styles.middle}>
        {!media && (
          <TextInput
            value={text}
            onChangeText={draft.setText}
            multiline
            autoFocus
            maxLength={LONGEST}
            maxFontSizeMultiplier={1}
            aria-label="Words of your story"
            placeholder="Share a word, a verse, a testimony…"
            placeholderTextColor="rgba(255,255,255,0.7)"
            style={[styles.words, wordsSize(text)]}
          />
        )}
      </View>

      <View style={styles.foot}>
        {media ? (
          <TextInput
            value={text}
            onChangeText={draft.setText}
            maxLength={LONGEST}
            aria-label="Caption"
            placeholder="Add a caption…"
            placeholderTextColor="rgba(255,255,255,0.8)"
            style={styles.caption}
          />
        ) : (
          <View role="radiogroup" aria-label="Colour" style={styles.swatches}>
            {BGS.map((colours, i) => (
              <Press
                key={colours[0]}
                role="radio"
                aria-checked={i === draft.bg}
                aria-label={`Colour ${i + 1}`}
                onPress={() => draft.setBg(i)}
                style={[styles.swatch, i === draft.bg && styles.chosen]}
              >
                <LinearGradient colors={colours} start={[0, 0]} end={[1, 1]} style={styles.colour} />
              </Press>
            ))}
          </View>
        )}

        <View style={styles.tools}>
          <Tool icon="image" label="Photo" onPress={() => draft.pick('image', false)} />
          <Tool icon="camera" label="Camera" onPress={() => draft.pick('image', true)} />
          <Tool icon="film" label="Video" onPress={() => draft.pick('video', false)} />
          <Tool icon="videocam" label="Record" onPress={() => draft.pick('video', true)} />
          {media && <Tool icon="text" label="Words" onPress={() => draft.setMedia(null)} />}
          <Tool
            icon="musical-notes"
            label={part ? 'Change part' : 'Music'}
            gold={part !== null}
            onPress={draft.chooseSong}
          />
        </View>

        {part && (
          <View style={styles.song}>
            <Icon name="musical-notes" size={16} color={colors.gold} />
            <Text numberOfLines={1} style={styles.songName}>{`${part.name} · ${part.seconds}s`}</Text>
            <Press
              aria-label="Remove the song"
              onPress={() => draft.setPart(null)}
              style={styles.remove}
              held={styles.held}
            >
              <Icon name="close" size={18} color="#FFFFFF" />
            </Press>
          </View>
        )}
        <Failure text={draft.message} style={styles.message} />
        <Button
          look="gold"
          icon={sharing ? 'cloud-upload-outline' : 'add-circle'}
          title={sharing ? 'Sharing…' : 'Share to my story · 24h'}
          disabled={sharing}
          onPress={draft.share}
          style={styles.share}
        />
      </View>

      {song && (
        <MusicTrim
          song={song}
          initial={part}
          onClose={() => draft.setSong(null)}
          onDone={(chosen) => {
            draft.setPart(chosen);
            draft.setSong(null);
          }}
        />
      )}
    </View>
  );
}

/** Makes a story: words on a colour, or a picture or film, with a part of a song if wanted. */
export const StoryComposer = atNight((props: StoryComposerProps) => {
  const draft = useDraft(props);
  const { media, text, part, sharing } = draft;
  // What is on its way arrives without the page.
  const begun = !sharing && (media !== null || part !== null || text.trim() !== '');
  const [close, question] = useLeaving('Leave without sharing?', begun, props.onClose);
  return (
    <SlidePage label="New story" onClose={close}>
      {(leave) => (
        <>
          <Page draft={draft} leave={leave} />
          {question}
        </>
      )}
    </SlidePage>
  );
});

const useStyles = themed(({ colors }) => ({
  page: { ...StyleSheet.absoluteFill, alignItems: 'center', backgroundColor: '#000000' },
  shade: { pointerEvents: 'none' },
  head: { width: '100%', flexDirection: 'row', alignItems: 'center', gap: 12, padding: 12 },
  close: { backgroundColor: 'rgba(0,0,0,0.35)', boxShadow: 'none' },
  title: { flex: 1, color: '#FFFFFF', fontSize: 18, lineHeight: 24, fontWeight: '800', textAlign: 'center' },
  balance: { width: 44 },
  middle: { flex: 1, width: '100%', maxWidth: 640, justifyContent: 'center', paddingHorizontal: 26 },
  words: {
    maxHeight: '100%',
    padding: 4,
    color: '#FFFFFF',
    fontWeight: '800',
    textAlign: 'center',
    textAlignVertical: 'center',
    fieldSizing: 'content',
    outlineWidth: 0,
  },
  foot: { width: '100%', maxWidth: 640, gap: 12, paddingHorizontal: 16, paddingVertical: 14 },
  caption: {
    minHeight: 46,
    paddingHorizontal: 18,
    borderRadius: 23,
    backgroundColor: 'rgba(0,0,0,0.55)',
    color: '#FFFFFF',
    fontSize: 16,
  },
  swatches: { flexDirection: 'row', justifyContent: 'center', gap: 10 },
  swatch: { padding: 3, borderWidth: 2, borderColor: 'transparent', borderRadius: 22 },
  chosen: { borderColor: '#FFFFFF' },
  colour: { width: 34, height: 34, borderRadius: 17 },
  tools: { flexDirection: 'row', justifyContent: 'center' },
  tool: { flex: 1, maxWidth: 84, alignItems: 'center', gap: 4, borderRadius: 12 },
  disc: {
    width: 46,
    height: 46,
    borderRadius: 23,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0,0,0,0.5)',
  },
  gold: { backgroundColor: colors.gold },
  toolText: { color: '#FFFFFF', fontSize: 12, lineHeight: 15, fontWeight: '700', textAlign: 'center' },
  song: {
    flexDirection: 'row',
    alignSelf: 'center',
    alignItems: 'center',
    gap: 8,
    maxWidth: '100%',
    paddingLeft: 16,
    borderRadius: 22,
    backgroundColor: 'rgba(0,0,0,0.55)',
  },
  songName: { flexShrink: 1, color: '#FFFFFF', fontSize: 14, fontWeight: '700' },
  remove: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  // Readable on every colour
  message: {
    alignSelf: 'center',
    paddingHorizontal: 14,
    paddingVertical: 7,
    borderRadius: 16,
    overflow: 'hidden',
    backgroundColor: 'rgba(0,0,0,0.7)',
    textAlign: 'center',
  },
  share: { alignSelf: 'stretch' },
  held: { opacity: 0.75 },
}));
