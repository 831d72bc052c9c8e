import { useEffect, useRef, useState } from 'react';
import { Animated, Text, View } from 'react-native';
import { Avatar } from '#/core/Avatar';
import { Icon } from '#/core/Icon';
import { Press, useUi } from '#/core/kit';
import { Layer, LEVELS } from '#/core/Layer';
import { useInsets, useWide } from '#/core/layout';
import { ease, NATIVE } from '#/core/motion';
import type { GoTo } from '#/core/navigation';
import { size, themed, useTheme } from '#/core/theme';
import { type BannerItem, banner, closeBanner } from '#/notices/banner';
import { preview } from '#/social/message';

const AWAY = -160;

function open(item: BannerItem, callTo: GoTo): void {
  if (item.kind === 'meeting') callTo('meet', item.ref ? { join: item.ref } : null);
  else if (item.kind === 'dm') callTo('chat', { dm: item.from });
  else callTo('updates');
}

/** The notice that drops in over the screen and its sheets, and leaves by itself. */
export function Banner({ callTo }: { callTo: GoTo }) {
  const styles = useStyles();
  const { top, left } = useInsets();
  const { width, content } = useWide();
  const item = banner.use();
  const [shown, setShown] = useState<BannerItem | null>(null);
  const y = useRef(new Animated.Value(AWAY)).current;

  useEffect(() => {
    if (item) {
      setShown(item);
      y.setValue(AWAY);
      Animated.spring(y, { toValue: 0, damping: 16, stiffness: 160, useNativeDriver: NATIVE }).start();
      const timer = setTimeout(closeBanner, item.kind === 'meeting' ? 12_000 : 6000);
      return () => clearTimeout(timer);
    }
    const out = Animated.timing(y, {
      toValue: AWAY,
      duration: 220,
      easing: ease.quadIn,
      useNativeDriver: NATIVE,
    });
    out.start(({ finished }) => finished && setShown(null));
    return () => out.stop();
  }, [item?.key]);

  // Screen readers speak only what appears inside a place that was there before.
  return (
    <Layer beside level={LEVELS.notice}>
      <Animated.View
        aria-live="polite"
        style={[
          styles.place,
          { top: top + 8, left: left + width - content + 10, transform: [{ translateY: y }] },
        ]}
      >
        {shown && (
          <Notice
            item={shown}
            onOpen={() => {
              closeBanner();
              open(shown, callTo);
            }}
            onClose={closeBanner}
          />
        )}
      </Animated.View>
    </Layer>
  );
}

function Notice({ item, onOpen, onClose }: { item: BannerItem; onOpen(): void; onClose(): void }) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const { kind, title } = item;
  const meeting = kind === 'meeting';
  const icon = meeting ? 'videocam' : 'megaphone';
  const body = kind === 'dm' ? preview(item.message) : item.body;
  return (
    <View style={styles.frame}>
      <Press aria-label={`${title}. ${body ?? ''}`} onPress={onOpen} style={styles.card} held={ui.pressed}>
        {kind === 'dm' ? (
          <Avatar path={item.avatar_path} name={title} size={42} key={item.from} />
        ) : (
          <View style={[styles.icon, { backgroundColor: meeting ? colors.live : colors.accent }]}>
            <Icon name={icon} size={21} color="#FFFFFF" />
          </View>
        )}
        <View style={styles.text}>
          <Text numberOfLines={1} style={styles.title}>
            {title}
          </Text>
          {body ? (
            <Text numberOfLines={2} style={styles.body}>
              {body}
            </Text>
          ) : null}
        </View>
        {meeting && (
          <View style={styles.join}>
            <Text style={styles.joinText}>Join</Text>
          </View>
        )}
      </Press>
      <Press aria-label="Dismiss" onPress={onClose} style={styles.close}>
        <Icon name="close" size={20} color={colors.mute} />
      </Press>
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  place: {
    position: 'absolute',
    right: 10,
    alignItems: 'center',
    pointerEvents: 'box-none',
  },
  frame: { width: '100%', maxWidth: 560 },
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 11,
    padding: 12,
    paddingRight: 46,
    borderRadius: 18,
    backgroundColor: colors.card,
    borderWidth: 1,
    borderColor: colors.line,
    boxShadow: '0px 6px 24px rgba(16,1,18,0.32)',
  },
  close: {
    position: 'absolute',
    top: 0,
    right: 0,
    bottom: 0,
    width: 46,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 18,
  },
  icon: { width: 42, height: 42, borderRadius: 13, alignItems: 'center', justifyContent: 'center' },
  text: { flex: 1, minWidth: 0 },
  title: { color: colors.ink, fontSize: size.body, fontWeight: '800' },
  body: { color: colors.mute, fontSize: size.note, lineHeight: 18 },
  join: { backgroundColor: colors.live, borderRadius: 99, paddingHorizontal: 13, paddingVertical: 7 },
  joinText: { color: '#FFFFFF', fontWeight: '800', fontSize: 13 },
}));
