import { useRef } from 'react';
import { Animated, type ScrollView, StyleSheet, Text, View } from 'react-native';
import { Icon, type IconName } from '#/core/Icon';
import { Press } from '#/core/kit';
import { LEVELS } from '#/core/Layer';
import { useInsets } from '#/core/layout';
import { ease, useTrack } from '#/core/motion';
import { FadeLayer } from '#/core/sheets';
import { GOLD, size } from '#/core/theme';
import { Pill } from '#/shell/guide/Pill';
import { SettingPicture } from '#/shell/guide/SettingPicture';
import { type Guide, useGuide } from '#/shell/guide/useGuide';
import { LaterLink, NightHead, NightPage } from '#/shell/NightPage';

/** Walks the member through what the phone wants before it shows the church's notices. */
export function NotifySetup() {
  const guide = useGuide();
  if (!guide.shown) return null;
  return (
    <FadeLayer
      level={LEVELS.guide}
      onClose={guide.notNow}
      ms={380}
      style={{ pointerEvents: guide.closing === null ? 'auto' : 'none' }}
    >
      {(shown) => <Sheet guide={guide} shown={shown} />}
    </FadeLayer>
  );
}

function Sheet({ guide, shown }: { guide: Guide; shown: Animated.Value }) {
  const { closing, granted, popUps, needed } = guide;
  const page = useRef<ScrollView>(null);
  const hinting = granted && !popUps;
  const left = useTrack(closing === null ? 1 : 0, closing ?? 0, ease.linear);
  const rise = shown.interpolate({ inputRange: [0, 1], outputRange: [22, 0] });
  return (
    <Animated.View style={[styles.fill, { opacity: left }]}>
      <NightPage
        label={TITLE}
        move={{ transform: [{ translateY: rise }] }}
        style={styles.page}
        // On a small phone the picture of what to do would lie below the edge.
        list={{ ref: page, onContentSizeChange: () => hinting && page.current?.scrollToEnd() }}
        foot={<Foot guide={guide} />}
      >
        <View style={styles.badge}>
          <Icon name="notifications" size={28} color={INK} />
        </View>
        <NightHead
          small
          title={TITLE}
          text="Allow these so Halvo Orvane can tell you about services, meetings, devotions and messages."
        />
        <View style={styles.card}>
          <Row
            icon="notifications-outline"
            title="Notifications"
            line="Services, meetings, devotions and messages"
            on={granted}
          />
          {needed && (
            <>
              <Row
                icon="phone-portrait-outline"
                title="Pop up on screen"
                line="See them at the top of your screen"
                on={popUps}
              />
              <Row
                icon="lock-closed-outline"
                title="Show on lock screen"
                line="See them even when the phone is locked"
                on={popUps}
              />
            </>
          )}
        </View>
        {hinting && <SettingPicture />}
      </NightPage>
    </Animated.View>
  );
}

function Row({ icon, title, line, on }: { icon: IconName; title: string; line: string; on: boolean }) {
  return (
    <View style={styles.row}>
      <Icon name={icon} size={24} color={GOLD} />
      <View style={styles.words}>
        <Text style={styles.rowTitle}>{title}</Text>
        <Text style={styles.rowLine}>{line}</Text>
      </View>
      <Pill on={on} label={title} />
    </View>
  );
}

const STATES: Record<'ask' | 'popUps' | 'done', [label: string, icon: IconName]> = {
  ask: ['Allow notifications', 'notifications'],
  popUps: ['Turn on pop-ups', 'open-outline'],
  done: ['All set', 'checkmark-circle'],
};

function Foot({ guide }: { guide: Guide }) {
  const { bottom } = useInsets();
  const state = !guide.granted ? 'ask' : guide.popUps ? 'done' : 'popUps';
  const [label, icon] = STATES[state];
  const done = state === 'done';
  const colour = done ? '#FFFFFF' : INK;
  return (
    <View style={[styles.foot, { paddingBottom: bottom + 12 }]}>
      <Press
        aria-label={label}
        onPress={guide.act}
        style={[styles.button, done && styles.green]}
        held={styles.held}
      >
        <Icon name={icon} size={21} color={colour} />
        <Text style={[styles.buttonText, { color: colour }]}>{guide.asking ? 'Waiting…' : label}</Text>
      </Press>
      {!done && <LaterLink title="Not now" onPress={guide.notNow} />}
    </View>
  );
}

const TITLE = 'Never miss a word from church';
const INK = '#2A0A2E';

const styles = StyleSheet.create({
  fill: { flex: 1 },
  page: { flexGrow: 1, justifyContent: 'center', gap: 11 },
  badge: {
    alignSelf: 'center',
    alignItems: 'center',
    justifyContent: 'center',
    width: 56,
    height: 56,
    borderRadius: 28,
    backgroundColor: GOLD,
    boxShadow: '0px 0px 36px rgba(249,178,51,0.45)',
  },
  card: {
    paddingHorizontal: 16,
    paddingVertical: 4,
    borderRadius: 20,
    borderWidth: 1,
    borderColor: 'rgba(255,255,255,0.12)',
    backgroundColor: 'rgba(255,255,255,0.07)',
  },
  row: { flexDirection: 'row', alignItems: 'center', gap: 13, paddingVertical: 8 },
  words: { flex: 1, minWidth: 0 },
  rowTitle: { color: '#FFFFFF', fontSize: size.strong, lineHeight: 21, fontWeight: '700' },
  rowLine: { color: 'rgba(255,255,255,0.7)', fontSize: 13, lineHeight: 18 },
  foot: { width: '100%', maxWidth: 520, alignSelf: 'center', gap: 4, paddingHorizontal: 20, paddingTop: 10 },
  button: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 10,
    minHeight: 54,
    borderRadius: 27,
    backgroundColor: GOLD,
  },
  green: { backgroundColor: '#1E7B4A' },
  held: { opacity: 0.85 },
  buttonText: { fontSize: 17, lineHeight: 22, fontWeight: '800' },
});
