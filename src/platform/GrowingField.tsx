import { TextInput } from 'react-native';
import type { GrowingFieldProps } from '#/platform/growingField.types';

/** A field of several lines that is as high as its text: on a phone each one is. */
export const GrowingField = (props: GrowingFieldProps) => <TextInput {...props} multiline />;
