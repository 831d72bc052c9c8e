import { Image } from 'react-native';
import logo from '../../assets/logo.png';

export function FestiveLogo({ size, label }: { size: number; label: string }) {
  return <Image source={logo} accessibilityLabel={label} style={{ width: size, height: size }} />;
}
