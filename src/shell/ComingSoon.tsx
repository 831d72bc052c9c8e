import { useEffect } from 'react';
import { Image, Text, View } from 'react-native';
import { Button, useUi } from '#/core/kit';
import { themed } from '#/core/theme';
import { onBack } from '#/platform/back';
import emblem from '../../assets/emblem.png';

interface Props {
  goBack?(): boolean;
  /** In place of `goBack`, for screens that stand without the bars and see to the back button themselves. */
  onExit?(): void;
}

/** Stands where an area of the app isn't there yet. */
export function ComingSoon({ goBack, onExit }: Props) {
  const styles = useStyles();
  const ui = useUi();
  useEffect(() => {
    if (!onExit) return;
    return onBack(() => {
      onExit();
      return true;
    });
  }, [onExit]);
  return (
    <View style={styles.page}>
      <Image source={emblem} style={styles.emblem} />
      <Text role="heading" style={ui.emptyTitle}>
        Coming soon
      </Text>
      <Text style={ui.emptyText}>We’re still building this part of the app.</Text>
      <Button title="Go back" onPress={() => (onExit ?? goBack)?.()} outline style={styles.back} />
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  page: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 12,
    padding: 32,
    backgroundColor: colors.bg,
  },
  emblem: { width: 92, height: 92, opacity: 0.9 },
  back: { alignSelf: 'center' },
}));
