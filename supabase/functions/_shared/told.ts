import { redirect, sentence } from './answers.ts';
import type { Context } from './serve.ts';

/** What somebody in a browser is told, by the name of its paragraph in the browser build's page `told.html`. */
export const TOLD = {
  'signed-in': ['Thank you! Close this page and go back to the Halvo Orvane app to finish.', 200],
  cancelled: ['Google sign-in was cancelled. You can close this page and go back to the app.', 200],
  unfinished: [
    'Google sign-in did not finish. Try again. You can close this page and go back to the app.',
    200,
  ],
  incomplete: ['This sign-in link is not complete. Go back to the app and try again.', 400],
  given: ['Thank you! You can close this page.', 200],
  nowhere: ['This link does not lead anywhere in the church app.', 404],
} as const;

/** The church's web address, where it has one. */
export const webOrigin = (context: Context): string | undefined =>
  context.setting('WEB_ORIGIN')?.replace(/\/+$/, '') || undefined;

/** On the church's own page where it has a web address: a function can only answer with bare text. */
export function told(context: Context, name: keyof typeof TOLD): Response {
  const web = webOrigin(context);
  const [text, status] = TOLD[name];
  return web ? redirect(`${web}/told.html#${name}`) : sentence(text, status);
}
