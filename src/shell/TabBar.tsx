import { memo } from 'react';
import { Image, ScrollView, type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Icon, type TwinIcon } from '#/core/Icon';
import { Count, countText, Press } from '#/core/kit';
import type { GoTo } from '#/core/navigation';
import type { ScreenKey } from '#/core/places';
import { themed, useTheme } from '#/core/theme';
import { allUnread, unread } from '#/notices/unread';
import { TABS } from '#/shell/screens';
import logo from '../../assets/logo.png';

interface ButtonProps {
  to: ScreenKey;
  goTo: GoTo;
  label: string;
  icon: TwinIcon;
  selected: boolean;
  /** Without its label, where there is no height for it. */
  bare?: boolean;
  unread?: number;
  style?: StyleProp<ViewStyle>;
}

const BarButton = memo(function BarButton({
  to,
  goTo,
  label,
  icon,
  selected,
  bare,
  unread = 0,
  style,
}: ButtonProps) {
  const styles = useStyles();
  const { colors } = useTheme();
  const colour = selected ? colors.primary : colors.mute;
  return (
    <Press
      aria-current={selected ? 'page' : undefined}
      aria-label={unread ? `${label}, ${countText(unread)} unread` : label}
      onPress={() => goTo(to)}
      style={[styles.button, bare && styles.bare, style]}
    >
      <View>
        <Icon name={selected ? icon : `${icon}-outline`} size={23} color={colour} />
        <Count of={unread} size={17} style={styles.badge} />
      </View>
      {!bare && (
        <Text
          numberOfLines={1}
          maxFontSizeMultiplier={1.15}
          style={[styles.label, { color: colour }, selected && styles.labelOn]}
        >
          {label}
        </Text>
      )}
    </Press>
  );
});

interface TabsProps {
  current: ScreenKey;
  bare?: boolean;
  goTo: GoTo;
  style?: StyleProp<ViewStyle>;
}

function Tabs({ current, bare, goTo, style }: TabsProps) {
  const news = unread.use(allUnread);
  return TABS.map(({ key, label, icon }) => (
    <BarButton
      key={key}
      to={key}
      goTo={goTo}
      label={label}
      icon={icon}
      bare={bare}
      selected={key === current}
      unread={key === 'chat' ? news : undefined}
      style={style}
    />
  ));
}

export const TabBar = memo(function TabBar({ current, goTo }: { current: ScreenKey; goTo: GoTo }) {
  const styles = useStyles();
  const { bottom } = useSafeAreaInsets();
  return (
    <View style={[styles.bar, { paddingBottom: Math.max(bottom, 8) }]}>
      <View style={styles.tabs} role="navigation">
        <Tabs current={current} goTo={goTo} style={styles.tab} />
      </View>
    </View>
  );
});

export function SideRail({ current, short, goTo }: { current: ScreenKey; short: boolean; goTo: GoTo }) {
  const styles = useStyles();
  const { bottom, left } = useSafeAreaInsets();
  return (
    <View
      role="navigation"
      style={[
        styles.rail,
        { width: 96 + left, paddingLeft: 8 + left, paddingBottom: Math.max(bottom, short ? 4 : 10) },
      ]}
    >
      {!short && (
        <Press aria-label="Home" onPress={() => goTo('home')} style={styles.logo}>
          <Image source={logo} style={styles.logoPicture} />
        </Press>
      )}
      <ScrollView
        showsVerticalScrollIndicator={false}
        contentContainerStyle={[styles.railTabs, short && styles.close]}
      >
        <Tabs current={current} bare={short} goTo={goTo} />
      </ScrollView>
      <BarButton to="more" goTo={goTo} label="Menu" icon="menu" bare={short} selected={current === 'more'} />
    </View>
  );
}

const useStyles = themed(({ colors, soft }) => ({
  bar: { backgroundColor: colors.card, alignItems: 'center', paddingTop: 6, ...soft.bar() },
  tabs: { flexDirection: 'row', width: '100%', maxWidth: 640 },
  button: {
    minHeight: 50,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 3,
    borderRadius: 14,
  },
  bare: { minHeight: 40 },
  tab: { flex: 1 },
  // The longest names reach over into the room that their short neighbours leave.
  label: { marginHorizontal: -6, fontSize: 10.5, fontWeight: '600' },
  labelOn: { fontWeight: '800' },
  badge: { position: 'absolute', top: -5, left: 13 },
  rail: { paddingRight: 8, backgroundColor: colors.card, ...soft.bar() },
  railTabs: { gap: 6, paddingVertical: 6 },
  close: { gap: 2, paddingBottom: 2 },
  logo: { alignItems: 'center', paddingVertical: 12 },
  logoPicture: { width: 46, height: 46 },
}));
