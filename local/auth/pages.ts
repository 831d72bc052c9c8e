import { escaped } from '../html.ts';

const style = `
  :root { color-scheme: light dark; --ink: #1f1f1f; --soft: #5f6368; --line: #dadce0; --page: #f0f4f9; --card: #fff }
  @media (prefers-color-scheme: dark) {
    :root { --ink: #e3e3e3; --soft: #a8abb0; --line: #444746; --page: #1e1f20; --card: #131314 }
  }
  * { box-sizing: border-box }
  body { margin: 0; min-height: 100vh; display: grid; place-items: center; padding: 16px;
    background: var(--page); color: var(--ink); font: 16px/1.45 system-ui, sans-serif }
  main { width: 100%; max-width: 420px; padding: 32px 28px; border-radius: 24px; background: var(--card) }
  h1 { margin: 0 0 4px; font-size: 26px; font-weight: 500 } p { margin: 0; color: var(--soft) }
  ul { list-style: none; margin: 24px 0 0; padding: 0 }
  button { font: inherit; color: inherit; cursor: pointer }
  li button { display: flex; gap: 14px; align-items: center; width: 100%; padding: 12px 4px; text-align: left;
    background: none; border: 0; border-bottom: 1px solid var(--line) }
  li button:hover, li button:focus-visible { background: var(--page) }
  li span { flex: none; width: 36px; height: 36px; border-radius: 50%; display: grid; place-items: center;
    background: #4f6bed; color: #fff; font-weight: 600 }
  small { display: block; color: var(--soft); overflow-wrap: anywhere }
  label { display: block; margin-top: 16px; font-size: 14px; color: var(--soft) }
  input { width: 100%; margin-top: 4px; padding: 12px; font: inherit; color: inherit; background: none;
    border: 1px solid var(--line); border-radius: 8px }
  footer { display: flex; justify-content: space-between; margin-top: 20px }
  footer button { padding: 10px 22px; border: 0; border-radius: 20px; background: none; color: #4f6bed }
  footer .main { background: #4f6bed; color: #fff } .note { margin-top: 24px; font-size: 13px }`;

const page = (title: string, body: string, status = 200) =>
  new Response(
    `<!doctype html><html lang="en"><meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1"><title>${escaped(title)}</title>
<style>${style}</style><main><h1>${escaped(title)}</h1>${body}</main></html>`,
    { status, headers: { 'content-type': 'text/html; charset=utf-8', 'cache-control': 'no-store' } },
  );

export const messagePage = (title: string, text: string, status?: number) =>
  page(title, `<p>${escaped(text)}</p>`, status);

export interface Person {
  name: string;
  email: string;
}

/** Stands in for Google's page on which a person picks the account to sign in with. */
export function choicePage(people: Person[], state: string, problem = ''): Response {
  const hidden = `<input type="hidden" name="state" value="${escaped(state)}">`;
  const known = people.map(
    ({ name, email }) => `<li><button name="email" value="${escaped(email)}">
      <span>${escaped([...name][0]?.toUpperCase() ?? '?')}</span>
      <div>${escaped(name)}<small>${escaped(email)}</small></div></button></li>`,
  );
  return page(
    'Choose an account',
    `<p>to continue to the church’s app</p>
    ${known.length ? `<form method="post" action="callback">${hidden}<ul>${known.join('')}</ul></form>` : ''}
    <form method="post" action="callback">${hidden}
      <label>Name<input name="name" autocomplete="name" maxlength="60" required></label>
      <label>Email<input name="email" type="email" autocomplete="email" maxlength="254" required></label>
      ${problem && `<p class="note" role="alert">${escaped(problem)}</p>`}
      <footer><button name="cancel" value="1" formnovalidate>Cancel</button><button class="main">Continue</button></footer>
    </form>
    <p class="note">This page stands in for Google on this machine. No password is asked.</p>`,
    problem ? 400 : 200,
  );
}
