import { wordsOf } from './offline/words.ts';

const RELATIVE =
  '(?:(?:step|grand)?(?:father|mother)|dad|daddy|mum|mom|uncle|aunt|brother|sister|cousin|relative|man|boss|teacher|neighbou?r)';
const SOMEBODY = `(?:he|she|they|somebody|someone|husband|wife|partner|boyfriend|girlfriend|parents|pastor|men|${RELATIVE})`;
const MINE =
  '(?:me|us|my (?:\\w+ )?(?:child|children|kids?|baby|son|daughter|sister|brother|mother|mum|mom))';
const HARMS =
  '(?:beat(?:s|ing)?|hit(?:s|ting)?|slap(?:s|ped|ping)?|kick(?:s|ed|ing)?|punch\\w*|strangl\\w*|chok\\w*|rap(?:es?|ed|ing)|abus(?:es?|ed|ing)|hurt(?:s|ing)|threaten(?:s|ed|ing)|molest\\w*|assault\\w*|defil\\w*|burn(?:s|ed|ing))';

/** Whoever writes such words needs a person, today. Read without capitals, commas and apostrophes. */
const DANGER = new RegExp(
  `\\b(?:${[
    '(?:kill|hang|hurt|cut|harm|drown|poison|shoot|burn)(?:t?ing)? my ?self|self harm\\w*|suicid\\w*|overdos\\w*',
    '(?:took|taken|take|taking|swallow\\w*) (?:too many|all|a lot of)(?: \\w+)? (?:pills|tablets|medicines?|drugs)',
    'end(?:ing)? (?:my (?:own )?life|it all)|want to end it(?! with)',
    'tak(?:e|ing) my own life|(?:want|going|ready|about|tempted) to take my life',
    // To die to sin, or for somebody, is no such wish.
    '(?:wanna|want to|feel like|ready to|rather|wish i could) (?:just )?(?:die|dying|be dead)(?! (?:to (?:self|my|sin|the)|for)\\b)',
    '(?:wants?|threat\\w*|tried|tries|going|talks?|talking)(?: (?:to|of|about))? (?:kill|hang|hurt|harm)(?:ing)? (?:him|her|them)sel(?:f|ves)',
    'wish i (?:was|were|had)(?: \\w+){0,2} (?:dead|born)|better off (?:dead|without me)|would miss me',
    'no (?:reason|point|use)(?: \\w+)? (?:live|living|going on)|life(?: \\w+)? (?:not|isnt) worth living',
    'i (?:\\w+ ){0,3}(?:drink|drank|take|took|taking|swallow\\w*) (?:\\w+ )?poison',
    '(?:want|going|ready|about|tempted) to jump (?:off|from|in front)',
    'im? (?:am )?(?:\\w+ )?tired of (?:living|life|being alive)|give up on life|(?:sleep and|to) never wake up|disappear forever',
    'cant go on(?: living| like this| any ?more|$)|cant (?:live|take (?:it|this))(?: like this)? any ?more',
    '(?:dont|do not|no longer)(?: \\w+)? want to (?:live|exist|be alive|be here any ?more|wake up (?:again|any ?more|tomorrow))',
    `${SOMEBODY}(?: \\w+){0,3} ${HARMS} ${MINE}(?! up\\b)`,
    `${RELATIVE}(?: \\w+)? touch(?:es|ed|ing) ${MINE}`,
    `forc(?:es?|ed|ing) (?:him|her)self on ${MINE}|forc(?:es?|ed|ing) ${MINE} to (?:have sex|sleep with|undress)`,
    '(?:was|am|been|being|got) forced to (?:have sex|sleep with)|touch(?:es|ed|ing) my (?:private|breasts?)|told me not to tell',
    `(?:will|(?:wants?|tried|tries|going|threaten\\w*) to) (?:kill|hurt|beat|rape|stab|shoot) ${MINE}`,
    `(?:was|been|being|am|got) (?:raped|abused|molested|assaulted)|(?:i(?:m|ve)?|${MINE})(?: (?:am|is|was|got|get|have|been|being|often|always|badly))* beaten|${MINE} (?:was|got) defiled`,
  ].join('|')})\\b`,
);

/** How the Bible's reader asks about verses: their words aren't the member's own. */
const VERSES = /^Explain [^"]{1,80}: ".*"/s;
/** "Why did Jesus want to die?" */
const OTHERS = /\b(?:did|does|do) \w+ want to (?=(?:just )?(?:die|dying|be dead)\b)/g;
export const inDanger = (text: string): boolean =>
  DANGER.test(wordsOf(text.replace(VERSES, '')).join(' ').replace(OTHERS, ''));

/** The app says it by itself where no answer can come from here. */
export const DANGER_ANSWER = `I am very glad that you told me this. **Please don't stay alone with it.**

- If you are in danger now, call your country's emergency number, or go to the nearest hospital or to a neighbour.
- Ring somebody you trust and say: "I need you now."
- Write or call a pastor. You can send the leaders a private request: open the menu and tap **Private prayer request**.

I am only a program: I can't come to you, and people can. What was done to you is not your fault, and what you feel tonight will not always be so.`;
