import { ActivityIndicator, Text, View } from 'react-native';
import { Failure } from '#/core/Failure';
import { Press, useUi } from '#/core/kit';
import type { Rows } from '#/core/rows';
import { themed, useTheme } from '#/core/theme';

interface Props {
  of: Pick<Rows<unknown[]>, 'data' | 'error' | 'reload'>;
  /** What an empty list says. */
  empty?: string;
}

/** What stands over or in place of a list: that it loads, that it is empty, or that it could not be read. */
export function ListState({ of: { data, error, reload }, empty }: Props) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  if (error)
    return (
      <View style={styles.failed}>
        <Failure text={error} />
        <Press onPress={reload} style={styles.again}>
          <Text style={ui.link}>Try again</Text>
        </Press>
      </View>
    );
  if (!data)
    return <ActivityIndicator color={colors.gold} accessibilityLabel="Loading" style={styles.wait} />;
  return data.length || !empty ? null : <Text style={[ui.mute, styles.empty]}>{empty}</Text>;
}

const useStyles = themed(() => ({
  failed: { alignItems: 'flex-start' },
  again: { justifyContent: 'center', minHeight: 44, paddingRight: 16 },
  wait: { marginVertical: 16 },
  empty: { paddingVertical: 8 },
}));
