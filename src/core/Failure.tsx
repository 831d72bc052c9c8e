import type { StyleProp, TextStyle } from 'react-native';
import { Heard } from '#/core/Heard';
import { useUi } from '#/core/kit';

interface Props {
  /** A sentence for the member; without one nothing is drawn. */
  text?: string | null | false;
  style?: StyleProp<TextStyle>;
}

/** What went wrong, below what was tried. Screen readers say it at once. */
export function Failure({ text, style }: Props) {
  const ui = useUi();
  if (!text) return null;
  return (
    <Heard role="alert" style={[ui.error, style]}>
      {text}
    </Heard>
  );
}
