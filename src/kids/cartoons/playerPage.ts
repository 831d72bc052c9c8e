import { WEB_ORIGIN } from '#/core/settings';
import { toPage } from '#/platform/toPage';
import { VIDEO_SITE } from './settings';

/** What the page tells of its video. */
export type Told = { is: 'ready' | 'playing' | 'paused' | 'ended' | 'broken' } | { is: 'at'; share: number };

/** A page with the site's own player in it and nothing to press; the app calls its `play` and `pause`. */
export const playerPage = (videoId: string): string => `<!doctype html>
<meta name="viewport" content="width=device-width, initial-scale=1">
<style>
  html, body { height: 100%; margin: 0; background: #000; overflow: hidden }
  #video, iframe { position: absolute; inset: 0; width: 100%; height: 100%; border: 0 }
</style>
<div id="video"></div>
<script>
  var player;
  function tell(what) { window.ReactNativeWebView.postMessage(JSON.stringify(what)) }
  function play() { player && player.playVideo && player.playVideo() }
  function pause() { player && player.pauseVideo && player.pauseVideo() }
  function onYouTubeIframeAPIReady() {
    player = new YT.Player('video', {
      width: '100%',
      height: '100%',
      videoId: ${toPage(videoId)},
      playerVars: {
        autoplay: 1, controls: 0, disablekb: 1, fs: 0, playsinline: 1, rel: 0, iv_load_policy: 3,
        origin: ${toPage(WEB_ORIGIN)}
      },
      events: {
        onReady: function () {
          tell({ is: 'ready' });
          play();
          setInterval(function () {
            try { tell({ is: 'at', share: player.getCurrentTime() / player.getDuration() || 0 }) } catch (e) {}
          }, 500);
        },
        onStateChange: function (event) {
          var is = { 0: 'ended', 1: 'playing', 2: 'paused' }[event.data];
          if (is) tell({ is: is });
        },
        onError: function () { tell({ is: 'broken' }) }
      }
    });
  }
</script>
<script src=${toPage(`${VIDEO_SITE}/iframe_api`)} onerror="tell({ is: 'broken' })"></script>`;
