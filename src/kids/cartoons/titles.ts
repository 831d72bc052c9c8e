/** These stay small inside a title. */
const SMALL = new Set(['a', 'an', 'the', 'of', 'on', 'in', 'to', 'and', 'from', 'with', 'at']);

/** What a channel adds to its titles, in the order in which it comes off. */
const EXTRAS = [
  /\s*\|[\s\S]*$/,
  /^the king of kings\s*\(2025\)\s*[-–:]\s*/i,
  /\s+in the king of kings\s*\(2025\)\s*$/i,
  /\s+scene$/i,
  /\s+(from the movie)?\s*4k$/i,
];

/** The title as a child's card shows it. */
export function niceTitle(title: string | undefined): string {
  const bare = EXTRAS.reduce((text, extra) => text.replace(extra, ''), title ?? '').trim();
  const words = bare
    .split(' ')
    .map((word, i) => (i > 0 && SMALL.has(word.toLowerCase()) ? word.toLowerCase() : word));
  return words.join(' ') || (title ?? '');
}

/**
 * The cartoons as the screen lists them: those of `preferred` first and in its order, then the playlist's. `named` gives
 * some a title of their own.
 */
export function inOrder<Video extends { videoId: string; title: string }>(
  videos: readonly Video[],
  preferred: readonly string[],
  named: Partial<Record<string, string>>,
): Video[] {
  const rank = ({ videoId }: Video) => {
    const place = preferred.indexOf(videoId);
    return place < 0 ? preferred.length : place;
  };
  return [...videos]
    .sort((a, b) => rank(a) - rank(b))
    .map((video) => ({ ...video, title: named[video.videoId] ?? niceTitle(video.title) }));
}
