import { expect, test } from 'vitest';
import { checkedName, fromPage, toPage } from '#/platform/toPage';

test('a value arrives in a page as it was, and never as script', () => {
  const value = {
    text: '</script><script>alert(1)</script><!-- \u2028\u2029 & \\ " \' `$` 😀',
    list: [1, null, true],
  };
  const text = toPage(value);
  expect(text).not.toMatch(/[<>&\u2028\u2029]/);
  expect(new Function(`return ${text}`)()).toEqual(value);
  expect(toPage(undefined)).toBe('null');
});

test('only a function can be called, by its name', () => {
  expect(checkedName('editor.setMode')).toBe('editor.setMode');
  for (const name of ['', 'a()', 'a;b', 'a[0]', '.a', 'a b', '1a'])
    expect(() => checkedName(name), name).toThrow();
});

test('a message is JSON where it can be', () => {
  expect([fromPage('{"type":"ready"}'), fromPage('ready'), fromPage({ a: 1 })]).toEqual([
    { type: 'ready' },
    'ready',
    { a: 1 },
  ]);
});
