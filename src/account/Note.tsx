import { Heard } from '#/core/Heard';
import { useUi } from '#/core/kit';
import { useTheme } from '#/core/theme';

/** What went wrong, or well, read out as it appears. */
export function Note({ text, good }: { text?: string | null; good?: boolean }) {
  const ui = useUi();
  const { colors } = useTheme();
  if (!text) return null;
  return (
    <Heard role="alert" style={[ui.error, good && { color: colors.success }]}>
      {text}
    </Heard>
  );
}
