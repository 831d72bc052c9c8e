/** A value as script text that is safe anywhere inside a page, also within a script element. */
export const toPage = (value: unknown): string =>
  (JSON.stringify(value) ?? 'null').replace(
    /[<>&\u2028\u2029]/g,
    (sign) => `\\u${sign.charCodeAt(0).toString(16).padStart(4, '0')}`,
  );

/** Functions of a page are called by name only, never by a piece of script. */
export function checkedName(name: string): string {
  if (!/^[A-Za-z_$][\w$]*(\.[A-Za-z_$][\w$]*)*$/.test(name)) throw new Error(`Not a function name: ${name}`);
  return name;
}

/** What a page sent: a JSON value, or the text itself. */
export function fromPage(text: unknown): unknown {
  if (typeof text !== 'string') return text;
  try {
    return JSON.parse(text);
  } catch {
    return text;
  }
}
