import { ActivityIndicator, StyleSheet, View } from 'react-native';
import type { IconName } from '#/core/Icon';
import { Button } from '#/core/kit';
import { useTheme } from '#/core/theme';

interface BusyButtonProps {
  title: string;
  /** In place of the title while the work runs. */
  busyTitle?: string;
  label?: string;
  icon?: IconName;
  busy: boolean;
  disabled: boolean;
  onPress(): void;
}

/** A button that says that its work is under way. */
export function BusyButton({ title, busyTitle = title, icon, busy, disabled, onPress }: BusyButtonProps) {
  const { colors } = useTheme();
  return (
    <View style={styles.busy}>
      <Button title={busy ? busyTitle : title} icon={icon} disabled={disabled} onPress={onPress} />
      {busy && <ActivityIndicator color={colors.accent} />}
    </View>
  );
}

const styles = StyleSheet.create({
  busy: { flexDirection: 'row', alignItems: 'center', gap: 12 },
});
