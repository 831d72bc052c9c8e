import { Image, type ImageStyle, type StyleProp, View, type ViewStyle } from 'react-native';
import { artNamed } from './pictures';

interface Props {
  name: string;
  size: number;
  style?: StyleProp<ViewStyle & ImageStyle>;
}

/** A picture by its name; an unknown one keeps its room. Who draws it says what it shows. */
export function Art({ name, size, style }: Props) {
  const source = artNamed(name);
  const box = { width: size, height: size };
  return source ? (
    <Image source={source} resizeMode="contain" aria-hidden style={[box, style]} />
  ) : (
    <View style={[box, style]} />
  );
}
