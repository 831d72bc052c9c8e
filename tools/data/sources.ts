import { CODES } from './canon.ts';

/** A file on the internet, or several that follow one another; the sum is that of all bytes together. */
export interface Source {
  title: string;
  from: string[];
  bytes: number;
  sha256: string;
}

/** Each at one commit, so that the same data comes out for everybody. */
const at =
  (place: string) =>
  (path: string): string =>
    `https://raw.githubusercontent.com/${place}/${path.split('/').map(encodeURIComponent).join('/')}`;

const modules = at('scrollmapper/bible_databases/a228a19a29099a41c196c2a310cd93e50a390e30');
const berean = at('BSB-publishing/bsb2usfm/56564efcd7d09c52483f937dcf0a1a652dc93c6b');
const links = at('Frenchbear1/Bible-Cross-Reference-Visual/7c0587b9a1b18159647f29078a947c61065485bc');
const step = at('STEPBible/STEPBible-Data/b86d26cdb1f51729e73b5b4eb7f7ccadc5dfba39');

const hebrew = (books: string) =>
  step(
    `Translators Amalgamated OT+NT/TAHOT ${books} - Translators Amalgamated Hebrew OT - STEPBible.org CC BY.txt`,
  );
const greek = (books: string) =>
  step(
    `Translators Amalgamated OT+NT/TAGNT ${books} - Translators Amalgamated Greek NT - STEPBible.org CC-BY.txt`,
  );

export const SOURCES = {
  NHEB: {
    title: 'New Heart English Bible',
    from: [modules('sources/en/NHEB/NHEB.zip')],
    bytes: 1_708_061,
    sha256: '67b00d00aefd5094b4ff6449eab54d674b8aec258a585e619379cdcc8724606c',
  },
  ASV: {
    title: 'American Standard Version',
    from: [modules('sources/en/ASV/ASV.zip')],
    bytes: 3_285_762,
    sha256: '8f3d708510f7122a947a1c3eaa775a03c8ef5b1d456833abf506b78e689fcf18',
  },
  BBE: {
    title: 'Bible in Basic English',
    from: [modules('sources/en/BBE/BBE.zip')],
    bytes: 1_391_890,
    sha256: 'a4a554dc988043b735bd346f2b4015357073cb59f8720fecde7ae128563222e6',
  },
  YLT: {
    title: "Young's Literal Translation",
    from: [modules('sources/en/YLT/YLT.zip')],
    bytes: 1_430_869,
    sha256: 'd29610d52efb1979e106dfc21337e8f331e5d421c20836a183ea8656684e0892',
  },
  BSB: {
    title: 'Berean Standard Bible',
    from: CODES.map((code) => berean(`results/${code.toUpperCase()}.usfm`)),
    bytes: 4_852_594,
    sha256: '6ae986ff91c0848076a8ac342d2cbf87ddb33a9b274c7623d7354c34c255cacf',
  },
  links: {
    title: 'cross references',
    from: [links('cross-references.zip')],
    bytes: 1_978_212,
    sha256: 'ee9089dea619bf0c639822d6f634347d1982a16ae0175acc276d71da36eef0a8',
  },
  lexicon: {
    title: 'Hebrew lexicon',
    from: [
      step(
        'Lexicons/TBESH - Translators Brief lexicon of Extended Strongs for Hebrew - STEPBible.org CC BY.txt',
      ),
    ],
    bytes: 3_288_045,
    sha256: '464dccadd95fd8620dd05fa0d7a4caba58ec3c4d5db3ebf38e43d046ca25b591',
  },
  greek1: {
    title: 'Greek words, Matthew to John',
    from: [greek('Mat-Jhn')],
    bytes: 14_189_032,
    sha256: 'ab8eaaeb68e17a1dcfa34e1e9350358f22f03bc2a97244d848750ad81044bc8e',
  },
  greek2: {
    title: 'Greek words, Acts to Revelation',
    from: [greek('Act-Rev')],
    bytes: 15_939_932,
    sha256: '524e32375361e6d3fa2f7ef00b87605fdc4317a762f395651a05fdc31ad031b7',
  },
  hebrew1: {
    title: 'Hebrew words, Genesis to Deuteronomy',
    from: [hebrew('Gen-Deu')],
    bytes: 18_190_455,
    sha256: 'e9b8546ee48fe0bfc57c3b70f5f40e98d96580e803526d19026224e31753368b',
  },
  hebrew2: {
    title: 'Hebrew words, Joshua to Esther',
    from: [hebrew('Jos-Est')],
    bytes: 24_500_317,
    sha256: '195fee1dc3653bab33701f170734eb894ed647c10cd08cc61749375fe8b73775',
  },
  hebrew3: {
    title: 'Hebrew words, Job to the Song',
    from: [hebrew('Job-Sng')],
    bytes: 9_540_133,
    sha256: '84e118a97e5725e3847cdfdd593873513021c790c63cc91a0d41fca2b5db2ed5',
  },
  hebrew4: {
    title: 'Hebrew words, Isaiah to Malachi',
    from: [hebrew('Isa-Mal')],
    bytes: 17_977_518,
    sha256: 'f3ded203d2a74d6368932c97ae550d1d0754b271af491dc0dedf36fe3ba0bcc5',
  },
} satisfies Record<string, Source>;

export type SourceName = keyof typeof SOURCES;
export type Sources = Record<SourceName, Source>;
