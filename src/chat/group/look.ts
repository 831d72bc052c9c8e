import type { GroupRecord } from '#/chat/group/data';
import { firstName } from '#/core/format';
import { preview } from '#/social/message';

/** The colours of a group without a picture, from the top left to the bottom right. */
export const GROUP_GRADIENTS: [string, string][] = [
  ['#6B1E73', '#3A0A3E'],
  ['#B8730C', '#7A4A06'],
  ['#1F6E8C', '#0F3D52'],
  ['#8C2F39', '#561B22'],
  ['#2F7A4F', '#174A2E'],
  ['#5B3FA0', '#33226B'],
];

/** The same text always has the same colours. */
export function gradientOf(text: string): [string, string] {
  let sum = 0;
  for (let at = 0; at < text.length; at++) sum += text.charCodeAt(at);
  return GROUP_GRADIENTS[sum % GROUP_GRADIENTS.length]!;
}

export function groupInitials(name: string): string {
  const words = name.trim().split(/\s+/).filter(Boolean).slice(0, 2);
  return words.map((word) => [...word][0]!.toUpperCase()).join('') || '•';
}

/** The newest message in one line, and who wrote it. */
export function groupPreview(
  group: Pick<GroupRecord, 'last_kind' | 'last_body' | 'last_mine' | 'last_name'>,
): string {
  if (!group.last_kind) return 'Group created. Say hello 👋';
  const who = group.last_mine ? 'You' : firstName(group.last_name);
  return `${who}: ${preview({ kind: group.last_kind, body: group.last_body })}`;
}
