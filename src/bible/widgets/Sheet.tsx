import type { ReactNode } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { BottomSheet } from '#/core/sheets';
import { useTheme } from '#/core/theme';

interface Props {
  visible: boolean;
  onClose(): void;
  /** Up to four fifths of the screen. The content brings its own scrolling view. */
  tall?: boolean;
  /** What screen readers call it. */
  label?: string;
  children?: ReactNode;
}

/** A sheet of the reader; its content is built anew on every opening. */
export function Sheet({ visible, onClose, tall, label, children }: Props) {
  const { colors } = useTheme();
  if (!visible) return null;
  return (
    <BottomSheet
      list
      onClose={onClose}
      label={label}
      max={tall ? 0.8 : undefined}
      style={{ backgroundColor: colors.bg }}
    >
      {children}
    </BottomSheet>
  );
}

/** The part of a sheet that scrolls when the screen is too low for it. */
export const SheetScroll = ({ children }: { children: ReactNode }) => (
  <ScrollView
    style={styles.scroll}
    contentContainerStyle={styles.content}
    keyboardShouldPersistTaps="handled"
    showsVerticalScrollIndicator={false}
  >
    {children}
  </ScrollView>
);

const styles = StyleSheet.create({
  // Out to the sheet's edges, which leaves room for shadows.
  scroll: { flexGrow: 0, flexShrink: 1, marginHorizontal: -20 },
  content: { gap: 12, paddingHorizontal: 20, paddingVertical: 4 },
});
