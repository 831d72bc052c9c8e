import type { ComponentProps } from 'react';
import { View } from 'react-native';
import { Heard } from '#/core/Heard';
import { Field, useUi } from '#/core/kit';
import { useTheme } from '#/core/theme';
import type { Username } from '#/social/usernames';

interface Props extends Pick<ComponentProps<typeof Field>, 'label' | 'value' | 'onChangeText' | 'ref'> {
  username: Username;
  /** Why it could not be saved. */
  problem?: string;
}

/** A username while it is typed, with what is known of it underneath. */
export function UsernameField({ username, problem, ...input }: Props) {
  const ui = useUi();
  const { colors } = useTheme();
  const tones = { bad: colors.danger, good: '#1E9E5A', quiet: colors.mute };
  return (
    <View style={{ gap: 8 }}>
      <Field
        {...input}
        placeholder="@yourname"
        autoCapitalize="none"
        autoCorrect={false}
        autoComplete="username-new"
      />
      {problem || username.line ? (
        <Heard style={[ui.mute, { color: tones[problem ? 'bad' : username.tone], fontWeight: '700' }]}>
          {problem || username.line}
        </Heard>
      ) : null}
    </View>
  );
}
