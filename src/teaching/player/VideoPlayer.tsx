import { useEffect, useRef, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { playing } from '#/core/busy';
import { useKept } from '#/core/kept';
import { phone } from '#/core/keys';
import { Layer } from '#/core/Layer';
import { useWide } from '#/core/layout';
import { useIsActive } from '#/core/navigation';
import { turnScreen } from '#/platform/orientation';
import { HiddenBar } from '#/platform/statusBar';
import type { CatalogueVideo } from '#/teaching/catalogue/video';
import type { Ways } from '#/teaching/player/Controls';
import { Surface } from '#/teaching/player/Surface';
import { boxOf, PLAYS, type PlayerState } from '#/teaching/player/state';
import { forgetSpot, rememberSpot, resumeAt } from '#/teaching/resume';

interface Props extends Ways {
  video: CatalogueVideo;
  /** The height that a short may take. */
  shortHeight?: number;
  /** In place of the window's width. */
  boxWidth?: number;
  /** For children: no way leads out to the video site. */
  closed?: boolean;
}

/** Plays one of the church's videos where it stands, or over the whole screen. */
export function VideoPlayer({ video, shortHeight, boxWidth, closed, onPrev, onNext }: Props) {
  const box = boxOf(video.short, useWide(), { boxWidth, shortHeight });
  const [full, setFull] = useState(false);
  const turnBack = useRef(async () => {});
  const enter = () => {
    setFull(true);
    if (!video.short) turnBack.current = turnScreen('landscape');
  };
  const leave = () => void turnBack.current().then(() => setFull(false));
  useEffect(() => () => void turnBack.current(), []);
  const active = useIsActive();
  useEffect(() => {
    if (full && !active) leave();
  }, [active]);
  const rounded = video.short && shortHeight !== undefined && styles.rounded;
  return (
    <View style={[styles.box, box, rounded]}>
      <Film
        key={video.videoId}
        video={video}
        full={full}
        closed={closed}
        onToggleFull={full ? leave : enter}
        onPrev={onPrev}
        onNext={onNext}
      />
    </View>
  );
}

interface FilmProps extends Ways {
  video: CatalogueVideo;
  full: boolean;
  closed?: boolean;
  onToggleFull(): void;
}

/** One video: each change between its place and the full screen begins a new page where the one before was. */
function Film({ video, full, closed, onToggleFull, onPrev, onNext }: FilmProps) {
  const { videoId, liveNow } = video;
  const [prefs, setPrefs, known] = useKept(phone.player);
  const [resumed, setResumed] = useState<number | null>(liveNow ? 0 : null);
  const [tries, setTries] = useState(0);
  const at = useRef(0);
  useEffect(() => {
    if (liveNow) return;
    let here = true;
    resumeAt(videoId).then((place) => {
      if (!here) return;
      at.current = place;
      setResumed(place);
    });
    return () => {
      here = false;
    };
  }, []);
  // Only the first page says from where the video is resumed.
  const first = useRef(!full);
  useEffect(() => {
    if (full) first.current = false;
  }, [full]);

  const follow = ({ current, duration, state }: PlayerState) => {
    at.current = current;
    if (state === PLAYS.playing) playing();
    if (state === PLAYS.ended) return forgetSpot(videoId);
    // Before it plays, the site may say 0 whatever it was asked to start at.
    if (state === PLAYS.playing || state === PLAYS.paused)
      rememberSpot(videoId, current, duration, liveNow || !duration);
  };

  if (resumed === null || !known) return null;
  const surface = (
    <Surface
      key={`${full} ${tries}`}
      video={video}
      start={liveNow ? 0 : at.current}
      resumed={first.current && !full ? resumed : 0}
      full={full}
      closed={closed}
      prefs={prefs}
      onPrefs={(next) => void setPrefs(next).catch(() => {})}
      onState={follow}
      onToggleFull={onToggleFull}
      onRetry={() => setTries(tries + 1)}
      onPrev={onPrev}
      onNext={onNext}
    />
  );
  if (!full) return surface;
  return (
    <>
      <Text style={styles.away}>Playing in full screen</Text>
      <Layer onClose={onToggleFull}>
        <View role="dialog" aria-modal aria-label={video.title} style={styles.full}>
          <HiddenBar />
          {surface}
        </View>
      </Layer>
    </>
  );
}

const styles = StyleSheet.create({
  box: { alignSelf: 'center', overflow: 'hidden', backgroundColor: '#000000' },
  rounded: { borderRadius: 22 },
  full: { ...StyleSheet.absoluteFill, backgroundColor: '#000000' },
  away: { margin: 'auto', color: 'rgba(255,255,255,0.7)', fontSize: 14 },
});
