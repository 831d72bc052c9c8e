import { LinearGradient } from 'expo-linear-gradient';
import type { ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { callStyles } from '#/calls/callStyles';
import { BACKDROP } from '#/calls/look';
import { GOLD } from '#/core/theme';

export const Backdrop = ({ children }: { children?: ReactNode }) => (
  <LinearGradient colors={BACKDROP} style={callStyles.fill}>
    {children}
  </LinearGradient>
);

export const Waiting = () => (
  <Backdrop>
    <View style={styles.whole}>
      <ActivityIndicator size="large" color={GOLD} aria-label="Connecting" />
    </View>
  </Backdrop>
);

const styles = StyleSheet.create({
  whole: { flex: 1, alignItems: 'center', justifyContent: 'center' },
});
