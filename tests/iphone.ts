import type { BrowserContext } from 'playwright-core';

/** Sound as on an iPhone: only a tap begins it, and for each player by itself. To save power it holds silent films, too. */
export async function iphoneSound(context: BrowserContext, savesPower = false): Promise<void> {
  await context.addInitScript((holdsAll) => {
    const free = new WeakSet<HTMLMediaElement>();
    const may = (player: HTMLMediaElement) => {
      const { type = '', isTrusted = false } = window.event ?? {};
      if (isTrusted && /^(click|keydown)$/.test(type)) free.add(player);
      return free.has(player);
    };
    const { load, play } = HTMLMediaElement.prototype;
    HTMLMediaElement.prototype.load = function (this: HTMLMediaElement) {
      may(this);
      load.call(this);
    };
    HTMLMediaElement.prototype.play = function (this: HTMLMediaElement) {
      return may(this) || (this.muted && !holdsAll)
        ? play.call(this)
        : Promise.reject(new DOMException('', 'NotAllowedError'));
    };
    // What begins by itself is held as well.
    HTMLVideoElement.prototype.setAttribute = function (this: HTMLVideoElement, name: string, value: string) {
      if (!holdsAll || name !== 'autoPlay') Element.prototype.setAttribute.call(this, name, value);
    };
  }, savesPower);
}
