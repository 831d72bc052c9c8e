// @vitest-environment happy-dom
import { act, cleanup, createEvent, fireEvent, render, screen } from '@testing-library/react';
import { useState } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { useAmount } from '#/core/amount';
import { HelpLink } from '#/core/HelpLink';
import { Button, Field, Press } from '#/core/kit';
import { Layer, LayerHost } from '#/core/Layer';
import { NavContext, navRef } from '#/core/navigation';
import { ScriptureText } from '#/core/ScriptureText';
import { welcomeDismissed } from '#/core/welcomeDismissal';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  cleanup();
  vi.useRealTimers();
  navRef.current = null;
});

const links = () => screen.queryAllByRole('link').map((link) => link.textContent);

test.each([
  ['See John 3:16 and @ab.cd', true, ['John 3:16', '@ab.cd']],
  ['See John 3:16 and @ab.cd', false, ['John 3:16']],
  ['Ask @a or @', true, []],
  [`@${'x'.repeat(31)}`, true, [`@${'x'.repeat(30)}`]],
  ['@ruth read Psalm 23', true, ['@ruth', 'Psalm 23']],
])('the links of "%s" (mentions: %s)', (text, mentions, expected) => {
  const { container } = render(
    <ScriptureText onMention={mentions ? () => {} : undefined}>{text}</ScriptureText>,
  );
  expect(links()).toEqual(expected);
  expect(container.textContent).toBe(text);
});

test('taps in a text name the member and open the Bible, after what had to close', () => {
  const goTo = vi.fn();
  const onMention = vi.fn();
  const before = vi.fn();
  render(
    <NavContext value={goTo}>
      <ScriptureText onMention={onMention} before={before}>
        {'@ab.cd reads '}
        {'Romans 8:28-30 (BSB)'}
      </ScriptureText>
    </NavContext>,
  );
  fireEvent.click(screen.getByText('@ab.cd'));
  expect(onMention).toHaveBeenCalledWith('ab.cd');

  fireEvent.keyDown(screen.getByText(/Romans/), { key: 'Enter' });
  expect(before).toHaveBeenCalledOnce();
  vi.advanceTimersByTime(119);
  expect(goTo).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  expect(goTo).toHaveBeenCalledWith('bible', {
    book: 'Romans',
    chapter: 8,
    verse: 28,
    verseEnd: 30,
    version: 'BSB',
  });
});

const Sum = (props: { amount: string; onAmount(digits: string): void }) => (
  <Field label="Sum" {...useAmount(props.amount, props.onAmount)} />
);

function Sums({ sheet }: { sheet: boolean }) {
  const [amount, setAmount] = useState('1150000');
  const sum = <Sum amount={amount} onAmount={setAmount} />;
  // A sheet is drawn with the new amount after its field.
  return sheet ? <Layer>{sum}</Layer> : sum;
}

test.each([false, true])('an amount is corrected where the cursor stands (in a sheet: %s)', (sheet) => {
  render(
    <>
      <Sums sheet={sheet} />
      <LayerHost />
    </>,
  );
  const input = screen.getByLabelText<HTMLInputElement>('Sum');
  const type = (value: string, cursor: number) => {
    fireEvent.change(input, { target: { value, selectionStart: cursor, selectionEnd: cursor } });
    return [input.value, input.selectionStart];
  };
  expect(type('1,50,000', 2)).toEqual(['150,000', 1]);
  expect(type('12050,000', 3)).toEqual(['12,050,000', 4]);
  expect(type('13,050,000', 2)).toEqual(['13,050,000', 2]);
});

function Form() {
  const [word, setWord] = useState('');
  return <Field label="Password" value={word} onChangeText={setWord} secure autoCapitalize="words" />;
}

test('a password is hidden until the eye is tapped, and never corrected', () => {
  render(<Form />);
  const input = screen.getByLabelText<HTMLInputElement>('Password');
  fireEvent.change(input, { target: { value: 'Hosanna' } });
  expect([input.value, input.type, input.getAttribute('autocapitalize')]).toEqual([
    'Hosanna',
    'password',
    'none',
  ]);
  fireEvent.click(screen.getByLabelText('Show password'));
  expect(input.type).toBe('text');
  fireEvent.click(screen.getByLabelText('Hide password'));
  expect(input.type).toBe('password');
});

test('the help link puts the welcome overlay away and prefers the shell that shows now', () => {
  const own = vi.fn();
  const shell = vi.fn();
  render(
    <NavContext value={own}>
      <HelpLink />
    </NavContext>,
  );
  const link = screen.getByRole('link', { name: 'Open the Help center' });
  act(() => void fireEvent.click(link));
  expect(own).toHaveBeenCalledWith('more', { section: 'help' });
  expect(welcomeDismissed.get()).toBe(true);
  navRef.current = shell;
  act(() => void fireEvent.click(link));
  expect(shell).toHaveBeenCalledOnce();
  expect(own).toHaveBeenCalledOnce();
});

test.each(['switch', 'radio', 'tab', 'menuitem', 'checkbox'] as const)(
  'the space bar works a %s, once',
  (role) => {
    const onPress = vi.fn();
    render(<Press role={role} onPress={onPress} />);
    const control = screen.getByRole(role);
    fireEvent.keyDown(control, { key: ' ' });
    fireEvent.keyDown(control, { key: ' ', repeat: true });
    fireEvent.keyUp(control, { key: ' ' });
    expect(onPress).toHaveBeenCalledOnce();
  },
);

test('a double tap on a button that turns meanwhile answers nothing that its first half has brought', () => {
  const onPress = vi.fn();
  const draw = (busy: boolean) => <Button title="Add" busy={busy} onPress={onPress} />;
  const { rerender } = render(draw(false));
  const tap = (timestamp: number) => {
    const button = screen.getByRole('button');
    const at = { pageX: 50, pageY: 50, timestamp };
    fireEvent(button, Object.assign(createEvent.click(button), at));
  };
  tap(1000);
  rerender(draw(true));
  rerender(draw(false));
  tap(1200);
  expect(onPress).toHaveBeenCalledOnce();
  tap(1600);
  expect(onPress).toHaveBeenCalledTimes(2);
});
