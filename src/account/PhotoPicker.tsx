import { Text, View } from 'react-native';
import { Avatar } from '#/core/Avatar';
import { Icon } from '#/core/Icon';
import { Button, Press, useUi } from '#/core/kit';
import { themed } from '#/core/theme';

interface Props {
  /** A picture on this phone; goes before `path`, the stored one. */
  uri?: string | null;
  path?: string | null;
  name?: string;
  busy?: boolean;
  onPick(camera: boolean): void;
}

export function PhotoPicker({ uri, path, name, busy, onPick }: Props) {
  const styles = useStyles();
  const ui = useUi();
  return (
    <View style={styles.row}>
      <View>
        <Avatar uri={uri} path={path} name={name || 'Me'} size={84} />
        <Press
          aria-label="Choose a profile picture"
          disabled={busy}
          onPress={() => onPick(false)}
          style={styles.badge}
        >
          <View style={styles.camera}>
            <Icon name="camera" size={16} color="#1B0320" />
          </View>
        </Press>
      </View>
      <View style={styles.words}>
        <Text style={ui.strong}>Profile picture</Text>
        <Text style={ui.mute}>
          {busy ? 'Saving your picture…' : 'Shown next to your messages in the live chat and in meetings.'}
        </Text>
      </View>
      <View style={styles.buttons}>
        <Button
          title="Choose photo"
          outline
          disabled={busy}
          onPress={() => onPick(false)}
          style={styles.button}
        />
        <Button
          title="Take selfie"
          outline
          disabled={busy}
          onPress={() => onPick(true)}
          style={styles.button}
        />
      </View>
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 14 },
  // As large as a finger around a small sign, over the lower right of the picture.
  badge: {
    position: 'absolute',
    right: -10,
    bottom: -10,
    width: 46,
    height: 46,
    borderRadius: 23,
    alignItems: 'center',
    justifyContent: 'center',
  },
  camera: {
    width: 30,
    height: 30,
    borderRadius: 15,
    borderWidth: 2,
    borderColor: colors.card,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.gold,
  },
  words: { flex: 1, minWidth: 150, gap: 3 },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 10, width: '100%' },
  button: { flexGrow: 1, paddingHorizontal: 14 },
}));
