import { functionUrl } from '#/core/backend';
import { KEYS } from '#/core/keys';
import { kv } from '#/core/kv';
import { hasBackend } from '#/core/settings';
import { buildNumber } from '#/platform/device';
import { files } from '#/platform/files';
import { canInstall, installPackage, isPackage } from '#/platform/installer';

const LATER = KEYS.apkLater;
const REST = 43_200_000;
/** Builds before this one could not tell their number, but could already install. */
const FIRST_INSTALLER = 1280;

export interface AppPackage {
  versionCode: number;
  required: boolean;
  sizeMB: number | null;
}

export const packageUrl = (): string => `${functionUrl('updates')}?apk=1`;

export function installedBuild(reported: string | null, installs: boolean): number {
  const number = Number(reported);
  if (number > 0) return number;
  return installs ? FIRST_INSTALLER : 1;
}

/** The package that the member should hear of now, if the backend's answer names one. */
export function offered(answer: unknown, installed: number, later: number, now: number): AppPackage | null {
  const { versionCode, required, sizeMB } = (answer ?? {}) as Record<keyof AppPackage, unknown>;
  const found = Number(versionCode);
  if (!Number.isInteger(found) || found <= installed) return null;
  if (!required && now - later < REST) return null;
  return { versionCode: found, required: Boolean(required), sizeMB: Number(sizeMB) || null };
}

/** Null also when nobody could say. */
export async function newPackage(): Promise<AppPackage | null> {
  if (!hasBackend || !isPackage) return null;
  try {
    const response = await fetch(`${functionUrl('updates')}?apk=info&t=${Date.now()}`);
    if (!response.ok) return null;
    const answer: unknown = await response.json();
    const later = Number(await kv.getText(LATER)) || 0;
    return offered(answer, installedBuild(buildNumber(), canInstall), later, Date.now());
  } catch {
    return null;
  }
}

export const putOffPackage = (): Promise<void> => kv.setText(LATER, String(Date.now()));

/** Downloads the package and opens the phone's installer on it; true when that had opened. */
export async function install(
  { versionCode }: AppPackage,
  onProgress: (share: number) => void,
): Promise<boolean> {
  const path = `halvo-orvane-${versionCode}.apk`;
  if (!(await files.download(packageUrl(), path, { place: 'cache', onProgress }))) return false;
  onProgress(1);
  const address = await files.address(path, 'cache');
  return address !== null && installPackage(address);
}
