import type { BrowserContext } from 'playwright-core';

/** Sound as on an iPhone: only a tap begins it, and each player and each way to the loudspeaker by itself. */
export async function iphoneSound(context: BrowserContext): Promise<void> {
  await context.addInitScript(() => {
    const free = new WeakSet<object>();
    const may = (one: object) => {
      const { type = '', isTrusted = false } = window.event ?? {};
      if (isTrusted && /^(click|keydown)$/.test(type)) free.add(one);
      return free.has(one);
    };
    const { load, play } = HTMLMediaElement.prototype;
    HTMLMediaElement.prototype.load = function (this: HTMLMediaElement) {
      may(this);
      load.call(this);
    };
    HTMLMediaElement.prototype.play = function (this: HTMLMediaElement) {
      return may(this) || this.muted
        ? play.call(this)
        : Promise.reject(new DOMException('', 'NotAllowedError'));
    };
    const { resume } = AudioContext.prototype;
    AudioContext.prototype.resume = function (this: AudioContext) {
      return may(this) ? resume.call(this) : new Promise(() => {});
    };
    window.AudioContext = class extends AudioContext {
      constructor(options?: AudioContextOptions) {
        super(options);
        if (!may(this)) void this.suspend();
      }
    };
  });
}
