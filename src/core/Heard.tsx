import { Text, type TextProps } from 'react-native';

/**
 * Words that come or change by themselves: what went wrong, what has been done, how many are chosen. Screen readers say
 * them at once. The phone's would not: it passes by the `aria-live` of a text, and by what "alert" means in a browser.
 */
export const Heard = (props: TextProps) => (
  <Text accessibilityLiveRegion={props.role === 'alert' ? 'assertive' : 'polite'} {...props} />
);
