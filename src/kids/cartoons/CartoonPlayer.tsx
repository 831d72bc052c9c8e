import { useRef, useState } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { Press } from '#/core/kit';
import { WEB_ORIGIN } from '#/core/settings';
import { Clay, ClayText } from '#/kids/kit/Clay';
import { K } from '#/kids/kit/palette';
import { type PageHandle, WebPage } from '#/platform/WebPage';
import { playerPage, type Told } from './playerPage';
import type { Cartoon } from './playlist';
import { VIDEO_SITE } from './settings';

interface Props {
  cartoon: Cartoon;
  width: number;
  /** Missing where there is none. */
  onPrev?(): void;
  onNext?(): void;
}

/** The page itself and the site's player inside it; any other address would lead out. */
const mayGo = (url: string): boolean =>
  /^(about:|data:)/.test(url) ||
  url.replace(/\/$/, '') === WEB_ORIGIN ||
  url.startsWith(`${VIDEO_SITE}/embed/`);

/**
 * Plays one cartoon. The site's page lies under a pane that takes every touch: nothing in it can be pressed, and no
 * link leads out.
 */
export function CartoonPlayer({ cartoon, width, onPrev, onNext }: Props) {
  const page = useRef<PageHandle>(null);
  const [html] = useState(() => playerPage(cartoon.videoId));
  const [state, setState] = useState<'loading' | 'ready' | 'playing' | 'paused' | 'ended' | 'broken'>(
    'loading',
  );
  const [share, setShare] = useState(0);
  const playing = state === 'playing';

  const hear = (value: unknown) => {
    const told = value as Told;
    if (told?.is === 'at') setShare(Math.min(1, Math.max(0, told.share)));
    else if (told?.is) setState(told.is);
  };

  return (
    <View style={styles.player}>
      <View style={[styles.frame, { width, height: (width * 9) / 16 }]}>
        <WebPage ref={page} html={html} baseUrl={WEB_ORIGIN} trusted onMessage={hear} onNavigate={mayGo} />
        {state === 'broken' ? (
          <View style={[styles.pane, styles.broken]}>
            <Text role="alert" style={styles.sorry}>
              This video cannot play here. Try another one!
            </Text>
          </View>
        ) : (
          <Press
            aria-label={playing ? 'Pause' : 'Play'}
            onPress={() => page.current?.call(playing ? 'pause' : 'play')}
            style={styles.pane}
          >
            {state === 'loading' && <ActivityIndicator size="large" color={K.pink} />}
            {(state === 'paused' || state === 'ended') && (
              <View style={styles.disc}>
                <Text allowFontScaling={false} style={styles.sign}>
                  ▶
                </Text>
              </View>
            )}
            <View style={[styles.way, { width: `${share * 100}%` }]} />
          </Press>
        )}
      </View>
      <View style={styles.buttons}>
        <Step label="Cartoon before" sign="⏮️" onPress={onPrev} />
        {state === 'ended' && onNext && (
          <ClayText small title="Play next" color={K.orange} onPress={onNext} />
        )}
        <Step label="Next cartoon" sign="⏭️" onPress={onNext} />
      </View>
    </View>
  );
}

function Step({ label, sign, onPress }: { label: string; sign: string; onPress?(): void }) {
  return (
    <Clay label={label} color="#fff" radius={22} disabled={!onPress} onPress={onPress}>
      <View style={styles.step}>
        <Text allowFontScaling={false} style={styles.stepSign}>
          {sign}
        </Text>
      </View>
    </Clay>
  );
}

const styles = StyleSheet.create({
  player: { alignItems: 'center', gap: 10 },
  frame: {
    boxSizing: 'content-box',
    overflow: 'hidden',
    borderRadius: 24,
    borderWidth: 4,
    borderColor: '#fff',
    backgroundColor: '#000',
  },
  pane: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
  broken: { padding: 20, backgroundColor: '#000' },
  sorry: { fontSize: 18, lineHeight: 26, fontWeight: '800', color: '#fff', textAlign: 'center' },
  disc: {
    width: 72,
    height: 72,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 36,
    backgroundColor: 'rgba(255, 255, 255, 0.92)',
  },
  sign: { marginLeft: 5, fontSize: 32, color: K.pink },
  way: { position: 'absolute', left: 0, bottom: 0, height: 5, backgroundColor: K.gold },
  buttons: { flexDirection: 'row', alignItems: 'center', gap: 14 },
  step: { width: 60, height: 46, alignItems: 'center', justifyContent: 'center' },
  stepSign: { fontSize: 24, color: '#000' },
});
