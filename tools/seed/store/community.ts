import { randomUUID } from 'node:crypto';
import type { Calendar } from '../calendar.ts';
import { feedMessages, posts, stories } from '../feed.ts';
import { idOf, PEOPLE, type Who } from '../people.ts';
import { type Files, PICTURE } from './files.ts';
import { add, type Plan } from './rows.ts';

const MINUTE = 60_000;
const CLIP_SECONDS: Record<string, number> = {
  football: 6,
  campus: 6,
  'good-that-you-are-here': 8,
  'new-every-morning': 8,
  'she-prayed-for-me': 11,
  'the-mangoes-are-ripe': 9,
  'come-on-sunday': 10,
  'let-it-be-you': 9,
  'i-will-wait': 8,
  'come-when-you-are-tired': 8,
  patience: 10,
  'two-heavy-bags': 10,
  'everyone-in-the-house': 8,
  'a-slow-bus': 8,
};

export function storeCommunity(plan: Plan, { now, at }: Calendar, files: Files) {
  /** Some time between a moment and now. */
  const since = (start: Date, step: number) =>
    new Date(Math.min(now.getTime() - MINUTE, start.getTime() + step * 7 * MINUTE));

  const all = posts.map((post) => ({ ...post, id: randomUUID(), time: at(post.at) }));
  add(
    plan,
    'public.posts',
    all.map(({ id, by, time, clip, picture, caption, views }) => ({
      id,
      user_id: idOf(by),
      kind: clip ? 'video' : 'image',
      media_path: files.keep('posts', idOf(by), clip ? `clips/${clip}.mp4` : `pictures/${picture}.jpg`),
      thumb_path: clip && files.keep('posts', idOf(by), `clips/${clip}.jpg`),
      w: clip ? 540 : PICTURE.width,
      h: clip ? 960 : PICTURE.height,
      seconds: clip && (CLIP_SECONDS[clip] ?? 7),
      caption,
      community: Boolean(clip),
      want_community: Boolean(clip),
      sound_pending: false,
      views,
      created_at: time,
    })),
  );
  add(
    plan,
    'public.post_likes',
    all.flatMap(({ id, time, likes }) =>
      Object.entries(likes)
        .flatMap(([kind, people]) => people.map((who) => ({ post_id: id, user_id: idOf(who), kind })))
        .map((like, i) => ({ ...like, created_at: since(time, i + 1) })),
    ),
  );
  add(
    plan,
    'public.post_saves',
    all.flatMap(({ id, time, saved = [] }) =>
      saved.map((who, i) => ({ post_id: id, user_id: idOf(who), created_at: since(time, i + 2) })),
    ),
  );

  const comments = all.flatMap(({ id, time, comments = [] }) => {
    const ids = comments.map(() => randomUUID());
    return comments.map(([who, body, more = {}], i) => ({
      hearts: more.hearts ?? [],
      row: {
        id: ids[i],
        post_id: id,
        user_id: idOf(who),
        kind: 'text',
        body,
        reply_to: more.answers ? ids[i - more.answers] : null,
        created_at: since(time, i + 1.5),
      },
    }));
  });
  add(
    plan,
    'public.post_comments',
    comments.map(({ row }) => row),
  );
  add(
    plan,
    'public.post_comment_likes',
    comments.flatMap(({ row, hearts }) => hearts.map((who) => ({ comment_id: row.id, user_id: idOf(who) }))),
  );

  const told = stories.map((story) => ({ ...story, id: randomUUID(), time: at(story.at) }));
  add(
    plan,
    'public.stories',
    told.map(({ id, by, time, words, colour, picture, clip, tuneFrom }) => ({
      id,
      user_id: idOf(by),
      kind: clip ? 'video' : picture ? 'image' : 'text',
      media_path:
        (clip || picture) &&
        files.keep('posts', `${idOf(by)}/stories`, clip ? `clips/${clip}.mp4` : `pictures/${picture}.jpg`),
      caption: words,
      bg: colour?.toString(),
      seconds: clip && (CLIP_SECONDS[clip] ?? 7),
      ...(tuneFrom !== undefined && {
        music_path: files.keep('posts', `${idOf(by)}/stories`, 'sounds/tune.ogg'),
        music_name: 'Amazing Grace',
        music_start: tuneFrom,
        music_seconds: 15,
      }),
      created_at: time,
    })),
  );
  add(
    plan,
    'public.story_views',
    told.flatMap(({ id, time, seen }) =>
      seen.map((who, i) => ({ story_id: id, user_id: idOf(who), seen_at: since(time, i + 1) })),
    ),
  );

  const shared = (index: number) => {
    const { id, by, caption } = all[index]!;
    return {
      kind: 'post',
      post_id: id,
      body: `🎬 ${PEOPLE[by as Who].name}'s video: "${caption.slice(0, 120)}"`,
    };
  };
  add(
    plan,
    'public.community_messages',
    feedMessages.flatMap(({ at: start, lines, unread = 0 }) =>
      lines.map(([from, to, text], i) => {
        const created_at = since(at(start), i / 7);
        return {
          ...(typeof text === 'number' ? shared(text) : { kind: 'text', body: text }),
          id: randomUUID(),
          sender: idOf(from),
          recipient: idOf(to),
          created_at,
          read_at: i < lines.length - unread ? created_at : null,
        };
      }),
    ),
  );
}
