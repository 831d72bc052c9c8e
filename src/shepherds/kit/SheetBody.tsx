import type { ReactNode } from 'react';
import { ScrollView, View } from 'react-native';
import { themed } from '#/core/theme';

/** What scrolls inside a sheet, and what stands still under it. */
export function SheetBody({ children, foot }: { children?: ReactNode; foot?: ReactNode }) {
  const styles = useStyles();
  return (
    <>
      <ScrollView
        keyboardShouldPersistTaps="handled"
        style={styles.scroll}
        contentContainerStyle={styles.body}
      >
        {children}
      </ScrollView>
      {foot && <View style={styles.foot}>{foot}</View>}
    </>
  );
}

const useStyles = themed(() => ({
  scroll: { flexGrow: 0, flexShrink: 1, marginHorizontal: -20 },
  body: { gap: 14, paddingHorizontal: 20, paddingVertical: 6 },
  foot: { gap: 10 },
}));
