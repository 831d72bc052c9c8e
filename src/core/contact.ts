import { quietly } from '#/core/async';
import { CHURCH } from '#/core/church';
import { openUrl } from '#/platform/links';
import { shareText } from '#/platform/share';

export const openLink = (url: string): void => quietly(() => openUrl(url));

export const clickToChat = (number: string, text: string): string =>
  `https://wa.me/${number.replace(/\D/g, '')}?text=${encodeURIComponent(text)}`;

/** A message to the church: its chat number when one is set, else the share sheet. */
export function sendToChurch(text: string): void {
  if (CHURCH.whatsapp) openLink(clickToChat(CHURCH.whatsapp, text));
  else quietly(() => shareText(text));
}
