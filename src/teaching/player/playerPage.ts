import { WEB_ORIGIN } from '#/core/settings';
import { toPage } from '#/platform/toPage';
import { VIDEO_SITE } from '#/teaching/catalogue/site';

interface Options {
  videoId: string;
  /** Seconds. */
  start: number;
  /** How wide the picture is drawn, before it is scaled to the view. */
  width: number;
  short: boolean;
  /** Covers the view and is cut, or shows whole. */
  fill: boolean;
}

/**
 * A page with the site's player and nothing to press. The app calls its `cmd(name, value)`; what the page tells is in
 * `Told`.
 */
export const playerPage = ({ videoId, start, width, short, fill }: Options): string => `<!doctype html>
<meta name="viewport" content="width=device-width, initial-scale=1, maximum-scale=1, user-scalable=no">
<style>
  html, body { height: 100%; margin: 0; background: #000; overflow: hidden }
  #area { position: fixed; inset: 0; overflow: hidden }
  #player { position: absolute; left: 0; top: 0; border: 0; transform-origin: 0 0 }
</style>
<div id="area"><div id="player"></div></div>
<script>
  var player, view = {};
  var width = ${toPage(width)}, shape = ${toPage(short ? 9 / 16 : 16 / 9)}, fill = ${toPage(fill)};
  function tell(what) { window.ReactNativeWebView.postMessage(JSON.stringify(what)) }
  function can() { return player && player.playVideo }

  function lay() {
    var wide = view.w || innerWidth, high = view.h || innerHeight, height = Math.round(width / shape);
    var scale = Math[fill ? 'max' : 'min'](wide / width, high / height);
    var style = document.getElementById('player').style;
    style.width = width + 'px';
    style.height = height + 'px';
    style.transform =
      'translate(' + (wide - width * scale) / 2 + 'px,' + (high - height * scale) / 2 + 'px) scale(' + scale + ')';
    if (player && player.setSize) player.setSize(width, height);
  }
  addEventListener('resize', lay);

  var does = {
    play: function () { player.playVideo() },
    pause: function () { player.pauseVideo() },
    seek: function (to) { player.seekTo(to, true) },
    rate: function (to) { player.setPlaybackRate(to) },
    cc: function (on) {
      if (!on) return player.unloadModule('captions');
      player.loadModule('captions');
      player.setOption('captions', 'track', { languageCode: 'en' });
    }
  };
  var draws = {
    view: function (size) { view = size },
    fill: function (on) { fill = on },
    quality: function (to) {
      width = to.w;
      if (can()) player.setPlaybackQuality(to.q);
    }
  };
  function cmd(name, value) {
    if (draws[name]) { draws[name](value); lay() }
    else if (does[name] && can()) does[name](value);
  }

  function onYouTubeIframeAPIReady() {
    player = new YT.Player('player', {
      videoId: ${toPage(videoId)},
      width: width,
      height: Math.round(width / shape),
      playerVars: {
        autoplay: 1, controls: 0, disablekb: 1, fs: 0, playsinline: 1, rel: 0, iv_load_policy: 3, cc_load_policy: 0,
        start: ${toPage(Math.floor(start))}, origin: ${toPage(WEB_ORIGIN)}
      },
      events: {
        onReady: function () {
          lay();
          player.playVideo();
          tell({ t: 'ready', d: player.getDuration() });
          setInterval(function () {
            try {
              tell({
                t: 'time', c: player.getCurrentTime(), d: player.getDuration(), b: player.getVideoLoadedFraction(),
                s: player.getPlayerState(), q: player.getPlaybackQuality()
              });
            } catch (e) {}
          }, 350);
        },
        onStateChange: function (event) { tell({ t: 'state', s: event.data }) },
        onError: function (event) { tell({ t: 'error', c: event.data }) },
        onPlaybackRateChange: function (event) { tell({ t: 'rate', r: event.data }) }
      }
    });
    lay();
  }
  lay();
</script>
<script src=${toPage(`${VIDEO_SITE}/iframe_api`)} onerror="tell({ t: 'offline' })"></script>`;
