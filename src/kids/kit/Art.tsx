import { type ImageStyle, type StyleProp, View } from 'react-native';
import { Picture } from '#/core/Picture';
import { artNamed } from '#/kids/kit/pictures';

interface Props {
  name: string;
  size: number;
  style?: StyleProp<ImageStyle>;
}

/** A picture by its name; an unknown one keeps its room. Who draws it says what it shows. */
export function Art({ name, size, style }: Props) {
  const source = artNamed(name);
  const box = { width: size, height: size };
  return source ? <Picture source={source} fit="contain" style={[box, style]} /> : <View style={box} />;
}
