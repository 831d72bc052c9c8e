// @vitest-environment happy-dom
import { createEvent, fireEvent, render, screen } from '@testing-library/react';
import { Text } from 'react-native';
import { expect, test, vi } from 'vitest';
import { PenButton } from '#/assistant/PenButton';
import { Press } from '#/core/kit';

test('the second half of a double tap on the pen opens no note that lies under it', () => {
  const [notebook, note] = [vi.fn(), vi.fn()];
  render(
    <>
      <PenButton onPress={notebook} />
      <Press onPress={note}>
        <Text>Lamp</Text>
      </Press>
    </>,
  );
  const at = (type: 'mouseDown' | 'mouseUp' | 'click', target: Element, timeStamp: number) => {
    const event = createEvent[type](target, { button: 0, buttons: 1 });
    for (const [key, value] of Object.entries({ pageX: 330, pageY: 370, timeStamp }))
      Object.defineProperty(event, key, { value });
    fireEvent(target, event);
  };
  const pen = screen.getByLabelText('Open the notebook');
  at('mouseDown', pen, 1000);
  at('mouseUp', pen, 1050);
  at('click', screen.getByText('Lamp'), 1200);
  expect([notebook.mock.calls.length, note.mock.calls.length]).toEqual([1, 0]);
  at('click', screen.getByText('Lamp'), 2000);
  expect(note).toHaveBeenCalledTimes(1);
});
