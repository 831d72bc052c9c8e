import { useEffect, useState } from 'react';
import { StyleSheet, Text, type TextProps, View } from 'react-native';

/**
 * Words that come or change by themselves: what went wrong, what has been done, how many are chosen. Screen readers say
 * them at once. The phone's would not: it passes by the `aria-live` of a text, and by what "alert" means in a browser.
 */
export const Heard = (props: TextProps) => (
  <Text accessibilityLiveRegion={props.role === 'alert' ? 'assertive' : 'polite'} {...props} />
);

/** By then screen readers have taken the words: nobody shall meet them again behind the list. */
const TAKEN = 3000;

interface ToldProps {
  /** When it came, or how many there are: the words are said when this has grown. */
  at?: number;
  words?: string;
}

/**
 * Says what a list has just got: screen readers pass by that. Stands there from the beginning, as they speak only what
 * appears inside. A name and no text: the words are in the list already.
 */
export function Told({ at = 0, words }: ToldProps) {
  const [said, setSaid] = useState(at);
  useEffect(() => {
    const timer = setTimeout(() => setSaid(at), TAKEN);
    return () => clearTimeout(timer);
  }, [at]);
  return (
    <View aria-live="polite" style={styles.unseen}>
      {at > said ? <View key={at} accessible role="img" aria-label={words} style={styles.unseen} /> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  unseen: { position: 'absolute', width: 1, height: 1, overflow: 'hidden', pointerEvents: 'none' },
});
