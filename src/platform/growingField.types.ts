import type { Ref } from 'react';
import type { TextInput, TextInputProps } from 'react-native';

export interface GrowingFieldProps extends Omit<TextInputProps, 'multiline' | 'onLayout'> {
  ref?: Ref<TextInput>;
}
