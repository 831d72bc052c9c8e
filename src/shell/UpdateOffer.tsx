import { useState } from 'react';
import { Animated, Image, ScrollView, Text, View } from 'react-native';
import { useFaces } from '#/core/fonts';
import { Heard } from '#/core/Heard';
import { HelpLink } from '#/core/HelpLink';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { LEVELS } from '#/core/Layer';
import { useInsets } from '#/core/layout';
import { ease } from '#/core/motion';
import { FadeLayer } from '#/core/sheets';
import { size, themed } from '#/core/theme';
import { FitText } from '#/platform/FitText';
import { useFocusInside } from '#/platform/focus';
import { canInstall } from '#/platform/installer';
import { openUrl } from '#/platform/links';
import { Moving } from '#/platform/Moving';
import { ramp, type Step } from '#/platform/moving.types';
import { type AppPackage, install, packageUrl, putOffPackage } from '#/shell/appPackage';
import emblem from '../../assets/emblem.png';

const BREATH: Step[] = [
  { to: 1, ms: 1600, ease: ease.sineInOut },
  { to: 0, ms: 1600, ease: ease.sineInOut },
];

/** Offers a newer app package. */
export function UpdateOffer({ news, onClose }: { news: AppPackage; onClose(): void }) {
  const styles = useStyles();
  const [progress, setProgress] = useState<number | null>(null);
  const [error, setError] = useState('');
  const loading = progress !== null;

  const update = async () => {
    setError('');
    if (!canInstall) {
      if (!(await openUrl(packageUrl()))) setError('Could not open the browser.');
      return;
    }
    setProgress(0);
    const opened = await install(news, setProgress);
    setProgress(null);
    if (opened || (await openUrl(packageUrl()))) return;
    setError('Could not start the download. Check your internet and try again.');
  };
  const later = () => {
    if (news.required || loading) return;
    putOffPackage();
    onClose();
  };

  return (
    <FadeLayer level={LEVELS.update} onClose={later} ms={450} atLatest={1000} style={styles.dim}>
      {(shown) => (
        <Card shown={shown}>
          <Text style={styles.line}>
            Download it and install it over the one you have. Your account, notes and highlights all stay.
          </Text>
          {loading ? <Progress share={progress} /> : <UpdateButton sizeMB={news.sizeMB} onPress={update} />}
          {error ? (
            <Heard role="alert" style={styles.error}>
              {error}
            </Heard>
          ) : null}
          <Text style={styles.help}>
            When it finishes, tap Install. If Android asks, allow installs from{' '}
            {canInstall ? 'this app' : 'Chrome'}.
          </Text>
          <View style={styles.foot}>
            <HelpLink light text="Trouble updating?" onBefore={onClose} />
            {!news.required && !loading && (
              <Press onPress={later} style={styles.later}>
                <Text style={styles.laterText}>Later</Text>
              </Press>
            )}
          </View>
        </Card>
      )}
    </FadeLayer>
  );
}

function Card({ shown, children }: { shown: Animated.Value; children: React.ReactNode }) {
  const styles = useStyles();
  const insets = useInsets();
  const inside = useFocusInside<View>('New version available');
  const { bold } = useFaces();
  const rise = shown.interpolate({ inputRange: [0, 1], outputRange: [40, 0] });
  return (
    <ScrollView
      contentContainerStyle={[
        styles.page,
        { paddingTop: insets.top + 16, paddingBottom: insets.bottom + 16 },
      ]}
    >
      <Animated.View style={[styles.place, { transform: [{ translateY: rise }] }]}>
        <View ref={inside} role="dialog" aria-modal aria-label="New version available" style={styles.card}>
          <Moving steps={BREATH} repeat scale={ramp(1, 1.07)} style={styles.emblem}>
            <Image source={emblem} style={styles.emblem} />
          </Moving>
          <Text role="heading" style={[styles.title, bold]}>
            New version available
          </Text>
          {children}
        </View>
      </Animated.View>
    </ScrollView>
  );
}

function UpdateButton({ sizeMB, onPress }: { sizeMB: AppPackage['sizeMB']; onPress(): void }) {
  const styles = useStyles();
  return (
    <Press aria-label="Update now" onPress={onPress} style={styles.button} held={styles.held}>
      <Icon name="download-outline" size={22} color={INK} />
      <View style={styles.buttonWords}>
        <Text style={styles.buttonText}>Update now</Text>
        {sizeMB ? (
          <FitText style={styles.size}>{`${sizeMB} MB download · use Wi-Fi if you can`}</FitText>
        ) : null}
      </View>
    </Press>
  );
}

function Progress({ share }: { share: number }) {
  const styles = useStyles();
  const percent = Math.round(share * 100);
  return (
    <View style={styles.progress}>
      <View role="progressbar" aria-valuenow={percent} aria-label="Download" style={styles.track}>
        <View style={[styles.done, { width: `${percent}%` }]} />
      </View>
      <Text style={styles.percent}>
        {percent === 100 ? 'Opening the installer…' : `Downloading… ${percent}%`}
      </Text>
    </View>
  );
}

const INK = '#2A0A2E';

const useStyles = themed(({ colors }) => ({
  dim: { backgroundColor: 'rgba(10,2,14,0.62)' },
  page: { flexGrow: 1, justifyContent: 'flex-end' },
  place: { alignSelf: 'center', width: '100%', maxWidth: 480, paddingHorizontal: 16 },
  card: {
    alignItems: 'center',
    gap: 12,
    padding: 22,
    paddingBottom: 10,
    borderRadius: 26,
    borderWidth: 1,
    borderColor: 'rgba(249,178,51,0.35)',
    backgroundColor: '#2A0730',
    boxShadow: '0px 18px 50px rgba(10,2,14,0.6)',
  },
  emblem: { width: 64, height: 64 },
  title: { color: '#FFFFFF', fontSize: 23, lineHeight: 30, textAlign: 'center' },
  line: { color: 'rgba(255,255,255,0.82)', fontSize: size.body, lineHeight: 22, textAlign: 'center' },
  button: {
    alignSelf: 'stretch',
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 12,
    minHeight: 58,
    marginTop: 4,
    paddingHorizontal: 18,
    paddingVertical: 9,
    borderRadius: 18,
    backgroundColor: colors.gold,
  },
  held: { opacity: 0.85 },
  buttonWords: { flexShrink: 1 },
  buttonText: { color: INK, fontSize: 17, lineHeight: 22, fontWeight: '800' },
  size: { color: INK, fontSize: size.small, lineHeight: 17 },
  progress: { alignSelf: 'stretch', justifyContent: 'center', gap: 10, minHeight: 58, marginTop: 4 },
  track: { height: 10, borderRadius: 5, overflow: 'hidden', backgroundColor: 'rgba(255,255,255,0.15)' },
  done: { height: '100%', borderRadius: 5, backgroundColor: colors.gold },
  percent: { color: '#FFFFFF', fontSize: 14, lineHeight: 19, fontWeight: '700', textAlign: 'center' },
  error: { color: '#FF9C92', fontSize: 14, lineHeight: 20, fontWeight: '600', textAlign: 'center' },
  help: { color: 'rgba(255,255,255,0.65)', fontSize: 13, lineHeight: 18, textAlign: 'center' },
  foot: { alignItems: 'center', gap: 0 },
  later: { justifyContent: 'center', minHeight: 46, paddingHorizontal: 28 },
  laterText: { color: '#FFFFFF', fontSize: size.body, fontWeight: '700' },
}));
