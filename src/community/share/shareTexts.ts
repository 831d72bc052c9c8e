import { clip } from '#/core/format';
import { linkFor } from '#/core/routes';
import type { FeedPost } from '#/social/posts/data';
import { postUrl } from '#/social/posts/mediaUrls';

type Post = Pick<FeedPost, 'id' | 'name' | 'caption' | 'media_path'>;

/** The words under which a post goes to other apps. */
export function shareWords({ id, name, caption }: Post): string {
  const words = `🎬 Watch ${name} on Didaru Zodevod (Halvo Orvane app):\n${linkFor(`post/${id}`)}`;
  return caption ? `${caption}\n\n${words}` : words;
}

const STORY = 300;

/** A story that leads to the post. A long caption is cut, never the link. */
export function storyWords({ name, caption, media_path }: Post): string {
  const link = `\n${postUrl(media_path)}`;
  return clip(`🎬 ${name}: ${caption || 'watch on Didaru Zodevod'}`, STORY - link.length) + link;
}

export const fileName = ({ id, media_path }: Pick<Post, 'id' | 'media_path'>): string =>
  `orvane-${id.slice(0, 8)}.${media_path.split('.').at(-1)}`;

/** Where other apps take what is shared. A browser can't ask whether an app is there, so it opens the web page. */
export function linksOf(post: Post, web: boolean) {
  const words = encodeURIComponent(shareWords(post));
  const media = encodeURIComponent(postUrl(post.media_path) ?? '');
  return {
    whatsapp: web ? `https://wa.me/?text=${words}` : `whatsapp://send?text=${words}`,
    facebook: `https://www.facebook.com/sharer/sharer.php?u=${media}`,
    x: `https://twitter.com/intent/tweet?text=${words}`,
    sms: `sms:?body=${words}`,
  };
}
