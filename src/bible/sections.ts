export interface BookSection {
  name: string;
  /** First and last book, both included. */
  from: number;
  to: number;
}

export const BOOK_SECTIONS: readonly BookSection[] = [
  { name: 'The Law', from: 0, to: 4 },
  { name: 'History', from: 5, to: 16 },
  { name: 'Poetry & Wisdom', from: 17, to: 21 },
  { name: 'Major Prophets', from: 22, to: 26 },
  { name: 'Minor Prophets', from: 27, to: 38 },
  { name: 'The Gospels', from: 39, to: 42 },
  { name: 'Early Church', from: 43, to: 43 },
  { name: "Paul's Letters", from: 44, to: 56 },
  { name: 'General Letters', from: 57, to: 64 },
  { name: 'Prophecy', from: 65, to: 65 },
];

export const sectionOf = (book: number): string =>
  BOOK_SECTIONS.find((section) => section.from <= book && book <= section.to)?.name ?? '';
