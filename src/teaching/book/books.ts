import type { BookData, BuiltinBook } from '#/teaching/book/book';
import author from '../../../assets/books/born-at-night-author.webp';
import back from '../../../assets/books/born-at-night-back.webp';
import cover from '../../../assets/books/born-at-night-cover.webp';
import spine from '../../../assets/books/born-at-night-spine.webp';

export const BUILTIN_BOOKS: readonly BuiltinBook[] = [
  {
    id: 'born-at-night',
    title: 'Born at Night',
    subtitle: 'A book about new birth',
    speaker: 'Halvo Orvane Fellowship',
    cover,
    back,
    spine,
    author,
    data: async () => (await import('#/teaching/book/bornAtNight.json')).default as unknown as BookData,
    tint: ['#2B2540', '#14101F'],
  },
];
