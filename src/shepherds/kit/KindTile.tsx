import { View, type ViewStyle } from 'react-native';
import { Icon } from '#/core/Icon';
import { kindOf } from '#/shepherds/kinds';

/** The sign of a kind of unit, on its colour. */
export function KindTile({ kind, size: side = 42 }: { kind: string; size?: number }) {
  const { icon, tint } = kindOf(kind);
  const shape: ViewStyle = {
    width: side,
    height: side,
    borderRadius: side * 0.32,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: tint,
  };
  return (
    <View aria-hidden style={shape}>
      <Icon name={icon} size={side * 0.5} color="#FFFFFF" />
    </View>
  );
}
