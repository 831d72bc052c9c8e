import { Text } from 'react-native';
import { Icon } from '#/core/Icon';
import { Button, Card, useUi } from '#/core/kit';
import type { GoTo } from '#/core/navigation';
import { themed, useTheme } from '#/core/theme';

interface Props {
  goTo: GoTo;
  /** Completes "Sign in to …". */
  what: string;
  /** Where it stands: whoever has signed in comes back there. */
  section: string;
}

/** What guests see in place of a page for members. */
export function SignInFirst({ goTo, what, section }: Props) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  return (
    <Card style={styles.card}>
      <Icon name="person-circle" size={46} color={colors.primary} />
      <Text style={[ui.body, styles.text]}>Sign in to {what}.</Text>
      <Button
        title="Sign in"
        onPress={() => goTo('more', { section: 'member', after: section })}
        style={styles.button}
      />
    </Card>
  );
}

const useStyles = themed(() => ({
  card: { alignItems: 'center', gap: 12, paddingVertical: 26 },
  text: { textAlign: 'center' },
  button: { alignSelf: 'center' },
}));
