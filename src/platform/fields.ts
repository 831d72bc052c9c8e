import type { TextInput } from 'react-native';

type Change = typeof TextInput.State.blurTextInput;

/**
 * A field that goes gives up the cursor first. React Native means to see to that, but looks for the field after it has
 * forgotten it (since 0.83): Android then puts the cursor into the first other field there is, and the keyboard stays.
 */
const fields: { blurTextInput: Change; unregisterInput: Change } =
  // biome-ignore lint/suspicious/noReactNativeDeepImports: nothing else leads to it.
  require('react-native/Libraries/Components/TextInput/TextInputState').default;
const forget = fields.unregisterInput;
fields.unregisterInput = (field) => {
  fields.blurTextInput(field);
  forget(field);
};
