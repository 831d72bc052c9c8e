/** A phone has all scripts from the start. */
export function partScripts(): void {}
