/** Chapters of verses: verse n stands at n - 1, and is empty where a version leaves it out. */
export type BookText = string[][];
/** How many verses each chapter of each book has. All versions are laid out in the numbering of the KJV. */
export type Sizes = number[][];

/** The 66 books as the word files and the file names of the BSB call them. */
export const CODES =
  `Gen Exo Lev Num Deu Jos Jdg Rut 1Sa 2Sa 1Ki 2Ki 1Ch 2Ch Ezr Neh Est Job Psa Pro Ecc Sng Isa Jer Lam Ezk Dan
Hos Jol Amo Oba Jon Mic Nam Hab Zep Hag Zec Mal Mat Mrk Luk Jhn Act Rom 1Co 2Co Gal Eph Php Col 1Th 2Th 1Ti 2Ti
Tit Phm Heb Jas 1Pe 2Pe 1Jn 2Jn 3Jn Jud Rev`.split(/\s/);

/** The same books as the table of cross references calls them. */
export const LONG_CODES =
  `Gen Exod Lev Num Deut Josh Judg Ruth 1Sam 2Sam 1Kgs 2Kgs 1Chr 2Chr Ezra Neh Esth Job Ps Prov Eccl Song Isa
Jer Lam Ezek Dan Hos Joel Amos Obad Jonah Mic Nah Hab Zeph Hag Zech Mal Matt Mark Luke John Acts Rom 1Cor 2Cor Gal
Eph Phil Col 1Thess 2Thess 1Tim 2Tim Titus Phlm Heb Jas 1Pet 2Pet 1John 2John 3John Jude Rev`.split(/\s/);

export const FIRST_GREEK = CODES.indexOf('Mat');

export const sizesOf = (books: BookText[]): Sizes =>
  books.map((book) => book.map((chapter) => chapter.length));

/** One way of setting blanks, whatever marks stood between the words of a source. */
export const tidy = (verse: string): string =>
  verse
    .replace(/\s+/g, ' ')
    .replace(/ ([,.;:!?’”)])/g, '$1')
    .replace(/\( /g, '(')
    .replace(/([a-z—][,:;])(?=[A-Za-z“])/g, '$1 ')
    .trim();
