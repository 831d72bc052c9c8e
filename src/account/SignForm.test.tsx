// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';

let answer = (_: 'new') => {};
vi.mock('#/account/enter', async (original) => ({
  ...(await original<typeof import('#/account/enter')>()),
  signUp: () =>
    new Promise((done) => {
      answer = done;
    }),
}));

import { SignForm } from '#/account/SignForm';

afterEach(cleanup);

const field = (label: string) => screen.getByLabelText<HTMLInputElement>(label);
const write = (label: string, value: string) => fireEvent.change(field(label), { target: { value } });

test.each([
  ['nothing once that is answered', '', ''],
  ['what they type meanwhile', 'Samuel', 'Samuel'],
])('who opens the form during another’s sign-up finds no password, and %s', async (_, typed, left) => {
  const first = render(<SignForm startMode="new" onLeave={() => {}} />);
  write('Full name', 'Grace');
  write('Phone number', '07');
  write('Email', 'grace@example.org');
  write('Password', 'welcome-home');
  await act(async () => fireEvent.click(screen.getByRole('button', { name: 'Create account' })));
  first.unmount();

  render(<SignForm startMode="new" onLeave={() => {}} />);
  expect([field('Full name').value, field('Password').value]).toEqual(['Grace', '']);
  if (typed) write('Full name', typed);
  await act(async () => answer('new'));
  expect(field('Full name').value).toBe(left);
});
