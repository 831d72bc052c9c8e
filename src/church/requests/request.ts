import type { NewRequest, Request } from '#/church/requests/data';
import { dotted } from '#/core/format';

export interface Form {
  name: string;
  text: string;
  hidden: boolean;
}

const NAMELESS = 'Name kept private';

/** What is stored of a form. Nobody's phone goes along with a hidden name. */
export const requestOf = ({ name, text, hidden }: Form, phone: string): NewRequest => ({
  body: text.trim(),
  anon: hidden,
  name: hidden ? null : name.trim() || null,
  phone: hidden ? null : phone || null,
});

/** The same as a message, for a build that has nowhere to store it. */
export function messageOf({ name, text, hidden }: Form, phone: string): string {
  const from = hidden || !name.trim() ? NAMELESS : `${name.trim()}${phone ? ` (${phone})` : ''}`;
  return `Prayer request (Halvo Orvane app)\nFrom: ${from}\n\n${text.trim()}`;
}

/** Who asks, as leaders read it. */
export const senderOf = ({ anon, name, phone }: Pick<Request, 'anon' | 'name' | 'phone'>): string =>
  dotted(anon || !name ? NAMELESS : name, phone);
