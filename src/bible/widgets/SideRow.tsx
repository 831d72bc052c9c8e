import { type Ref, useState } from 'react';
import { PanResponder, ScrollView, type ScrollViewProps, View } from 'react-native';

interface Props extends ScrollViewProps {
  ref?: Ref<ScrollView>;
}

/** A row that scrolls sideways. Drags along it stay its own: they never switch tabs, not even at its ends. */
export function SideRow({ ref, ...rest }: Props) {
  const [pan] = useState(() =>
    PanResponder.create({
      onMoveShouldSetPanResponder: (_, { dx, dy }) => Math.abs(dx) > 6 && Math.abs(dx) > Math.abs(dy),
      onPanResponderTerminationRequest: () => false,
      // The scrolling itself is done by the phone.
      onShouldBlockNativeResponder: () => false,
    }),
  );
  return (
    <View {...pan.panHandlers}>
      <ScrollView
        ref={ref}
        horizontal
        showsHorizontalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
        {...rest}
      />
    </View>
  );
}
