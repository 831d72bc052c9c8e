import { StyleSheet, Text, View } from 'react-native';
import { Icon, type IconName } from '#/core/Icon';
import { Button, useUi } from '#/core/kit';
import { useTheme } from '#/core/theme';

interface Props {
  icon: IconName;
  title: string;
  text: string;
  action: string;
  onAction(): void;
}

/** In place of videos: why there are none, and the one thing to do about it. */
export function FeedEmpty({ icon, title, text, action, onAction }: Props) {
  const ui = useUi();
  const { colors } = useTheme();
  return (
    <View style={styles.middle}>
      <View style={[styles.ring, { borderColor: colors.gold }]}>
        <Icon name={icon} size={38} color={colors.gold} />
      </View>
      <Text role="heading" style={ui.emptyTitle}>
        {title}
      </Text>
      <Text style={[ui.emptyText, styles.text]}>{text}</Text>
      <Button look="gold" title={action} onPress={onAction} />
    </View>
  );
}

const styles = StyleSheet.create({
  middle: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 14, padding: 32 },
  ring: {
    width: 86,
    height: 86,
    borderRadius: 43,
    borderWidth: 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
  text: { maxWidth: 320, marginBottom: 6 },
});
