import { useImperativeHandle, useLayoutEffect, useRef } from 'react';
import { TextInput } from 'react-native';
import type { GrowingFieldProps } from '#/platform/growingField.types';

export function GrowingField({ ref, ...input }: GrowingFieldProps) {
  const own = useRef<TextInput>(null);
  useImperativeHandle(ref, () => own.current!);
  const fit = () => {
    const field = own.current as unknown as HTMLTextAreaElement;
    // Measured on a copy: if the field itself shrank for a moment, the list above it would lose its place.
    const copy = field.cloneNode() as HTMLTextAreaElement;
    copy.value = field.value;
    copy.style.cssText += `;position:absolute;visibility:hidden;width:${field.offsetWidth}px;height:0;min-height:0`;
    field.after(copy);
    field.style.height = `${copy.scrollHeight}px`;
    copy.remove();
  };
  useLayoutEffect(fit, [input.value]);
  return <TextInput {...input} ref={own} multiline onLayout={fit} />;
}
