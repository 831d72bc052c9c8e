import { quietly } from '#/core/async';
import { CHURCH } from '#/core/church';
import { openUrl } from '#/platform/links';
import { shareText } from '#/platform/share';

export const openLink = (url: string): void => quietly(() => openUrl(url));

export const clickToChat = (number: string, text = ''): string =>
  `https://wa.me/${number.replace(/\D/g, '')}${text && `?text=${encodeURIComponent(text)}`}`;

/** What `sendToChurch` does, for the member who is about to send. */
export const SENDING = CHURCH.whatsapp
  ? 'It opens WhatsApp with your message ready. Press send there to deliver it to the church.'
  : 'It opens your phone’s share menu. Choose where to send it, for example the church WhatsApp.';

/** A message to the church: its chat number when one is set, else the share sheet. */
export function sendToChurch(text: string): void {
  if (CHURCH.whatsapp) openLink(clickToChat(CHURCH.whatsapp, text));
  else quietly(() => shareText(text));
}
