import { Text } from 'react-native';
import { useAction } from '#/core/async';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { themed, useTheme } from '#/core/theme';
import type { TeachingRow } from '#/teaching/data';
import {
  type OfflineCopy,
  removeOffline,
  saveOffline,
  sizeText,
  useSaving,
} from '#/teaching/library/offline';

interface Props {
  item: TeachingRow;
  saved: OfflineCopy | undefined;
}

/** Keeps a recording on the phone, or lets it go. */
export function SaveBtn({ item, saved }: Props) {
  const styles = useStyles();
  const { colors } = useTheme();
  const share = useSaving(item.id);
  const action = useAction(() => (saved ? removeOffline(item.id) : saveOffline(item)));
  const [icon, color] = saved
    ? (['checkmark-circle', colors.success] as const)
    : action.error
      ? (['alert-circle-outline', colors.danger] as const)
      : (['download-outline', colors.primary] as const);
  return (
    <Press
      aria-label={saved ? 'Remove from this phone' : 'Save to listen offline'}
      disabled={share !== undefined}
      hitSlop={8}
      onPress={() => void action.go()}
      style={styles.button}
    >
      {share === undefined ? (
        <Icon name={icon} size={24} color={color} />
      ) : (
        <Text style={styles.share}>{Math.round(share * 100)}%</Text>
      )}
      {saved && saved.bytes > 0 && share === undefined ? (
        <Text style={styles.size}>{sizeText(saved.bytes)}</Text>
      ) : null}
    </Press>
  );
}

const useStyles = themed(({ colors }) => ({
  button: { alignItems: 'center', justifyContent: 'center', minWidth: 48, minHeight: 44 },
  share: { color: colors.ink, fontSize: 13, fontWeight: '800', fontVariant: ['tabular-nums'] },
  size: { color: colors.mute, fontSize: 10.5, lineHeight: 14 },
}));
