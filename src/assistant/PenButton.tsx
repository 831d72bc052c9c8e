import { StyleSheet } from 'react-native';
import { Floater } from '#/assistant/Floater';
import { Icon } from '#/core/Icon';
import { phone } from '#/core/keys';
import { useTheme } from '#/core/theme';
import { textShadow } from '#/platform/textShadow';

/** The pen over every screen: a tap opens the notebook. */
export function PenButton({ onPress }: { onPress(): void }) {
  const { colors } = useTheme();
  return (
    <Floater
      onPress={onPress}
      place={phone.penPlace}
      startY={0.52}
      label="Open the notebook"
      hint="Drag to move the pen"
    >
      <Icon name="pencil" size={34} color={colors.accent} style={styles.pen} />
    </Floater>
  );
}

const styles = StyleSheet.create({
  pen: {
    transform: [{ rotate: '-12deg' }],
    ...textShadow(3, 5, 'rgba(40,10,50,0.35)'),
  },
});
