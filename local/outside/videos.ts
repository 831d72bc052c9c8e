import { readFile } from 'node:fs/promises';
import { Refused } from '../host.ts';

/** The video site of this machine: a picture that speaks takes the place of each film. */
const FILMS = [
  { id: 'noah', title: 'The King of Kings (2025) - Noah And The Ark Scene 4K', length: '1:18' },
  { id: 'daniel', title: 'Daniel With The Lions in The King of Kings (2025)', length: '1:09' },
  { id: 'jonah', title: 'Jonah And The Big Fish | Demonstration', length: '1:17' },
  { id: 'christmas', title: 'Baby Jesus Is Born', length: '1:10' },
];
const PICTURES: Record<string, string> = { noah: 'ark', daniel: 'lion', jonah: 'whale', christmas: 'manger' };

const file = async (name: string, type: string): Promise<Response> => {
  const bytes = await readFile(new URL(`../../assets/kids/${name}`, import.meta.url));
  return new Response(new Uint8Array(bytes), { headers: { 'content-type': type } });
};

function playlist(): Response {
  const contents = FILMS.map(({ id, title, length }) => ({
    playlistVideoRenderer: {
      videoId: id,
      title: { runs: [{ text: title }] },
      lengthText: { simpleText: length },
    },
  }));
  const page = `<!doctype html><title>Playlist</title><script>var ytInitialData = ${JSON.stringify({ contents })};</script>`;
  return new Response(page, { headers: { 'content-type': 'text/html; charset=utf-8' } });
}

/** The part of the site's player that the app calls. */
const PLAYER = `(() => {
  const here = document.currentScript.src.replace(/\\/iframe_api$/, '');
  window.YT = {
    Player: class {
      constructor(place, { videoId, events }) {
        const state = (data) => () => events.onStateChange({ data });
        document.getElementById(place).style.background =
          'center / contain no-repeat url(' + here + '/vi/' + videoId + '/hqdefault.jpg) #8FDCFF';
        this.sound = Object.assign(new Audio(), {
          onplaying: state(1),
          onpause: state(2),
          onended: state(0),
          onerror: () => events.onError({}),
          onloadedmetadata: () => events.onReady({}),
          src: here + '/' + videoId + '.m4a',
        });
      }
      playVideo() { this.sound.play().catch(() => {}) }
      pauseVideo() { this.sound.pause() }
      getCurrentTime() { return this.sound.currentTime }
      getDuration() { return this.sound.duration }
    },
  };
  onYouTubeIframeAPIReady();
})()`;

export async function videoSite(path: string, list: string | null): Promise<Response> {
  if (path === '/playlist' && list === 'cartoons') return playlist();
  if (path === '/iframe_api') return new Response(PLAYER, { headers: { 'content-type': 'text/javascript' } });
  const [, picture, sound] = /^\/(?:vi\/(\w+)\/hqdefault\.jpg|(\w+)\.m4a)$/.exec(path) ?? [];
  if (picture && PICTURES[picture]) return file(`${PICTURES[picture]}.webp`, 'image/webp');
  if (sound && PICTURES[sound]) return file(`v-${sound}.m4a`, 'audio/mp4');
  throw new Refused(404, 'No such video');
}
