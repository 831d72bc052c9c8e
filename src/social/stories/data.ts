import { quietly } from '#/core/async';
import { backend, done, everyRow, rows } from '#/core/backend';
import { clip } from '#/core/format';
import { LENGTHS } from '#/core/lengths';
import { addOnce, addRow } from '#/core/once';
import { cardsOf, type MemberCard } from '#/core/people';
import { pushFor } from '#/notices/push';
import type { PickedMedia } from '#/social/posts/media';
import { sendFiles } from '#/social/posts/send';
import type { SongPart } from '#/social/songs/song';
import type { Story } from '#/social/stories/looks';
import { yesterday } from '#/social/storyPeople';

const told = (uid: string) => backend().from('stories').select().eq('user_id', uid);

/** A member's stories of the last 24 hours, the first first. */
export async function storiesOf(uid: string): Promise<Story[]> {
  return rows(await told(uid).gte('created_at', yesterday()).order('created_at'));
}

/** The last stories of any age; only the member's own are readable for longer than a day. */
export const storyArchive = async (uid: string): Promise<Story[]> =>
  rows(await told(uid).order('created_at', { ascending: false }).limit(90));

/** What each of these members told last, today. */
export async function newestStories(uids: string[]): Promise<Story[]> {
  if (!uids.length) return [];
  const all = backend().from('stories').select().in('user_id', uids).gte('created_at', yesterday());
  const seen = new Set<string>();
  return rows(await all.order('created_at', { ascending: false })).filter(
    ({ user_id }) => !seen.has(user_id) && seen.add(user_id),
  );
}

/** Shares a story for 24 hours: words on a background, or a picture or video, each perhaps with a song. */
export async function addStory(
  uid: string,
  media: PickedMedia | null,
  caption: string,
  bg: string | null,
  music: SongPart | null,
): Promise<void> {
  const files = sendFiles(uid);
  const media_path = media && (await files.send(media, 'story-'));
  const row = {
    kind: media?.kind ?? 'text',
    media_path,
    caption: clip(caption.trim(), LENGTHS.stories.caption) || null,
    bg,
    seconds: media?.seconds ?? null,
    ...(music && {
      music_path: await files.send(music, 'music-'),
      music_name: clip(music.name, LENGTHS.stories.music_name),
      music_start: music.start,
      music_seconds: music.seconds,
    }),
  };
  const { id } = await addRow('stories', row, media_path ?? row);
  files.stored();
  pushFor({ story: id });
}

export const markSeen = (story_id: string): void =>
  quietly(() => backend().from('story_views').insert({ story_id }));

/** Who has seen a story, the last first. */
export async function storyViewers(story_id: string): Promise<MemberCard[]> {
  const views = () => backend().from('story_views').select('user_id').eq('story_id', story_id);
  const seen = await everyRow((from, to) =>
    views().order('seen_at', { ascending: false }).order('user_id').range(from, to),
  );
  const ids = seen.map(({ user_id }) => user_id);
  const cards = await cardsOf(ids);
  return ids.map((id) => cards.get(id)).filter((card) => card !== undefined);
}

export async function removeStory(id: string): Promise<void> {
  done(await backend().from('stories').delete().eq('id', id));
}

/** An answer is a private message to the story's author. */
export async function replyToStory(recipient: string, body: string, story_id: string | null): Promise<void> {
  const row = { recipient, kind: 'text', body: clip(body.trim(), LENGTHS.direct_messages.body), story_id };
  pushFor({ dm_id: await addOnce('direct_messages', row) });
}
