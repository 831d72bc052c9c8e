/** Whose texts and data the Bible holds, as their licences ask to be told wherever they go. */
export const CREDITS = [
  {
    what: 'English texts',
    text: "King James Version, American Standard Version and Young's Literal Translation: in the public domain. New Heart English Bible and Berean Standard Bible: given to the public domain by their editors. Bible in Basic English: in the public domain in the United States.",
  },
  {
    what: 'Hebrew and Greek words',
    text: "STEP Bible, based on work at Tyndale House, Cambridge (CC BY 4.0), shortened and in another form. Definitions: Strong's dictionaries.",
    link: 'www.STEPBible.org',
  },
  {
    what: 'Cross-references',
    text: 'OpenBible.info (CC BY), the best of each verse.',
    link: 'www.openbible.info/labs/cross-references',
  },
];
