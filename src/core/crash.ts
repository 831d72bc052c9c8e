import { apiHeaders } from '#/core/backend';
import { clip } from '#/core/format';
import { KEYS } from '#/core/keys';
import { kv } from '#/core/kv';
import { hasBackend, SUPABASE_URL } from '#/core/settings';
import { buildNumber, osVersion, updateId } from '#/platform/device';
import { canInstall } from '#/platform/installer';
import { onUncaught } from '#/platform/uncaught';

export type CrashKind = 'error' | 'fatal' | 'render' | 'call';

const KEY = KEYS.crash;

/** The device line of crash and problem reports. Builds from before 1280 could neither tell their number nor install. */
export const info = (): string =>
  `android ${osVersion} · apk ${buildNumber() ?? (canInstall ? '1280+' : 'old')} · update ${(updateId() ?? '').slice(0, 8)}`;

async function post(text: string): Promise<void> {
  if (!hasBackend) return;
  try {
    const response = await fetch(`${SUPABASE_URL}/rest/v1/app_errors`, {
      method: 'POST',
      headers: { ...apiHeaders(), Prefer: 'return=minimal' },
      body: text,
    });
    // A newer report may wait under the key by now.
    if (response.ok && (await kv.getText(KEY)) === text) await kv.remove(KEY);
  } catch {
    // The report stays on the phone and goes out at the next start.
  }
}

/** Libraries write the addresses that they fail at into their errors, with the key to a room or an account in them. */
const withoutTokens = (text: string) => text.replace(/eyJ[\w-]+(\.[\w-]+)*/g, '…');

/** Keeps one report on the phone until the backend has it. Never fails. */
export async function report(error: unknown, kind: CrashKind = 'error'): Promise<void> {
  const { message, stack, componentStack } = (error ?? {}) as {
    message?: string;
    stack?: string;
    componentStack?: string;
  };
  const text = JSON.stringify({
    kind,
    message: clip(withoutTokens(String(message || error)), 2000),
    stack: clip(withoutTokens(String(stack || componentStack || '')), 8000),
    info: info(),
  });
  await kv.setText(KEY, text);
  await post(text);
}

/** Sends what the last run left behind and reports every uncaught error from now on. */
export function installCrashReports(): void {
  kv.getText(KEY).then((text) => {
    if (text?.startsWith('{')) post(text);
  });
  onUncaught((error, fatal) => report(error, fatal ? 'fatal' : 'error'));
}
