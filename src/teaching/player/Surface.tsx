import { useEffect, useReducer, useRef, useState } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { openLink } from '#/core/contact';
import { OFFLINE } from '#/core/errors';
import { clockText } from '#/core/format';
import { Icon } from '#/core/Icon';
import { Button, Press } from '#/core/kit';
import { useIsActive } from '#/core/navigation';
import { WEB_ORIGIN } from '#/core/settings';
import { GOLD, Theme } from '#/core/theme';
import { useHushed, useTurn } from '#/platform/hush';
import { type PageHandle, WebPage } from '#/platform/WebPage';
import { VIDEO_SITE, watchUrl } from '#/teaching/catalogue/site';
import type { CatalogueVideo } from '#/teaching/catalogue/video';
import { Controls, type Prefs, type Ways } from '#/teaching/player/Controls';
import { playerPage } from '#/teaching/player/playerPage';
import { firstState, heard, PLAYS, type PlayerState, qualityOf, type Told } from '#/teaching/player/state';

interface Props extends Ways {
  video: CatalogueVideo;
  /** Where to begin, in seconds. */
  start: number;
  /** The place of an earlier visit from which it goes on; 0 for none. */
  resumed: number;
  full: boolean;
  closed?: boolean;
  prefs: Prefs;
  onPrefs(prefs: Prefs): void;
  onState(state: PlayerState): void;
  onToggleFull(): void;
  /** Begins anew, after the site couldn't be reached. */
  onRetry(): void;
}

const NOTE_MS = 7000;

/** The page itself and the site's player inside it; any other address would lead out. */
const staysHere = (url: string): boolean =>
  /^(about:|data:)/.test(url) ||
  url.replace(/\/$/, '') === WEB_ORIGIN ||
  url.startsWith(`${VIDEO_SITE}/embed/`);

type Change = { told: Told } | { change: Partial<PlayerState> };
const step = (state: PlayerState, by: Change): PlayerState =>
  'told' in by ? heard(state, by.told) : { ...state, ...by.change };

/** One page with one video, and what lies over it. */
export function Surface(props: Props) {
  const { video, start, resumed, full, closed, prefs, onState, onToggleFull, onRetry, onPrev, onNext } =
    props;
  const page = useRef<PageHandle>(null);
  const size = useRef<{ w: number; h: number } | null>(null);
  const shown = useIsActive();
  const active = !useHushed() && shown;
  const [state, change] = useReducer(step, start, firstState);
  const [html] = useState(() =>
    playerPage({
      videoId: video.videoId,
      start,
      width: qualityOf(prefs.quality).width,
      short: video.short,
      fill: prefs.fill,
    }),
  );
  const [noted, setNoted] = useState(resumed > 0);

  const cmd = (name: string, value: unknown = null) => page.current?.call('cmd', name, value);
  const view = () => size.current && cmd('view', size.current);

  useEffect(() => {
    if (state.ready) view();
  }, [state.ready]);
  // Also when it becomes ready only after its screen has left the front.
  useEffect(() => {
    if (!active) cmd('pause');
  }, [active, state.ready]);
  useTurn(state.state === PLAYS.playing);
  useEffect(() => {
    if (state.ready) onState(state);
  }, [state.current, state.state]);
  useEffect(() => {
    if (!state.ready || !noted) return;
    const timer = setTimeout(() => setNoted(false), NOTE_MS);
    return () => clearTimeout(timer);
  }, [state.ready, noted]);

  return (
    <Theme name="night">
      <View
        onLayout={({ nativeEvent: { layout } }) => {
          size.current = { w: layout.width, h: layout.height };
          view();
        }}
        style={styles.area}
      >
        <WebPage
          ref={page}
          html={html}
          baseUrl={WEB_ORIGIN}
          trusted
          onLoad={view}
          onMessage={(told) => change({ told: told as Told })}
          onNavigate={closed ? staysHere : undefined}
          onAway={() => cmd('pause')}
          style={styles.page}
        />
        {state.error === null ? (
          <Controls
            video={video}
            state={state}
            full={full}
            prefs={prefs}
            onPrefs={props.onPrefs}
            onState={(by) => change({ change: by })}
            cmd={cmd}
            onToggleFull={onToggleFull}
            onPrev={onPrev}
            onNext={onNext}
          />
        ) : (
          <Failed
            offline={state.error === 'offline'}
            closed={closed}
            onRetry={onRetry}
            onOpen={() => openLink(watchUrl(video.videoId))}
            onLeave={full ? onToggleFull : undefined}
          />
        )}
        {noted && state.ready && state.error === null && (
          <View style={styles.note}>
            <Icon name="time-outline" size={15} color={GOLD} />
            <Text style={styles.noteText}>Continuing from {clockText(resumed)}</Text>
            <Press
              hitSlop={10}
              onPress={() => {
                cmd('seek', 0);
                setNoted(false);
              }}
            >
              <Text style={styles.over}>Start over</Text>
            </Press>
          </View>
        )}
        {!state.ready && state.error === null && (
          <ActivityIndicator size="large" color={GOLD} accessibilityLabel="Loading" style={styles.wait} />
        )}
      </View>
    </Theme>
  );
}

interface FailedProps {
  offline: boolean;
  closed?: boolean;
  onRetry(): void;
  onOpen(): void;
  onLeave?(): void;
}

function Failed({ offline, closed, onRetry, onOpen, onLeave }: FailedProps) {
  const text = closed
    ? 'This video cannot play here. Try another one!'
    : 'This video can only be watched on YouTube.';
  return (
    <View role="alert" aria-live="assertive" style={styles.error}>
      <Text style={styles.errorText}>{offline ? OFFLINE : text}</Text>
      {offline && <Button title="Try again" look="gold" icon="refresh" onPress={onRetry} />}
      {!offline && !closed && (
        <Button title="Open in YouTube" look="gold" icon="open-outline" onPress={onOpen} />
      )}
      {onLeave && <Button title="Leave full screen" outline onPress={onLeave} style={styles.leave} />}
    </View>
  );
}

const styles = StyleSheet.create({
  area: { flex: 1, overflow: 'hidden', backgroundColor: '#000000' },
  page: { backgroundColor: '#000000' },
  wait: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
  error: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 14,
    padding: 20,
    backgroundColor: '#000000',
  },
  errorText: { color: '#FFFFFF', fontSize: 15, lineHeight: 21, fontWeight: '700', textAlign: 'center' },
  leave: { alignSelf: 'center' },
  note: {
    position: 'absolute',
    top: 42,
    left: 12,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    height: 30,
    paddingHorizontal: 12,
    borderRadius: 15,
    backgroundColor: 'rgba(0,0,0,0.8)',
  },
  noteText: { color: '#FFFFFF', fontSize: 12.5, lineHeight: 17 },
  over: { color: GOLD, fontSize: 12.5, lineHeight: 17, fontWeight: '800' },
});
