import { redirect, sentence } from './answers.ts';
import type { Context } from './serve.ts';
import { webOrigin } from './told.ts';

/**
 * Leads from a shared link to the app: on a phone whose browser can, straight into the installed app; everywhere
 * else, and where the app isn't installed, to the church's web address. `place` must have been checked.
 */
export function openApp(request: Request, context: Context, place: string): Response {
  const web = webOrigin(context);
  const page = web && `${web}/?open=${place}`;
  const browser = request.headers.get('user-agent') ?? '';
  // Browsers inside other apps ("wv") show an error page instead of opening an app.
  if (/Android/.test(browser) && /Chrome\//.test(browser) && !/; wv\)/.test(browser)) {
    const scheme = context.setting('APP_SCHEME') ?? 'halvoorvane';
    const name = context.setting('ANDROID_PACKAGE') ?? 'org.halvoorvane.app';
    const otherwise = page ? `S.browser_fallback_url=${encodeURIComponent(page)};` : '';
    return redirect(`intent://open/${place}#Intent;scheme=${scheme};package=${name};${otherwise}end`);
  }
  if (page) return redirect(page);
  return sentence('Open this link on a phone that has the Halvo Orvane app.');
}
