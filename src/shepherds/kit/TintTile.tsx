import { View, type ViewStyle } from 'react-native';
import { Icon, type IconName } from '#/core/Icon';
import { useTheme } from '#/core/theme';

interface Props {
  icon: IconName;
  tint: string;
  size?: number;
  round?: boolean;
}

/** A sign in its colour, on a breath of it; on dark pages the other way round. */
export function TintTile({ icon, tint, size = 34, round }: Props) {
  const { dark } = useTheme();
  const shape: ViewStyle = {
    width: size,
    height: size,
    borderRadius: size * (round ? 0.5 : 0.32),
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: dark ? tint : `${tint}1F`,
  };
  return (
    <View aria-hidden style={shape}>
      <Icon name={icon} size={size * 0.52} color={dark ? '#FFFFFF' : tint} />
    </View>
  );
}
