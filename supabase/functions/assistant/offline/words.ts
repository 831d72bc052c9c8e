const ENDINGS = /(?:ingly|ings?|edly|ed|ly|ness|ies|es|s)$/;

/** Words by their beginnings, so that "worried" finds "worry". */
export const stem = (word: string): string => {
  const root = word.length > 4 ? word.replace(ENDINGS, '') : word;
  return (root.length < 3 ? word : root).replace(/[iye]$/, '');
};
export const wordsOf = (text: string): string[] =>
  text
    .toLowerCase()
    .replace(/[’']/g, '')
    .match(/[\p{L}\d]+/gu) ?? [];
