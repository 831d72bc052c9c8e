import { quietly } from '#/core/async';
import { backend, done, doneOnce, rowOrNull, rows } from '#/core/backend';
import type { Database, Tables } from '#/core/database';
import { clip } from '#/core/format';
import { LENGTHS } from '#/core/lengths';
import { addRow } from '#/core/once';
import { cardsOf, type MemberCard, type Person, person } from '#/core/people';
import { pushFor, telling } from '#/notices/push';
import { Spoken } from '#/platform/errors';
import type { PickedMedia } from '#/social/posts/media';
import type { ReactionKey } from '#/social/posts/reactions';
import { sendFiles } from '#/social/posts/send';

type Row = Database['public']['CompositeTypes']['feed_post'];

/** A post as every screen shows it: with its author, its counts and what the member did with it. */
export interface FeedPost extends Omit<Row, 'kind' | 'reactions'> {
  kind: PickedMedia['kind'];
  /** Counts by reaction. */
  reactions: Record<string, number>;
}

export interface FeedPage {
  /** "foryou": the feed; "following": the same by followed people; "user": all posts of one member. */
  mode?: 'foryou' | 'following' | 'user';
  user?: string;
  /** `created_at` of the last post held. */
  before?: string;
  limit?: number;
}

export const feed2 = async ({
  mode = 'foryou',
  user,
  before,
  limit = 8,
}: FeedPage = {}): Promise<FeedPost[]> =>
  rows(
    await backend().rpc('post_feed2', { mode, of_user: user ?? null, before: before ?? null, lim: limit }),
  ) as FeedPost[];

/** Those of these posts that are there and that the member may see, in the same order. */
export const postsById = async (ids: string[]): Promise<FeedPost[]> =>
  ids.length ? (rows(await backend().rpc('posts_by_ids', { ids })) as FeedPost[]) : [];

export const postById = async (id: string): Promise<FeedPost | null> => (await postsById([id]))[0] ?? null;

export interface Extras {
  id: string;
  saves: number;
  saved: boolean;
}

export async function extras(ids: string[]): Promise<Record<string, Extras>> {
  if (!ids.length) return {};
  const all = rows(await backend().rpc('post_extras', { ids }));
  return Object.fromEntries(all.map((one) => [one.id, one]));
}

/** Counts one view. */
export const viewed = (p: string): void => quietly(() => backend().rpc('post_viewed', { p }));

const MOST = 60;

/** What the member saved or liked, the last first. */
async function mine(table: 'post_saves' | 'post_likes'): Promise<FeedPost[]> {
  const list = backend().from(table).select('post_id').order('created_at', { ascending: false });
  return postsById(rows(await list.limit(MOST)).map(({ post_id }) => post_id));
}
export const savedPosts = (): Promise<FeedPost[]> => mine('post_saves');
export const likedPosts = (): Promise<FeedPost[]> => mine('post_likes');

export interface SoundInfo {
  origin: Pick<
    Tables['posts']['Row'],
    'id' | 'user_id' | 'media_path' | 'thumb_path' | 'seconds' | 'created_at'
  >;
  who: Person & Pick<MemberCard, 'username'>;
  /** The first posts with this sound. */
  posts: FeedPost[];
  count: number;
}

/** The sound of a post and who uses it; null when the post is gone. */
export async function soundInfo(id: string): Promise<SoundInfo | null> {
  const post = backend().from('posts').select('id, user_id, media_path, thumb_path, seconds, created_at');
  const origin = rowOrNull(await post.eq('id', id).maybeSingle());
  if (!origin) return null;
  const [cards, users] = await Promise.all([
    cardsOf([origin.user_id]),
    backend()
      .from('posts')
      .select('id', { count: 'exact' })
      .or(`id.eq.${origin.id},sound_of.eq.${origin.id}`)
      .eq('sound_pending', false)
      .order('created_at')
      .limit(MOST),
  ]);
  const ids = rows(users).map((one) => one.id);
  const card = cards.get(origin.user_id);
  return {
    origin,
    who: { ...person({ id: origin.user_id, name: 'Someone', ...card }), username: card?.username },
    posts: await postsById(ids),
    count: users.count ?? ids.length,
  };
}

/** Whether a video can take the sound of another now: somebody has to lay it on. */
export const soundsReady = async (): Promise<boolean> => rows(await backend().rpc('sounds_ready'));

/** Uploads and stores a post. With the sound of another one it shows once the media worker has laid it on. */
export async function createPost(
  uid: string,
  media: PickedMedia,
  caption: string,
  wantCommunity: boolean,
  soundOf?: string | null,
): Promise<Tables['posts']['Row']> {
  const video = media.kind === 'video';
  const pending = video && !!soundOf;
  if (pending && !(await soundsReady())) {
    throw new Spoken('Sounds can’t be added right now. Please try again later.');
  }
  const files = sendFiles(uid);
  const media_path = await files.send(media);
  const want_community = video && wantCommunity;
  const row = {
    kind: media.kind,
    media_path,
    w: media.w,
    h: media.h,
    seconds: media.seconds || null,
    caption: clip(caption.trim(), LENGTHS.posts.caption) || null,
    community: want_community && !pending,
    want_community,
    sound_of: pending ? soundOf : null,
    sound_pending: pending,
  };
  // A video that waits for its sound is changed meanwhile: it can't be told whether its words were.
  const stored = await addRow('posts', row, pending ? row : media_path);
  files.stored();
  // The media worker announces what still waits for its sound.
  if (!pending) pushFor({ new_post: stored.id });
  return stored;
}

export async function removePost(id: string): Promise<void> {
  done(await backend().from('posts').delete().eq('id', id));
}

/** Sets the member's reaction in place of an earlier one, or takes it back. */
export async function react(post_id: string, kind: ReactionKey | null): Promise<void> {
  const likes = backend().from('post_likes');
  // Needs no filter by member: the rights let members delete only their own rows, here and below.
  if (!kind) return done(await likes.delete().eq('post_id', post_id));
  const once = { onConflict: 'post_id,user_id' };
  await telling({ react: post_id }, async () => done(await likes.upsert({ post_id, kind }, once)));
}

/** The plain like, which tells nobody. */
export async function setLike(post_id: string, on: boolean): Promise<void> {
  const likes = backend().from('post_likes');
  doneOnce(await (on ? likes.insert({ post_id }) : likes.delete().eq('post_id', post_id)));
}

export async function setSave(post_id: string, on: boolean): Promise<void> {
  const saves = backend().from('post_saves');
  doneOnce(await (on ? saves.insert({ post_id }) : saves.delete().eq('post_id', post_id)));
}
