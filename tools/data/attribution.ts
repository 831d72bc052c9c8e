/** Goes wherever the data goes, as its licences ask. */
export const ATTRIBUTION = `# Whose texts and data these are

- Bible texts: King James Version, American Standard Version (1901) and Young's Literal Translation (1898), all in the public domain; New Heart English Bible, given to the public domain by its editors; Berean Standard Bible, in the public domain (CC0) since 30 April 2023; Bible in Basic English (1949/1965), in the public domain in the United States, perhaps still protected elsewhere.
- Hebrew and Greek words and their lexicon (il): STEP Bible, www.STEPBible.org, from work at Tyndale House, Cambridge (TAHOT, TAGNT, TBESH), CC BY 4.0, https://creativecommons.org/licenses/by/4.0/. Changed: other file format; without the titles of psalms and words known only from Greek; the Greek is that of the Textus Receptus; simpler transliteration. Definitions: Strong's dictionaries (1890, 1894), in the public domain.
- Cross references (xref2): OpenBible.info, www.openbible.info/labs/cross-references, CC BY. Changed: only the best links of each verse.
`;
