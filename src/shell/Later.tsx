import { Image, Text, View } from 'react-native';
import { Button, ui } from '#/core/kit';
import type { ScreenProps } from '#/core/navigation';
import { themed } from '#/core/theme';
import emblem from '../../assets/emblem.png';

/** Stands where an area of the app isn't there yet. */
export function Later({ goBack }: ScreenProps) {
  return (
    <View style={styles.page}>
      <Image source={emblem} style={styles.emblem} />
      <Text style={ui.emptyTitle} accessibilityRole="header">
        Coming soon
      </Text>
      <Text style={ui.emptyText}>We’re still building this part of the app.</Text>
      <Button title="Go back" onPress={() => goBack()} outline />
    </View>
  );
}

const styles = themed(() => ({
  page: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: 32, gap: 12 },
  emblem: { width: 92, height: 92, opacity: 0.9 },
}));
