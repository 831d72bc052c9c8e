import { Text, View } from 'react-native';
import { Icon } from '#/core/Icon';
import { Button, useUi } from '#/core/kit';
import { GOLD, themed } from '#/core/theme';
import { useFocusInside } from '#/platform/focus';

const EXPLAIN =
  'To send a nearby place or your location, allow Halvo Orvane to use your location. It is only used when you choose to send it or share your live location, and only the people in this chat see it.';
const DENIED =
  'Location is turned off for Halvo Orvane. To send a place or your location, allow location for Halvo Orvane in your phone’s Settings › Apps › Halvo Orvane › Permissions.';

interface Props {
  /** The phone has said no, and would not ask again. */
  denied: boolean;
  onClose(): void;
  onContinue(): void;
}

/** Says why before the phone asks, over the dimmed page. */
export function AskLocation({ denied, onClose, onContinue }: Props) {
  const ui = useUi();
  const styles = useStyles();
  const inside = useFocusInside<View>('Your location');
  return (
    <View style={styles.scrim}>
      <View
        ref={inside}
        role="alertdialog"
        aria-modal
        aria-label="Your location"
        style={[ui.card, styles.card]}
      >
        <View style={styles.sign}>
          <Icon name="location" size={30} color="#1B0320" />
        </View>
        <Text style={[ui.body, styles.text]}>{denied ? DENIED : EXPLAIN}</Text>
        <View style={styles.buttons}>
          <Button outline title="Not now" onPress={onClose} style={styles.button} />
          {denied ? null : <Button title="Continue" onPress={onContinue} style={styles.button} />}
        </View>
      </View>
    </View>
  );
}

const useStyles = themed(() => ({
  scrim: {
    position: 'absolute',
    top: 0,
    right: 0,
    bottom: 0,
    left: 0,
    alignItems: 'center',
    justifyContent: 'center',
    padding: 24,
    backgroundColor: 'rgba(12,2,14,0.55)',
  },
  card: { width: '100%', maxWidth: 420, gap: 16, padding: 22, boxShadow: 'none' },
  sign: {
    alignSelf: 'center',
    width: 60,
    height: 60,
    borderRadius: 30,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: GOLD,
  },
  text: { textAlign: 'center' },
  buttons: { flexDirection: 'row', gap: 12 },
  button: { flex: 1, alignSelf: 'auto', paddingHorizontal: 10 },
}));
