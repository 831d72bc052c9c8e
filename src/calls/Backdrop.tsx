import { LinearGradient } from 'expo-linear-gradient';
import type { ReactNode } from 'react';
import { callStyles } from '#/calls/callStyles';
import { BACKDROP } from '#/calls/look';

export const Backdrop = ({ children }: { children?: ReactNode }) => (
  <LinearGradient colors={BACKDROP} style={callStyles.fill}>
    {children}
  </LinearGradient>
);
