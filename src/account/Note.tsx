import { Failure } from '#/core/Failure';
import { useTheme } from '#/core/theme';

/** What went wrong, or well, read out as it appears. */
export function Note({ text, good }: { text?: string | null; good?: boolean }) {
  const { colors } = useTheme();
  return <Failure text={text} style={good && { color: colors.success }} />;
}
