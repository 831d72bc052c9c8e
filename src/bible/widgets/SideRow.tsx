import { useState } from 'react';
import { PanResponder, ScrollView, type ScrollViewProps, View } from 'react-native';

/** For the view around a row that scrolls sideways: drags along it never switch tabs, not even at its ends. */
export function useSideways() {
  const [pan] = useState(() =>
    PanResponder.create({
      onMoveShouldSetPanResponder: (_, { dx, dy }) => Math.abs(dx) > 6 && Math.abs(dx) > Math.abs(dy),
      onPanResponderTerminationRequest: () => false,
      // The scrolling itself is done by the phone.
      onShouldBlockNativeResponder: () => false,
    }),
  );
  return pan.panHandlers;
}

/** A row that scrolls sideways. */
export const SideRow = (props: ScrollViewProps) => (
  <View {...useSideways()}>
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      {...props}
    />
  </View>
);
