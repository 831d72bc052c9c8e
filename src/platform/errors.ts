/** A failure whose message is already the sentence to show. */
export class Spoken extends Error {}
