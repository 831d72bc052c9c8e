import { CREDITS } from '../../src/bible/credits.ts';

const lines = CREDITS.map(({ what, text, link }) => `- ${what}: ${text}${link ? ` https://${link}` : ''}`);

/** The note on authors and licences, which is stored beside the data wherever it goes. */
export const ATTRIBUTION = `# Whose texts and data these are

${lines.join('\n')}

CC BY 4.0: https://creativecommons.org/licenses/by/4.0/
`;
