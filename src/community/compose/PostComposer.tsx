import { useRef } from 'react';
import { Text, View } from 'react-native';
import { useAction, useOutcome } from '#/core/async';
import { useLeaving } from '#/core/Confirm';
import { Failure } from '#/core/Failure';
import { Icon, type IconName } from '#/core/Icon';
import { Button, Input, Press, useUi } from '#/core/kit';
import { LENGTHS } from '#/core/lengths';
import { useClosing } from '#/core/navigation';
import { BottomSheet } from '#/core/sheets';
import { themed, useTheme } from '#/core/theme';
import { useEntered } from '#/core/typed';
import { Spoken } from '#/platform/errors';
import { createPost } from '#/social/posts/data';
import { type PickedMedia, pickPostMedia } from '#/social/posts/media';

interface Way {
  kind: PickedMedia['kind'];
  camera: boolean;
  icon: IconName;
  label: string;
}

const WAYS: Way[] = [
  { kind: 'video', camera: false, icon: 'film', label: 'Choose a video' },
  { kind: 'video', camera: true, icon: 'videocam', label: 'Record a video' },
  { kind: 'image', camera: false, icon: 'image', label: 'Choose a picture' },
  { kind: 'image', camera: true, icon: 'camera', label: 'Take a picture' },
];

interface Props {
  userId: string;
  onClose(): void;
  /** Closes nothing: it is also told when the sheet was closed while the post was on its way. */
  onPosted(): void;
  /** For the feed, which shows no pictures. */
  videoOnly?: boolean;
  /** The post whose sound the video gets. */
  soundOf?: string;
}

interface Draft {
  media: PickedMedia | null;
  caption: string;
  inFeed: boolean;
}
const EMPTY: Draft = { media: null, caption: '', inFeed: true };

const titleOf = ({ soundOf, videoOnly }: Props): string =>
  soundOf ? '🎵 Make a video with this sound' : videoOnly ? 'Post to Didaru Zodevod' : 'Add to your profile';

/** Makes a post out of a video or picture. */
export function PostComposer(props: Props) {
  const { userId, onClose, videoOnly = false, soundOf } = props;
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  // The feed takes no picture that was begun for the profile.
  const [draft, setDraft, sending] = useEntered(`post ${soundOf ?? (videoOnly ? 'feed' : 'profile')}`, EMPTY);
  const { media, caption, inFeed } = draft;
  const change = (part: Partial<Draft>) => setDraft((before) => ({ ...before, ...part }));
  const newest = useRef(props);
  newest.current = props;
  const close = useClosing(onClose);

  const outcome = useOutcome();
  const pick = useAction(async ({ kind, camera }: Way) => {
    try {
      const picked = await pickPostMedia(kind, camera && `post ${userId}`);
      if (picked) change({ media: picked });
    } catch (error) {
      throw error instanceof Spoken ? error : new Spoken('That could not be opened.');
    }
  }, outcome);
  const post = useAction(async () => {
    await sending(() => createPost(userId, media!, caption, inFeed, soundOf)).catch((error) => {
      throw error instanceof Spoken
        ? error
        : new Spoken('Could not post it. Check your internet and try again.');
    });
    close();
    newest.current.onPosted();
  }, outcome);
  // What was just recorded is nowhere else on the phone; what is on its way arrives without the sheet.
  const begun = !post.busy && (media !== null || caption.trim() !== '');
  const [leave, question] = useLeaving('Leave without posting?', begun, onClose);

  return (
    <BottomSheet
      title={titleOf(props)}
      held={post.busy && 'back'}
      onClose={leave}
      foot={
        <>
          <Failure text={outcome.error} />
          <Button
            look="gold"
            icon="cloud-upload"
            title={post.busy ? 'Posting… this can take a minute' : 'Post'}
            busy={post.busy}
            disabled={!media}
            onPress={() => void post.go()}
          />
          <Text style={[ui.mute, styles.foot]}>
            Videos up to 3 minutes and 50 MB. Keep it kind and honouring to God.
          </Text>
        </>
      }
    >
      {media ? (
        <View style={styles.ready}>
          <Icon name={media.kind === 'video' ? 'film' : 'image'} size={24} color={colors.gold} />
          <Text style={[ui.strong, styles.grow]}>
            {media.kind === 'video' ? `Video · ${media.seconds}s` : 'Picture'} ready
          </Text>
          <Press onPress={() => change({ media: null })} style={styles.change}>
            <Text style={ui.link}>Change</Text>
          </Press>
        </View>
      ) : (
        <View style={styles.ways}>
          {WAYS.filter(({ kind }) => kind === 'video' || !videoOnly).map((way) => (
            <Press key={way.label} onPress={() => pick.go(way)} style={styles.way} held={ui.disabled}>
              <Icon name={way.icon} size={28} color={colors.gold} />
              <Text style={styles.wayText}>{way.label}</Text>
            </Press>
          ))}
        </View>
      )}
      <Input
        aria-label="Caption"
        placeholder="Write a caption… (optional)"
        multiline
        maxLength={LENGTHS.posts.caption}
        value={caption}
        onChangeText={(text) => change({ caption: text })}
        style={styles.caption}
      />
      {!videoOnly && media?.kind === 'video' && (
        <Press
          role="switch"
          aria-checked={inFeed}
          aria-label="Also show it in Didaru Zodevod"
          onPress={() => change({ inFeed: !inFeed })}
          style={styles.toggle}
        >
          <Icon name={inFeed ? 'checkbox' : 'square-outline'} size={24} color={colors.gold} />
          <Text style={[ui.body, styles.grow]}>Also show it in Didaru Zodevod</Text>
        </Press>
      )}
      {question}
    </BottomSheet>
  );
}

const useStyles = themed(({ colors }) => ({
  ready: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 60,
    paddingHorizontal: 16,
    borderRadius: 16,
    backgroundColor: colors.raised,
  },
  grow: { flex: 1 },
  change: { minHeight: 44, justifyContent: 'center' },
  ways: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 },
  way: {
    flexGrow: 1,
    flexBasis: '44%',
    minHeight: 92,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    padding: 10,
    borderRadius: 18,
    borderWidth: 1,
    borderColor: colors.line,
    backgroundColor: colors.raised,
  },
  wayText: { color: colors.ink, fontSize: 14, lineHeight: 19, fontWeight: '700', textAlign: 'center' },
  caption: { minHeight: 84, maxHeight: 160, lineHeight: 21, textAlignVertical: 'top' },
  toggle: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 44 },
  foot: { textAlign: 'center' },
}));
