import { ActivityIndicator, Image, Text, View } from 'react-native';
import { startGoogle, stopGoogle, useGoogle } from '#/account/google';
import { Press, useUi } from '#/core/kit';
import { hasBackend } from '#/core/settings';
import { radius, size, themed } from '#/core/theme';
import mark from '../../assets/google-g.png';

interface Props {
  label?: string;
  /** Gets every message, and the empty one at a press. */
  onError(message: string): void;
}

export function GoogleButton({ label = 'Continue with Google', onError }: Props) {
  const styles = useStyles();
  const ui = useUi();
  const { busy, waiting } = useGoogle(onError);
  if (!hasBackend) return null;
  const start = () => {
    onError('');
    startGoogle();
  };
  return (
    <View style={styles.box}>
      <Press onPress={start} disabled={busy} style={styles.button} held={styles.held}>
        {busy ? (
          <ActivityIndicator size={22} color="#4285F4" />
        ) : (
          <Image source={mark} style={styles.mark} accessible={false} />
        )}
        <Text style={styles.label}>{busy ? 'Finishing Google sign-in…' : label}</Text>
      </Press>
      {waiting && (
        <Press onPress={stopGoogle} style={styles.cancel}>
          <Text style={ui.link}>Cancel</Text>
        </Press>
      )}
    </View>
  );
}

export function OrLine() {
  const styles = useStyles();
  const ui = useUi();
  return (
    <View style={styles.or}>
      <View style={styles.line} />
      <Text style={ui.mute}>or with email</Text>
      <View style={styles.line} />
    </View>
  );
}

const useStyles = themed(({ colors, soft }) => ({
  box: { gap: 8 },
  button: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 12,
    minHeight: 52,
    paddingHorizontal: 20,
    borderWidth: 1,
    borderColor: colors.line,
    borderRadius: radius.pill,
    backgroundColor: '#FFFFFF',
    ...soft.up(3),
  },
  held: { backgroundColor: '#F1F3F4' },
  mark: { width: 22, height: 22 },
  label: { flexShrink: 1, color: '#3C4043', fontSize: size.strong, lineHeight: 21, fontWeight: '700' },
  cancel: { alignSelf: 'center', justifyContent: 'center', minHeight: 44, paddingHorizontal: 20 },
  or: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  line: { flex: 1, height: 1, backgroundColor: colors.line },
}));
