import { LinearGradient } from 'expo-linear-gradient';
import { useState } from 'react';
import { StyleSheet, Text, TextInput, View } from 'react-native';
import { useAction, useOutcome } from '#/core/async';
import { useLeaving } from '#/core/Confirm';
import { plainError } from '#/core/errors';
import { Failure } from '#/core/Failure';
import { Form } from '#/core/Held';
import { Icon, type IconName } from '#/core/Icon';
import { Button, IconButton, Press } from '#/core/kit';
import { useInsets, useKeyboardHeight } from '#/core/layout';
import { LENGTHS } from '#/core/lengths';
import { useClosing } from '#/core/navigation';
import { refreshRows } from '#/core/rows';
import { SlidePage } from '#/core/sheets';
import { atNight, themed, useTheme } from '#/core/theme';
import { useEntered } from '#/core/typed';
import { useForeground } from '#/platform/appState';
import { Spoken } from '#/platform/errors';
import { GrowingField } from '#/platform/GrowingField';
import { VideoView } from '#/platform/video';
import { type PickedMedia, pickPostMedia } from '#/social/posts/media';
import { MusicTrim } from '#/social/songs/MusicTrim';
import { type PickedSong, pickSong, type SongPart } from '#/social/songs/song';
import { useSegment } from '#/social/songs/useSegment';
import { Backdrop } from '#/social/stories/Backdrop';
import { addStory } from '#/social/stories/data';
import { BGS, wordsSize } from '#/social/stories/looks';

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

interface Draft {
  media: PickedMedia | null;
  text: string;
  bg: number;
  part: SongPart | null;
}
const EMPTY: Draft = { media: null, text: '', bg: 0, part: null };

/** What is being made, and the steps that change it. */
function useDraft({ userId, onClose, onDone }: StoryComposerProps) {
  const [made, setMade, sending] = useEntered('story', EMPTY);
  const { media, text, bg, part } = made;
  const change = (next: Partial<Draft>) => setMade((before) => ({ ...before, ...next }));
  /** Open in the trimmer. */
  const [song, setSong] = useState<PickedSong | null>(null);
  const close = useClosing(onClose);
  const outcome = useOutcome();
  useSegment(part?.uri, part?.start, part?.seconds, part !== null && song === null);

  const pick = useAction(async (kind: PickedMedia['kind'], camera: boolean) => {
    const picked = await pickPostMedia(kind, camera && `story ${userId}`);
    if (picked) change({ media: picked });
  }, outcome);
  const chooseSong = useAction(async () => setSong(part ?? (await pickSong())), outcome);
  const share = useAction(async () => {
    if (!media && !part && !text.trim()) throw new Spoken('Write something or add a song first.');
    await sending(() => addStory(userId, media, text, media ? null : String(bg), part)).catch((error) => {
      throw new Spoken(plainError(error, 'Could not share it. Check your internet and try again.'));
    });
    refreshRows(['stories']);
    close();
    onDone();
  }, outcome);
  return {
    ...made,
    change,
    song,
    setSong,
    error: outcome.error,
    sharing: share.busy,
    pick,
    chooseSong,
    share,
  };
}

function Page({ draft, leave }: { draft: ReturnType<typeof useDraft>; leave(): void }) {
  const styles = useStyles();
  const { colors } = useTheme();
  const insets = useInsets();
  const keyboard = useKeyboardHeight();
  const front = useForeground();
  const { media, text, part, song, sharing, change } = draft;

  return (
    <View style={[styles.page, { paddingTop: insets.top, paddingBottom: Math.max(keyboard, insets.bottom) }]}>
      {media?.kind === 'image' && <Backdrop uri={media.uri} />}
      {media?.kind === 'video' && (
        <VideoView
          source={media.uri}
          playing={front && !song}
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
          <GrowingField
            value={text}
            onChangeText={(words) => change({ text: words })}
            editable={!sharing}
            autoFocus
            maxLength={LENGTHS.stories.caption}
            maxFontSizeMultiplier={1}
            aria-label="Words of your story"
            placeholder="Share a word, a verse, a testimony…"
            placeholderTextColor="rgba(255,255,255,0.7)"
            style={[styles.words, wordsSize(text)]}
          />
        )}
      </View>

      <Form>
        <View style={styles.foot}>
          {media ? (
            <TextInput
              value={text}
              onChangeText={(words) => change({ text: words })}
              editable={!sharing}
              maxLength={LENGTHS.stories.caption}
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
                  onPress={() => change({ bg: i })}
                  style={[styles.swatch, i === draft.bg && styles.chosen]}
                >
                  <LinearGradient colors={colours} start={[0, 0]} end={[1, 1]} style={styles.colour} />
                </Press>
              ))}
            </View>
          )}

          <View style={styles.tools}>
            <Tool icon="image" label="Photo" onPress={() => draft.pick.go('image', false)} />
            <Tool icon="camera" label="Camera" onPress={() => draft.pick.go('image', true)} />
            <Tool icon="film" label="Video" onPress={() => draft.pick.go('video', false)} />
            <Tool icon="videocam" label="Record" onPress={() => draft.pick.go('video', true)} />
            {media && <Tool icon="text" label="Words" onPress={() => change({ media: null })} />}
            <Tool
              icon="musical-notes"
              label={part ? 'Change part' : 'Music'}
              gold={part !== null}
              onPress={() => draft.chooseSong.go()}
            />
          </View>

          {part && (
            <View style={styles.song}>
              <Icon name="musical-notes" size={16} color={colors.gold} />
              <Text numberOfLines={1} style={styles.songName}>{`${part.name} · ${part.seconds}s`}</Text>
              <Press
                aria-label="Remove the song"
                onPress={() => change({ part: null })}
                style={styles.remove}
                held={styles.held}
              >
                <Icon name="close" size={18} color="#FFFFFF" />
              </Press>
            </View>
          )}
          <Failure text={draft.error} style={styles.message} />
          <Button
            look="gold"
            icon="add-circle"
            title={sharing ? 'Sharing…' : 'Share to my story · 24h'}
            busy={sharing}
            onPress={() => void draft.share.go()}
            style={styles.share}
          />
        </View>
      </Form>

      {song && (
        <MusicTrim
          song={song}
          initial={part}
          onClose={() => draft.setSong(null)}
          onDone={(chosen) => {
            change({ part: chosen });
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
