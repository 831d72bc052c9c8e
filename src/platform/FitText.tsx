import { Text } from 'react-native';
import type { FitTextProps } from '#/platform/fitText.types';

/** One line that shrinks rather than be cut. */
export const FitText = ({ least = 0.5, ...rest }: FitTextProps) => (
  <Text numberOfLines={1} adjustsFontSizeToFit minimumFontScale={least} {...rest} />
);
