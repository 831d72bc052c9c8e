// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Confirm } from '#/core/Confirm';
import { Form } from '#/core/Held';
import { Button, Card, Input } from '#/core/kit';
import { Layer, LayerHost, LEVELS } from '#/core/Layer';
import { keyboard } from '#/core/layout';
import { closeTopLayer } from '#/core/navigation';
import { PopMenu } from '#/core/PopMenu';
import { BottomSheet, FadeLayer } from '#/core/sheets';
import { useFocusInside } from '#/platform/focus';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

const show = (layer: ReactNode) =>
  render(
    <>
      {layer}
      <LayerHost />
    </>,
  );
const wait = (ms: number) => act(() => vi.advanceTimersByTime(ms));

test('a menu leaves out empty entries, closes at once and acts a moment later', () => {
  const done: string[] = [];
  const item = (text: string) => ({ icon: 'search' as const, text, fn: () => done.push(text) });
  show(<PopMenu items={[item('Find'), false, '-', item('Mute')]} onClose={() => done.push('closed')} />);
  expect(screen.getAllByRole('menuitem')).toHaveLength(2);
  expect(screen.getAllByRole('separator')).toHaveLength(1);

  fireEvent.click(screen.getByRole('menuitem', { name: 'Mute' }));
  wait(119);
  expect(done).toEqual(['closed']);
  wait(1);
  expect(done).toEqual(['closed', 'Mute']);
  act(() => void closeTopLayer());
  expect(done).toEqual(['closed', 'Mute', 'closed']);
});

function Page() {
  const inside = useFocusInside<View>('Page');
  return (
    <Layer>
      <View ref={inside} role="dialog" />
    </Layer>
  );
}

test('what opens over the screen takes the keyboard along, and gives it back', () => {
  const app = (open: boolean) => (
    <>
      <View role="button" tabIndex={0} />
      {open && <Page />}
      <LayerHost />
    </>
  );
  const { rerender } = render(app(false));
  const focused = () => document.activeElement?.getAttribute('role');
  screen.getByRole('button').focus();
  rerender(app(true));
  expect(focused()).toBe('dialog');
  rerender(app(false));
  expect(focused()).toBe('button');
});

test('a question closes before it acts, and cancels by button or back', () => {
  const done: string[] = [];
  const ask = { title: 'Leave the group?', fn: () => done.push('left') };
  const question = (asked: typeof ask | null) => (
    <>
      <Confirm ask={asked} onClose={() => done.push('closed')} />
      <LayerHost />
    </>
  );
  const { rerender } = render(question(ask));
  fireEvent.click(screen.getByRole('button', { name: 'OK' }));
  expect(done).toEqual(['closed', 'left']);
  fireEvent.click(screen.getByRole('button', { name: 'Cancel' }));
  act(() => void closeTopLayer());
  expect(done).toEqual(['closed', 'left', 'closed', 'closed']);
  rerender(question(null));
  expect(screen.queryByText('Leave the group?')).toBeNull();
  expect(closeTopLayer()).toBe(false);
});

test('a question lies over the page that asks it, however high that lies', () => {
  show(
    <FadeLayer level={LEVELS.welcome}>
      <Text role="heading">Welcome</Text>
      <Confirm ask={{ title: 'Leave?', fn() {} }} onClose={() => {}} />
    </FadeLayer>,
  );
  const shown = screen.getAllByRole('heading').map((each) => each.textContent);
  expect(shown).toEqual(['Welcome', 'Leave?']);
});

test('a sheet slides out before it closes, once, and also while something is being sent', () => {
  const onClose = vi.fn();
  show(
    <BottomSheet title="New folder" onClose={onClose}>
      <Button title="Create" busy onPress={() => {}} />
    </BottomSheet>,
  );
  fireEvent.click(screen.getByRole('button', { name: 'Close' }));
  act(() => void closeTopLayer());
  wait(1000);
  expect(onClose).toHaveBeenCalledOnce();

  // The owner has kept the sheet open, so it can be closed once more.
  act(() => void closeTopLayer());
  wait(1000);
  expect(onClose).toHaveBeenCalledTimes(2);
});

test('a sheet that sends what can’t be taken back stays, whatever is tapped', () => {
  const onClose = vi.fn();
  const sheet = (held: boolean | 'back') => (
    <>
      <BottomSheet title="Delete it?" held={held} onClose={onClose} />
      <LayerHost />
    </>
  );
  const { rerender } = render(sheet(true));
  const close = (back: boolean) => {
    if (back) act(() => void closeTopLayer());
    else fireEvent.click(screen.getByRole('button', { name: 'Close' }));
    wait(1000);
    return onClose.mock.calls.length;
  };
  expect([close(false), close(true)]).toEqual([0, 0]);
  rerender(sheet('back'));
  expect([close(false), close(true)]).toEqual([0, 1]);
});

test('what is being sent holds the form around it but for the ways out, and nothing else', () => {
  const done: string[] = [];
  const form = (name: string, busy: boolean) => (
    <Form key={name}>
      <Input aria-label={name} />
      <Card>
        {['Keep', 'Cancel'].map((title) => (
          <Button key={title} title={title} onPress={() => done.push(`${title} ${name}`)} />
        ))}
      </Card>
      <Button title="Send" turns busy={busy} onPress={() => {}} />
    </Form>
  );
  const forms = (sending: boolean) => [form('prayer', sending), form('name', false)];
  const { rerender } = render(forms(false));
  for (const sending of [false, true]) {
    rerender(forms(sending));
    for (const button of screen.getAllByRole('button', { name: /^[KC]/ })) fireEvent.click(button);
    const closed = screen.getAllByRole('textbox').map((field) => (field as HTMLInputElement).readOnly);
    expect(closed).toEqual([sending, false]);
  }
  const all = ['Keep prayer', 'Cancel prayer', 'Keep name', 'Cancel name'];
  expect(done).toEqual([...all, ...all.slice(1)]);
});

test('a tap beside a sheet puts the keyboard away, and only the next one closes what was being typed', () => {
  const onClose = vi.fn();
  show(<BottomSheet onClose={onClose} />);
  wait(1000);
  const beside = document.querySelector('[aria-hidden][tabindex]')!;
  for (const up of [true, false]) {
    keyboard.set({ up, height: 0 });
    fireEvent.click(beside);
    wait(1000);
    expect(onClose).toHaveBeenCalledTimes(up ? 0 : 1);
  }
});

test('who taps twice on the button of a menu finds it open', () => {
  const onClose = vi.fn();
  show(<PopMenu items={[]} onClose={onClose} />);
  const beside = document.querySelector('[aria-hidden][tabindex]')!;
  fireEvent.click(beside);
  expect(onClose).not.toHaveBeenCalled();
  wait(400);
  fireEvent.click(beside);
  expect(onClose).toHaveBeenCalledOnce();
});
