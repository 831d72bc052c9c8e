import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { Icon, type IconName } from '#/core/Icon';
import { useUi } from '#/core/kit';
import { GOLD, themed } from '#/core/theme';

interface NothingProps {
  icon?: IconName;
  title: string;
  text?: string;
  /** What to do about it. */
  children?: ReactNode;
}

/** In place of a list without rows. */
export function Nothing({ icon = 'documents-outline', title, text, children }: NothingProps) {
  const styles = useStyles();
  const ui = useUi();
  return (
    <View style={styles.nothing}>
      <View style={styles.sign}>
        <Icon name={icon} size={28} color={GOLD} />
      </View>
      <Text style={ui.emptyTitle}>{title}</Text>
      {text ? <Text style={ui.emptyText}>{text}</Text> : null}
      {children}
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  nothing: { alignItems: 'center', gap: 8, paddingVertical: 18, paddingHorizontal: 10 },
  sign: {
    width: 60,
    height: 60,
    marginBottom: 4,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 20,
    backgroundColor: colors.raised,
  },
}));
