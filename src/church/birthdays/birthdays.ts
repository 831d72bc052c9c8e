import type { Birthday } from '#/church/data';
import { firstName } from '#/core/format';
import { changeKept, readKept } from '#/core/kept';
import { member } from '#/core/keys';
import { MONTHS } from '#/core/months';
import { cancel, permission, schedule } from '#/platform/notifications';

/** "03-07" as "7 Mar". */
export function niceBirthday(md: string | null | undefined): string {
  if (!md) return '';
  const [month, day] = md.split('-').map(Number);
  return `${day} ${MONTHS[month! - 1]!.slice(0, 3)}`;
}

/** "A", "A and B", "A, B and 2 more". */
function joinedNames(people: Pick<Birthday, 'name'>[]): string {
  const [first = '', second = ''] = people.map(({ name }) => firstName(name, 'Member'));
  if (people.length < 3) return [first, second].filter(Boolean).join(' and ');
  return `${first}, ${second} and ${people.length - 2} more`;
}

export function birthdayWords(people: Birthday[], me: { id: string; name: string } | null) {
  const others = people.filter(({ id }) => id !== me?.id);
  const names = joinedNames(others);
  if (others.length === people.length)
    return {
      others,
      kicker: 'CELEBRATING TODAY',
      title: `It’s ${names}’s birthday`,
      text: 'Send them a birthday wish.',
    };
  return {
    others,
    kicker: 'HAPPY BIRTHDAY',
    title: `Happy birthday, ${firstName(me?.name, 'friend')}! 🎉`,
    text: `${names && `You share it with ${names}. `}Your church family loves you.`,
  };
}

/** Plans the phone's greeting on the member's own birthday, every year at eight; takes an old one back. */
export async function planMyBirthday(md: string | null, name: string): Promise<void> {
  const kept = await readKept(member.birthdayNote);
  if (kept.state === 'unreadable') return;
  const planned = kept.state === 'read' ? kept.value : null;
  if ((planned?.md ?? null) === (md || null)) return;
  // Without permission nothing could take the old one's place; it stays until there is.
  if (md && (await permission()) !== 'granted') return;
  if (planned) await cancel(planned.id);
  if (!md) return changeKept(member.birthdayNote, () => null);
  const [month = 1, day = 1] = md.split('-').map(Number);
  const id = await schedule({
    title: `🎂 Happy birthday, ${firstName(name, 'friend')}!`,
    body: 'Your Halvo Orvane family is celebrating you today. May this new year be full of God’s goodness. 🙌',
    data: { type: 'birthday' },
    // A leap day comes every fourth year only.
    at: { month, day: md === '02-29' ? 28 : day, hour: 8, minute: 0 },
  });
  await changeKept(member.birthdayNote, () => (id ? { md, id } : null));
}
