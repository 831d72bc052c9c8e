import { LinearGradient } from 'expo-linear-gradient';
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { RoundIcon } from '#/bible/widgets/RoundIcon';
import { SideRow } from '#/bible/widgets/SideRow';
import { Icon, type IconName } from '#/core/Icon';
import { IconButton } from '#/core/kit';
import { GOLD } from '#/core/theme';

export interface Action {
  label: string;
  icon: IconName;
  color?: string;
  run(): void;
}

interface ActionBarProps {
  title: string;
  icon?: IconName;
  closeLabel: string;
  onClose(): void;
  actions: Action[];
  /** Stands between the head and the actions. */
  children: ReactNode;
}

/** A card that floats over the text while something in it is chosen. */
export function ActionBar({ title, icon, closeLabel, onClose, actions, children }: ActionBarProps) {
  return (
    <View style={styles.place}>
      <LinearGradient colors={['#4A1250', '#22042A']} start={[0, 0]} end={[1, 1]} style={styles.card}>
        <View style={styles.head}>
          {icon && <Icon name={icon} size={17} color={GOLD} />}
          <Text numberOfLines={1} style={styles.title}>
            {title}
          </Text>
          <IconButton
            icon="close"
            label={closeLabel}
            onPress={onClose}
            color="#FFFFFF"
            style={styles.close}
          />
        </View>
        {children}
        <View style={styles.wide}>
          <SideRow contentContainerStyle={styles.actions}>
            {actions.map(({ label, icon: sign, color, run }) => (
              <RoundIcon key={label} icon={sign} label={label} color={color} onPress={run} />
            ))}
          </SideRow>
        </View>
      </LinearGradient>
    </View>
  );
}

const styles = StyleSheet.create({
  place: {
    position: 'absolute',
    left: 14,
    right: 14,
    bottom: 14,
    alignItems: 'center',
    pointerEvents: 'box-none',
  },
  card: {
    width: '100%',
    maxWidth: 620,
    gap: 8,
    paddingHorizontal: 14,
    paddingTop: 10,
    paddingBottom: 13,
    borderRadius: 24,
    overflow: 'hidden',
    boxShadow: '0px 12px 34px rgba(12,2,14,0.4)',
  },
  head: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  title: { flex: 1, color: '#FFFFFF', fontSize: 16, lineHeight: 22, fontWeight: '800' },
  close: {
    width: 36,
    height: 36,
    borderRadius: 18,
    backgroundColor: 'rgba(255,255,255,0.13)',
    boxShadow: 'none',
  },
  wide: { marginHorizontal: -14 },
  actions: { flexGrow: 1, justifyContent: 'space-between', gap: 4, paddingHorizontal: 10 },
});
