import { useState } from 'react';
import { Image, Pressable, ScrollView, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Icon, type TwinIcon } from '#/core/Icon';
import type { GoTo, ScreenKey } from '#/core/navigation';
import { colors, soft, themed } from '#/core/theme';
import { badgeText, TABS } from '#/shell/history';
import { useNotify } from '#/shell/notify';
import logo from '../../assets/logo.png';

interface ButtonProps {
  label: string;
  icon: TwinIcon;
  selected: boolean;
  bare?: boolean;
  badge?: string;
  onPress(): void;
}

function BarButton({ label, icon, selected, bare, badge, onPress }: ButtonProps) {
  const [focused, setFocused] = useState(false);
  const colour = selected ? colors.primary : colors.mute;
  return (
    <Pressable
      accessibilityRole="button"
      aria-selected={selected}
      accessibilityLabel={badge ? `${label}, ${badge} unread` : label}
      onPress={onPress}
      onFocus={() => setFocused(true)}
      onBlur={() => setFocused(false)}
      style={[styles.button, bare && styles.bare, focused && styles.focused]}
    >
      <View>
        <Icon name={selected ? icon : `${icon}-outline`} size={23} color={colour} />
        {badge ? (
          <View style={styles.badge}>
            <Text style={styles.badgeText}>{badge}</Text>
          </View>
        ) : null}
      </View>
      {!bare && (
        <Text numberOfLines={1} style={[styles.label, { color: colour }, selected && styles.labelOn]}>
          {label}
        </Text>
      )}
    </Pressable>
  );
}

function Tabs({ current, bare, goTo }: { current: ScreenKey; bare?: boolean; goTo: GoTo }) {
  const { chatUnread, dmUnread } = useNotify();
  return TABS.map(({ key, label, icon }) => (
    <BarButton
      key={key}
      label={label}
      icon={icon}
      bare={bare}
      selected={key === current}
      badge={key === 'chat' ? badgeText(chatUnread + dmUnread) : undefined}
      onPress={() => goTo(key)}
    />
  ));
}

export function TabBar({ current, goTo }: { current: ScreenKey; goTo: GoTo }) {
  const { bottom } = useSafeAreaInsets();
  return (
    <View style={[styles.bar, { paddingBottom: Math.max(bottom, 8) }]}>
      <View style={styles.tabs} role="navigation">
        <Tabs current={current} goTo={goTo} />
      </View>
    </View>
  );
}

export function SideRail({ current, short, goTo }: { current: ScreenKey; short: boolean; goTo: GoTo }) {
  const { bottom, left } = useSafeAreaInsets();
  return (
    <View style={[styles.rail, { paddingBottom: Math.max(bottom, short ? 4 : 10), marginLeft: left }]}>
      {!short && (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="Home"
          onPress={() => goTo('home')}
          style={styles.logo}
        >
          <Image source={logo} style={styles.logoPicture} />
        </Pressable>
      )}
      <ScrollView showsVerticalScrollIndicator={false} contentContainerStyle={styles.railTabs}>
        <Tabs current={current} bare={short} goTo={goTo} />
      </ScrollView>
      <BarButton
        label="Menu"
        icon="menu"
        bare={short}
        selected={current === 'more'}
        onPress={() => goTo('more')}
      />
    </View>
  );
}

const styles = themed(() => ({
  bar: { backgroundColor: colors.card, alignItems: 'center', paddingTop: 6, ...soft.bar() },
  tabs: { flexDirection: 'row', width: '100%', maxWidth: 640 },
  button: {
    flex: 1,
    minHeight: 46,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 3,
    borderRadius: 14,
    borderWidth: 2,
    borderColor: 'transparent',
  },
  bare: { minHeight: 40 },
  focused: { borderColor: colors.gold },
  label: { fontSize: 10.5, fontWeight: '600' },
  labelOn: { fontWeight: '800' },
  badge: {
    position: 'absolute',
    top: -5,
    left: 13,
    minWidth: 17,
    height: 17,
    borderRadius: 9,
    paddingHorizontal: 4,
    backgroundColor: colors.live,
    alignItems: 'center',
    justifyContent: 'center',
  },
  badgeText: { color: '#FFFFFF', fontSize: 10, fontWeight: '800' },
  rail: {
    width: 96,
    backgroundColor: colors.card,
    alignItems: 'stretch',
    paddingHorizontal: 8,
    ...soft.bar(),
  },
  railTabs: { gap: 6, paddingVertical: 6 },
  logo: { alignItems: 'center', paddingVertical: 12 },
  logoPicture: { width: 46, height: 46 },
}));
