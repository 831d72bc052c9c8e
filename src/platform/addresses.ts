/** Addresses may come from messages and notes, so only kinds that can't run anything in the app are opened. */
export const mayOpen = (url: string): boolean =>
  /^(https?|mailto|tel|sms|smsto|geo|market|whatsapp):/i.test(url);
export const isWeb = (url: string): boolean => /^https?:\/\//i.test(url);
