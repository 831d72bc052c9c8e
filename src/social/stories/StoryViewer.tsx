import { LinearGradient } from 'expo-linear-gradient';
import { useEffect, useState } from 'react';
import { ActivityIndicator, Pressable, StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { useFailing } from '#/core/async';
import { Confirm } from '#/core/Confirm';
import { firstName } from '#/core/format';
import { Heard } from '#/core/Heard';
import { Icon, type IconName } from '#/core/Icon';
import { Button, Press } from '#/core/kit';
import { useInsets, useKeyboardHeight, useWide } from '#/core/layout';
import { useIsActive } from '#/core/navigation';
import { refreshRows } from '#/core/rows';
import { FadeLayer } from '#/core/sheets';
import { atNight, GOLD } from '#/core/theme';
import { useToast } from '#/core/toast';
import { useForeground } from '#/platform/appState';
import type { PlayState } from '#/platform/audio.types';
import { Spoken } from '#/platform/errors';
import { useFocusInside } from '#/platform/focus';
import { useHushed } from '#/platform/hush';
import { postUrl } from '#/social/posts/mediaUrls';
import { useSegment } from '#/social/songs/useSegment';
import { markSeen, removeStory, replyToStory } from '#/social/stories/data';
import { Head } from '#/social/stories/Head';
import { durationOf } from '#/social/stories/play';
import { Reply } from '#/social/stories/Reply';
import { SeenBy } from '#/social/stories/SeenBy';
import { Stage } from '#/social/stories/Stage';
import { usePlay } from '#/social/stories/usePlay';
import { useProgress } from '#/social/stories/useProgress';
import { RAIL_PAGE, type RailPerson, storyRail } from '#/social/storyPeople';

/** The signs at the head stay readable over a bright picture. */
const SHADE = ['rgba(0,0,0,0.65)', 'rgba(0,0,0,0.55)', 'rgba(0,0,0,0)'] as const;

export interface StoryViewerProps {
  people: Pick<RailPerson, 'user_id' | 'name' | 'avatar_path'>[];
  /** The one to begin with. */
  start?: number;
  /** These are the first of all who have a story: the others follow. */
  goesOn?: boolean;
  /** The member's id. */
  me: string;
  /** Church leaders may delete any story. */
  leader?: boolean;
  onClose(): void;
  /** Opens a member's page; the viewer is to be closed then. */
  onProfile?(id: string): void;
}

interface TurnProps {
  icon: IconName;
  label: string;
  right?: boolean;
  onPress(): void;
}

/** Tapping beside the picture needs no sign on a phone; screen readers and keyboards need the button. */
function Turn({ icon, label, right, onPress }: TurnProps) {
  const { rail } = useWide();
  return (
    <Press
      quick
      aria-label={label}
      onPress={onPress}
      style={[styles.turn, right ? { right: 8 } : { left: 8 }, !rail && styles.unseen]}
      held={styles.held}
    >
      <Icon name={icon} size={24} color="#FFFFFF" />
    </Press>
  );
}

/** Plays the stories of several people, one after the other. */
function Viewer({ people: given, start = 0, goesOn, me, leader, onClose, onProfile }: StoryViewerProps) {
  // Seen stories change the order of the list that it comes from.
  const [people, setPeople] = useState(given);
  const { play, go, error, load } = usePlay(people, start, onClose);
  useEffect(() => {
    if (!goesOn || play.person + 3 < people.length) return;
    const known = new Set([me, ...people.map(({ user_id }) => user_id)]);
    storyRail(people.length + RAIL_PAGE).then(
      (all) => setPeople([...people, ...all.filter(({ user_id }) => !known.has(user_id))]),
      () => {},
    );
  }, [play.person]);
  const { width } = useWindowDimensions();
  const insets = useInsets();
  const keyboard = useKeyboardHeight();
  const inside = useFocusInside<View>('Story');
  const front = useForeground();
  const active = useIsActive();
  const hushed = useHushed();
  const [notice, say] = useToast(2000);
  const fail = useFailing(say);
  const [held, setHeld] = useState(false);
  const [typing, setTyping] = useState(false);
  const [open, setOpen] = useState<'seen' | 'delete' | null>(null);
  /** The story that is being deleted waits for that. */
  const [leaving, setLeaving] = useState('');
  /** The last story whose picture has come, and the last that can't be played. */
  const [come, setCome] = useState('');
  const [broken, setBroken] = useState('');

  const person = people[play.person]!;
  const story = play.stories?.[play.at];
  const id = story?.id ?? '';
  const own = person.user_id === me;
  const fetching = story?.kind === 'image' && come !== id;
  const paused = held || typing || open !== null || leaving === id;
  const running = !!story && front && active && !hushed && !paused && !fetching;
  const duration = story ? (broken === id ? 5500 : durationOf(story)) : null;
  const progress = useProgress(id, duration, running, () => go({ type: 'next', id }));
  useSegment(postUrl(story?.music_path), story?.music_start, story?.music_seconds, running);

  useEffect(() => {
    if (id && !own) markSeen(id);
  }, [id]);
  useEffect(() => () => refreshRows(['stories']), []);

  const follow = ({ position, duration: length, ended, failed }: PlayState) => {
    if (failed) return setBroken(id);
    if (length) progress.setValue(Math.min(1, position / length));
    if (ended) go({ type: 'next', id });
  };
  const reply = async (text: string) => {
    try {
      await replyToStory(person.user_id, text, id);
      say(`Sent to ${firstName(person.name)} · in your private chat`);
      return true;
    } catch {
      fail(new Spoken('Not sent. Check your connection and try again.'));
      return false;
    }
  };
  const remove = async () => {
    setLeaving(id);
    try {
      await removeStory(id);
      go({ type: 'removed', id });
    } catch (failure) {
      fail(failure);
      setLeaving('');
    }
  };

  return (
    <FadeLayer onClose={onClose} ms={200} style={styles.behind}>
      <View ref={inside} role="dialog" aria-modal aria-label={`${person.name}'s story`} style={styles.page}>
        <Pressable
          accessible={false}
          tabIndex={-1}
          delayLongPress={220}
          onPress={({ nativeEvent }) => go({ type: nativeEvent.pageX < width / 3 ? 'back' : 'next' })}
          onLongPress={() => setHeld(true)}
          onPressOut={() => setHeld(false)}
          style={styles.stage}
        >
          {story && (
            <Stage
              key={id}
              story={story}
              paused={!running}
              onReady={() => setCome(id)}
              onVideo={follow}
              onLeave={onClose}
            />
          )}
        </Pressable>

        <LinearGradient colors={SHADE} style={[styles.top, { paddingTop: insets.top }]}>
          <Head
            person={person}
            stories={play.stories}
            at={play.at}
            progress={progress}
            onPerson={onProfile && (() => onProfile(person.user_id))}
            onDelete={story && (own || leader) ? () => setOpen('delete') : undefined}
            onClose={onClose}
          />
        </LinearGradient>

        {fetching && (
          <View style={[styles.wait, styles.through]}>
            <ActivityIndicator size="large" color={GOLD} accessibilityLabel="Loading" />
          </View>
        )}
        {!story && (
          <View style={styles.wait}>
            {error ? (
              <>
                <Text style={styles.error}>{error}</Text>
                <Button title="Try again" onPress={load} style={styles.again} />
              </>
            ) : (
              <ActivityIndicator size="large" color={GOLD} accessibilityLabel="Loading" />
            )}
          </View>
        )}
        {broken === id && story && <Text style={styles.error}>This video can’t be played.</Text>}

        {story && (
          <>
            <Turn icon="chevron-back" label="Previous story" onPress={() => go({ type: 'back' })} />
            <Turn icon="chevron-forward" label="Next story" right onPress={() => go({ type: 'next' })} />
            <View style={[styles.foot, { paddingBottom: Math.max(keyboard, insets.bottom) + 12 }]}>
              {notice ? (
                <Heard role="status" style={styles.notice}>
                  {notice}
                </Heard>
              ) : null}
              {own ? (
                <Press onPress={() => setOpen('seen')} style={styles.seen} held={styles.held}>
                  <Icon name="eye-outline" size={20} color="#FFFFFF" />
                  <Text style={styles.word}>Seen by…</Text>
                </Press>
              ) : (
                <Reply
                  key={person.user_id}
                  to={person.user_id}
                  name={person.name}
                  onSend={reply}
                  onTyping={setTyping}
                />
              )}
            </View>
          </>
        )}
      </View>
      {open === 'seen' && <SeenBy story={id} onClose={() => setOpen(null)} />}
      <Confirm
        ask={
          open === 'delete'
            ? {
                title: 'Delete this story?',
                text: 'It will be gone for everyone. This cannot be undone.',
                yes: 'Delete',
                no: 'Keep it',
                danger: true,
                fn: remove,
              }
            : null
        }
        onClose={() => setOpen(null)}
      />
    </FadeLayer>
  );
}

export const StoryViewer = atNight(Viewer);

const styles = StyleSheet.create({
  behind: { backgroundColor: '#000000' },
  page: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
  stage: { ...StyleSheet.absoluteFill, userSelect: 'none' },
  // The shade ends below the song's name.
  top: { position: 'absolute', top: 0, left: 0, right: 0, alignItems: 'center', paddingBottom: 28 },
  wait: { alignItems: 'center', gap: 16, padding: 24 },
  through: { pointerEvents: 'none' },
  error: {
    maxWidth: 320,
    color: '#FFFFFF',
    fontSize: 16,
    lineHeight: 22,
    fontWeight: '600',
    textAlign: 'center',
  },
  again: { alignSelf: 'center' },
  turn: {
    position: 'absolute',
    top: '48%',
    width: 44,
    height: 44,
    borderRadius: 22,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0,0,0,0.4)',
  },
  unseen: { opacity: 0 },
  foot: { position: 'absolute', bottom: 0, width: '100%', maxWidth: 640, gap: 10, paddingHorizontal: 12 },
  notice: {
    alignSelf: 'center',
    paddingHorizontal: 16,
    paddingVertical: 8,
    borderRadius: 18,
    overflow: 'hidden',
    backgroundColor: 'rgba(0,0,0,0.7)',
    color: '#FFD98A',
    fontSize: 14,
    lineHeight: 19,
    fontWeight: '700',
    textAlign: 'center',
  },
  seen: {
    flexDirection: 'row',
    alignSelf: 'center',
    alignItems: 'center',
    gap: 8,
    minHeight: 46,
    paddingHorizontal: 20,
    borderRadius: 23,
    backgroundColor: 'rgba(0,0,0,0.6)',
  },
  word: { color: '#FFFFFF', fontSize: 15, fontWeight: '700' },
  held: { opacity: 0.6 },
});
