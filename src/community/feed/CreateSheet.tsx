import { LinearGradient } from 'expo-linear-gradient';
import { StyleSheet, Text, View } from 'react-native';
import { Icon, type IconName } from '#/core/Icon';
import { Press, useUi } from '#/core/kit';
import { BottomSheet } from '#/core/sheets';
import { atNight, GOLD } from '#/core/theme';

interface CreateBtnProps {
  icon: IconName;
  label: string;
  tint: readonly [string, string];
  onPress(): void;
}

/** One of the large buttons that share a row. */
export function CreateBtn({ icon, label, tint, onPress }: CreateBtnProps) {
  const ui = useUi();
  return (
    <Press aria-label={label} onPress={onPress} style={styles.create} held={styles.held}>
      <LinearGradient colors={tint} start={[0, 0]} end={[1, 1]} style={styles.square}>
        <Icon name={icon} size={28} color="#FFFFFF" />
      </LinearGradient>
      <Text style={[ui.label, styles.centre]}>{label}</Text>
    </Press>
  );
}

interface CreateProps {
  onVideo(): void;
  onStory(): void;
  onLive(): void;
  onClose(): void;
}

export const CreateSheet = atNight(({ onVideo, onStory, onLive, onClose }: CreateProps) => (
  <BottomSheet title="Create" onClose={onClose}>
    <View style={styles.buttons}>
      <CreateBtn icon="film" label="Video" tint={['#7A3BE0', '#F0477E']} onPress={onVideo} />
      <CreateBtn icon="add-circle" label="Story · 24h" tint={[GOLD, '#F0477E']} onPress={onStory} />
      <CreateBtn icon="radio" label="Go LIVE" tint={['#F23B3B', '#8E1414']} onPress={onLive} />
    </View>
  </BottomSheet>
));

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', gap: 10, paddingVertical: 10 },
  create: { flex: 1, alignItems: 'center', gap: 9 },
  square: { width: 66, height: 66, borderRadius: 22, alignItems: 'center', justifyContent: 'center' },
  centre: { textAlign: 'center' },
  held: { opacity: 0.7 },
});
