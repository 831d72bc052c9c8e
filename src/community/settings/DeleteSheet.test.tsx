// @vitest-environment happy-dom
import { act, fireEvent, render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';

vi.mock('#/community/settings/data', () => ({ deleteAccount: () => new Promise(() => {}) }));

import { DeleteSheet } from '#/community/settings/DeleteSheet';
import { LayerHost } from '#/core/Layer';
import { closeTopLayer } from '#/core/navigation';

test('nothing closes the sheet of an account that is being deleted', async () => {
  vi.useFakeTimers();
  const onClose = vi.fn();
  render(
    <>
      <DeleteSheet onClose={onClose} onGone={() => {}} />
      <LayerHost />
    </>,
  );
  fireEvent.change(screen.getByPlaceholderText('DELETE'), { target: { value: 'DELETE' } });
  const leave = () => {
    for (const name of ['Cancel', 'Close']) fireEvent.click(screen.getByRole('button', { name }));
    act(() => void closeTopLayer());
    act(() => vi.advanceTimersByTime(1000));
    return onClose.mock.calls.length;
  };
  await act(async () => fireEvent.click(screen.getByRole('button', { name: 'Delete my account' })));
  expect(leave()).toBe(0);
});
