import { Text } from 'react-native';
import { ui } from '#/core/kit';
import { colors } from '#/core/theme';

/** What went wrong, or well, read out as it appears. */
export function Note({ text, good }: { text?: string | null; good?: boolean }) {
  if (!text) return null;
  return (
    <Text role="alert" style={[ui.error, good && { color: colors.success }]}>
      {text}
    </Text>
  );
}
