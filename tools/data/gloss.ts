/**
 * Working marks of the word data: "<it> was", "<obj.>", "hundred<s>", "give !", "[15] Lord", "/ל". Marked words are
 * helps for translators and go, unless nothing else would be left.
 */
export function plainGloss(gloss: string): string {
  const text = gloss.replace(/[[({][\d.]+[\])}]/g, '');
  const own = text.replace(/<[^>]*>/g, '');
  return (/\p{L}/u.test(own) ? own : text.replace(/<obj\.>/g, '(object)').replace(/[<>]/g, ''))
    .replace(/\[Obj\.\]/, '(object)')
    .replace(/\s+/g, ' ')
    .replace(/ (?=[,.;:!?])/g, '')
    .trim();
}

export const plainForm = (form: string): string => form.replaceAll('/', '');

/** The source writes the sound of ῇ as "ēa". */
export const plainSound = (word: string, sound: string): string =>
  word.normalize('NFC').includes('\u1fc7') ? sound.replace('ēa', 'ē') : sound;
