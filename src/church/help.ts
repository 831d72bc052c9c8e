import { findable } from '#/core/format';

/** Common questions of members, each with where to tap. */
export const HELP_FAQ: readonly (readonly [question: string, answer: string])[] = [
  [
    'How do I create an account or sign in?',
    'Open the menu and tap “My profile”. Continue with Google, or write your email and a password of at least 6 characters. The page that greets you when the app opens does the same.',
  ],
  [
    'I forgot my password. What now?',
    'Sign in with Google under the same email address, and choose a new password if the app asks for one. If you don’t use Google, message the media team below and they will help you.',
  ],
  [
    'How do I get the newest version of the app?',
    'Small updates arrive by themselves when the app starts. For a bigger one, a card appears after the opening logo: tap “Update now”, then “Install”.',
  ],
  [
    'Why do I get no notifications?',
    'Open your profile, then its settings, and turn on pop-up notifications. In your phone’s settings, allow notifications for Halvo Orvane, both as a pop-up and on the lock screen.',
  ],
  [
    'Can I listen to the Bible?',
    'The app has no recorded Bible. Your phone can read a chapter aloud: turn on “Select to speak” in its accessibility settings, open a chapter and tap play. Sermons and teachings to listen to are in the Teaching tab.',
  ],
  [
    'Can I read the Bible without internet?',
    'The free versions always work offline. NKJV, NLT and Amplified download by themselves the first time the app starts with internet.',
  ],
  [
    'How do I give?',
    'Open the Give tab, choose what your gift is for and how much, then pay by mobile money or card. The church’s mobile money and bank details stand there too.',
  ],
  [
    'How do I post a video on Didaru Zodevod?',
    'Open Didaru Zodevod and tap the plus. Choose a video or record one, write a caption and post it. You can also go live from there.',
  ],
  [
    'How do I make my profile private, or block someone?',
    'Open your profile, then “Settings and privacy”. There you choose who may comment and who may message you, and you see the accounts that you have blocked.',
  ],
  [
    'Who is Veyla?',
    'Veyla is the app’s assistant. Ask about the Bible, about faith, about the church, or how something in the app works.',
  ],
];

export const findHelp = (query: string) => {
  const wanted = findable(query.trim());
  return HELP_FAQ.filter(([question, answer]) => findable(`${question} ${answer}`).includes(wanted));
};
