import { type ComponentProps, useRef } from 'react';
import { View } from 'react-native';
import { Heard } from '#/core/Heard';
import { Field, useUi } from '#/core/kit';
import { useTheme } from '#/core/theme';
import { isComposing } from '#/platform/cursor';
import type { Username } from '#/social/usernames';

type Shared = 'label' | 'value' | 'onChangeText' | 'maxLength' | 'ref';

interface Props extends Pick<ComponentProps<typeof Field>, Shared> {
  username: Username;
  /** Why it could not be saved. */
  problem?: string;
}

const plain = (text: string) => text.replace(/\s/g, '').toLowerCase();

/** A username while it is typed, with what is known of it underneath. */
export function UsernameField({ username, problem, value, onChangeText, ...input }: Props) {
  const ui = useUi();
  const { colors } = useTheme();
  const composing = useRef(false);
  const tones = { bad: colors.danger, good: '#1E9E5A', quiet: colors.mute };
  return (
    <View style={{ gap: 8 }}>
      <Field
        {...input}
        value={value}
        onChange={(event) => {
          composing.current = isComposing(event);
        }}
        // A word that changes while the keyboard composes it would be written once more.
        onChangeText={(text) => onChangeText(composing.current ? text : plain(text))}
        onBlur={() => plain(value) !== value && onChangeText(plain(value))}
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
