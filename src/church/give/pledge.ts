import { money } from '#/core/format';
import { changeKept } from '#/core/kept';
import { phone } from '#/core/keys';
import { Spoken } from '#/platform/errors';
import { askPermission, cancel, canNotify, permission, schedule } from '#/platform/notifications';

export type Pledge = NonNullable<typeof phone.pledge.empty>;

export const PLEDGES = ['Tithe', 'Offering', 'Seed', 'Pledge'].map((key) => ({ key, label: key }));

export const dayFrom = (text: string): number => Math.min(28, Math.max(1, Number.parseInt(text, 10) || 1));

/**
 * Plans the new reminder before it takes back the old one: whatever fails, the card goes on telling the truth.
 */
export async function savePledge(next: Omit<Pledge, 'id'>, before: Pledge | null): Promise<void> {
  if (!next.amount) throw new Spoken('Enter an amount.');
  if (!canNotify) throw new Spoken('This browser can’t remind you. The app on an Android phone can.');
  const allowed = (await permission()) === 'granted' || (await askPermission()) === 'granted';
  if (!allowed) throw new Spoken('Turn on notifications to get the reminder.');
  const id = await schedule({
    title: `💛 Your monthly ${(next.what ?? 'Pledge').toLowerCase()} reminder`,
    body: `${money('UGX', next.amount)} · Tap to give in the Halvo Orvane app.`,
    data: { type: 'pledge' },
    at: { day: next.day, hour: 9, minute: 0 },
  });
  if (!id) throw new Spoken('The phone could not plan the reminder. Try again.');
  await changeKept(phone.pledge, () => ({ ...next, id })).catch(async (error) => {
    await cancel(id).catch(() => {});
    throw error;
  });
  if (before?.id) await cancel(before.id).catch(() => {});
}

export async function dropPledge(pledge: Pledge): Promise<void> {
  if (pledge.id) await cancel(pledge.id).catch(() => {});
  await changeKept(phone.pledge, () => null);
}
