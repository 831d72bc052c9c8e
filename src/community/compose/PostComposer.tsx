import { useRef, useState } from 'react';
import { ActivityIndicator, Text, View } from 'react-native';
import { useAction, useGone, useOutcome } from '#/core/async';
import { useLeaving } from '#/core/Confirm';
import { Failure } from '#/core/Failure';
import { Icon, type IconName } from '#/core/Icon';
import { Input, Press, useUi } from '#/core/kit';
import { LEVELS } from '#/core/Layer';
import { useBackLayer, useClosing } from '#/core/navigation';
import { BottomSheet } from '#/core/sheets';
import { themed, useTheme } from '#/core/theme';
import { banner } from '#/notices/banner';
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
  /** Tells of a failure over a screen that the app's own notices don't reach. */
  say?(text: string): void;
}

const titleOf = ({ soundOf, videoOnly }: Props): string =>
  soundOf ? '🎵 Make a video with this sound' : videoOnly ? 'Post to Didaru Zodevod' : 'Add to your profile';

/** Makes a post out of a video or picture. */
export function PostComposer(props: Props) {
  const { userId, onClose, videoOnly = false, soundOf } = props;
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const [media, setMedia] = useState<PickedMedia | null>(null);
  const [caption, setCaption] = useState('');
  const [inFeed, setInFeed] = useState(true);
  const newest = useRef(props);
  newest.current = props;
  const gone = useGone();
  const close = useClosing(onClose);

  const outcome = useOutcome();
  const pick = useAction(async ({ kind, camera }: Way) => {
    try {
      setMedia((await pickPostMedia(kind, camera && `post ${userId}`)) ?? media);
    } catch (error) {
      throw error instanceof Spoken ? error : new Spoken('That could not be opened.');
    }
  }, outcome);
  const post = useAction(async () => {
    try {
      await createPost(userId, media!, caption, inFeed, soundOf);
    } catch (error) {
      const told =
        error instanceof Spoken ? error : new Spoken('Could not post it. Check your internet and try again.');
      if (gone.current) {
        newest.current.say?.(told.message);
        banner.set({
          key: media!.uri,
          kind: 'unposted',
          title: 'Your post was not sent',
          body: told.message,
        });
      }
      throw told;
    }
    close();
    newest.current.onPosted();
  }, outcome);
  // A long upload goes on without the sheet: the back button closes it all the same.
  useBackLayer(post.busy, onClose, LEVELS.sheet);
  const off = !media || post.busy;
  // What was just recorded is nowhere else on the phone.
  const begun = media !== null || caption.trim() !== '';
  const [leave, question] = useLeaving('Leave without posting?', begun, onClose);

  return (
    <BottomSheet
      title={titleOf(props)}
      onClose={leave}
      foot={
        <>
          <Failure text={outcome.error} />
          <Press
            disabled={off}
            onPress={post.go}
            style={[styles.post, off && ui.disabled]}
            held={ui.disabled}
          >
            {post.busy ? (
              <ActivityIndicator size="small" color={colors.onGold} />
            ) : (
              <Icon name="cloud-upload" size={20} color={colors.onGold} />
            )}
            <Text style={styles.postText}>{post.busy ? 'Posting… this can take a minute' : 'Post'}</Text>
          </Press>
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
          <Press disabled={post.busy} onPress={() => setMedia(null)} style={styles.change}>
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
        maxLength={500}
        value={caption}
        onChangeText={setCaption}
        style={styles.caption}
      />
      {!videoOnly && media?.kind === 'video' && (
        <Press
          role="switch"
          aria-checked={inFeed}
          aria-label="Also show it in Didaru Zodevod"
          onPress={() => setInFeed(!inFeed)}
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
  post: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 10,
    minHeight: 52,
    borderRadius: 26,
    backgroundColor: colors.gold,
  },
  postText: { color: colors.onGold, fontSize: 16, lineHeight: 21, fontWeight: '800' },
  foot: { textAlign: 'center' },
}));
