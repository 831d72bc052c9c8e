import { useEffect } from 'react';
import { type StyleProp, Text, type TextStyle, View, type ViewStyle } from 'react-native';
import { Press } from '#/core/kit';
import { Layer, LEVELS } from '#/core/Layer';
import { Seal } from '#/core/Seal';
import { createStore } from '#/core/store';
import { VerifiedSheet } from '#/core/VerifiedSheet';

/** What the sheet about the seal is open for; `name` is empty when it speaks of no one in particular. */
const open = createStore<{ name: string } | null>(null);
const close = () => open.set(null);

let hosts = 0;

/** Opens the sheet that explains the seal; without its host there is nothing to open. */
export function showVerified(name?: string | null): void {
  if (hosts > 0) open.set({ name: name ?? '' });
}

/** Where that sheet appears; mounted once, at the root. */
export function VerifiedHost() {
  useEffect(() => {
    hosts++;
    return () => {
      hosts--;
      close();
    };
  }, []);
  const shown = open.use();
  if (!shown) return null;
  return (
    <Layer level={LEVELS.verified} onClose={close}>
      <VerifiedSheet key={shown.name} name={shown.name} onClose={close} />
    </Layer>
  );
}

interface VerifiedProps {
  size?: number;
  style?: StyleProp<ViewStyle>;
  name?: string | null;
}

export function Verified({ size = 16, style, name }: VerifiedProps) {
  return (
    <Press
      aria-label="Verified. Tap to learn more"
      onPress={() => showVerified(name)}
      // Padding that takes no room: `hitSlop` does nothing in a browser.
      style={[{ padding: 8, margin: -8, borderRadius: size }, style]}
    >
      <Seal size={size} />
    </Press>
  );
}

interface VerifiedNameProps {
  name: string;
  verified?: boolean | null;
  style?: StyleProp<TextStyle>;
  size?: number;
  gap?: number;
  onPress?(): void;
  /** What screen readers say of a name that can be pressed. */
  label?: string;
  numberOfLines?: number;
  /** In a row that opens something, a tap on the seal opens that too. */
  inRow?: boolean;
}

/** A member's name, with the seal when the church has confirmed the account. */
export function VerifiedName({
  name,
  verified,
  style,
  size = 16,
  gap = 5,
  onPress,
  label,
  numberOfLines = verified ? 1 : undefined,
  inRow = false,
}: VerifiedNameProps) {
  const words = (
    <Text
      {...(onPress && { role: 'button', onPress, 'aria-label': label })}
      numberOfLines={numberOfLines}
      style={[style, verified && { flexShrink: 1 }]}
    >
      {name}
    </Text>
  );
  if (!verified) return words;
  // The name and the seal are buttons beside one another: a button can't hold a button.
  return (
    <View
      aria-label={onPress ? undefined : `${name}, verified`}
      style={{ flexDirection: 'row', alignItems: 'center', gap, maxWidth: '100%' }}
    >
      {words}
      {inRow ? <Seal size={size} /> : <Verified size={size} name={name} />}
    </View>
  );
}
