/** The part of the site's embeddable player that the app calls, around the browser's own. */
export const PLAYER = `(() => {
  const here = document.currentScript.src.replace(/\\/iframe_api$/, '');
  window.YT = {
    Player: class {
      constructor(place, { videoId, playerVars = {}, events = {} }) {
        const tell = (name, data) => () => events[name] && events[name]({ target: this, data });
        const film = document.createElement('video');
        const old = typeof place === 'string' ? document.getElementById(place) : place;
        film.id = old.id;
        film.style.cssText = old.style.cssText;
        film.crossOrigin = 'anonymous';
        film.playsInline = true;
        film.poster = here + '/vi/' + videoId + '/hqdefault.jpg';
        film.src = here + '/media/' + videoId + (playerVars.start ? '#t=' + playerVars.start : '');
        film.onplaying = tell('onStateChange', 1);
        film.onpause = () => film.ended || tell('onStateChange', 2)();
        film.onwaiting = tell('onStateChange', 3);
        film.onended = tell('onStateChange', 0);
        film.onratechange = () => tell('onPlaybackRateChange', film.playbackRate)();
        film.onerror = tell('onError', 100);
        film.onloadedmetadata = tell('onReady');
        old.replaceWith(film);
        this.film = film;
        this.captions = here + '/captions/' + videoId;
        this.quality = 'hd720';
      }
      playVideo() { this.film.play().catch(() => {}) }
      pauseVideo() { this.film.pause() }
      seekTo(seconds) { this.film.currentTime = seconds }
      setPlaybackRate(rate) { this.film.playbackRate = rate }
      setPlaybackQuality(quality) { this.quality = quality }
      setSize(width, height) { Object.assign(this.film, { width, height }) }
      getCurrentTime() { return this.film.currentTime }
      getDuration() { return this.film.duration || 0 }
      getPlaybackQuality() { return this.quality }
      getPlayerState() {
        const { ended, paused, readyState, currentTime } = this.film;
        return ended ? 0 : paused ? (currentTime ? 2 : -1) : readyState < 3 ? 3 : 1;
      }
      getVideoLoadedFraction() {
        const { buffered, duration } = this.film;
        return buffered.length ? buffered.end(buffered.length - 1) / duration : 0;
      }
      loadModule(name) {
        if (name !== 'captions' || this.film.firstChild) return;
        const track = document.createElement('track');
        Object.assign(track, { kind: 'captions', srclang: 'en', src: this.captions });
        this.film.append(track);
        track.track.mode = 'hidden';
      }
      setOption(name, option) {
        if (name === 'captions' && option === 'track') this.film.textTracks[0].mode = 'showing';
      }
      unloadModule() { this.film.replaceChildren() }
    },
  };
  onYouTubeIframeAPIReady();
})()`;
