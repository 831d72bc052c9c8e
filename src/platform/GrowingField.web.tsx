import { useImperativeHandle, useLayoutEffect, useRef } from 'react';
import { TextInput, type TextInputContentSizeChangeEvent } from 'react-native';
import type { GrowingFieldProps } from '#/platform/growingField.types';

export function GrowingField({ ref, onContentSizeChange, ...input }: GrowingFieldProps) {
  const own = useRef<TextInput>(null);
  useImperativeHandle(ref, () => own.current!);
  const fit = () => {
    const field = own.current as unknown as HTMLTextAreaElement;
    // Measured on a copy: if the field itself shrank for a moment, the list above it would lose its place.
    const copy = field.cloneNode() as HTMLTextAreaElement;
    copy.value = field.value;
    copy.style.cssText += `;position:absolute;visibility:hidden;width:${field.offsetWidth}px;height:0;min-height:0`;
    field.after(copy);
    const contentSize = { width: copy.scrollWidth, height: copy.scrollHeight };
    field.style.height = `${contentSize.height}px`;
    copy.remove();
    // Not before the new text is drawn, as the browser's own field does: whatever is drawn anew for it would take up the
    // text from before the letter, and lose the cursor.
    onContentSizeChange?.({ nativeEvent: { contentSize } } as TextInputContentSizeChangeEvent);
  };
  useLayoutEffect(fit, [input.value]);
  return <TextInput {...input} ref={own} multiline onLayout={fit} />;
}
