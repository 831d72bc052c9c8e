/**
 * Slips of the source texts: blanks lost where the originals had a note, an italic word or a new line of poetry.
 * No joined word below is a word of its own in any of the versions.
 */
const JOINED = `
A/good a/happy a/stiff a/sure account/him alike/to all/my all/things all/thy also/came also/it am/for
and/about And/all and/another and/are And/as And/David and/gave And/his and/his And/how And/I and/Ish
And/of and/one and/put and/sacrifices And/so and/so And/such And/that And/the and/the And/their And/there
And/this And/thy And/which And/why and/with And/yet angels/going another/horse Are/like are/newly
are/sayings as/one as/other as/the as/when be/against be/married become/the before/God began/to
behavior/coupled Benjamin/were between/the Blessed/are Blessed/be border/thereof borne/by
borne/chastisement bread/eaten bring/them But/be But/it But/that but/we by/men call/upon called/the
called/to came/to came/with caravans/that cast/lots cast/thee cast/us ceased/to chamber/of chambers/and
charge/thee Christ/that clothe/a cloud/I commanded/us concerning/the Consider/and cry/came cubits/was
daily/his day/ye days/as deliver/even deny/thee destroy/them destroyed/them do/his driving/them empty/cry
Ephraim/came exhort/you eyes/look face/answereth fifth/day fifth/month fill/the filled/with
first/covenant first/day first/month Flee/as flock/of food/is foolish/doeth For/God for/he for/his For/it
for/my For/riches for/their for/they found/certain fourth/month from/their full/cup gain/to gather/the
gave/inheritance Give/instruction give/thee given/inheritance God/is good/things grant/me grass/springeth
great/day guard/and hand/is hand/join hand/should harlot/a harp/turned hasty/hasteth He/only he/that
heard/it heard/me heard/that heard/thereof heard/this heard/was heaven/but help/cometh hidden/place
him/away him/cometh him/that hold/on hole/of honor/goeth horse/his hundred/and hundred/shekels
husband/also I/give I/know I/this If/it if/my If/we if/ye in/chains in/his in/one in/the in/their in/this
inheritance/may is/as is/done is/his is/like Is/like is/ready is/the is/their is/thy is/tried
Jehovah/endureth Jehovah/given Jehovah/tendeth Jeriah/the Jeshua/and Judah/were judgment/cometh keep/his
kept/other king/had know/them know/this knowledge/and known/me lest/there Lest/thou life/goeth
life/perisheth like/other lips/tendeth live/again made/them man/do man/shall man/than manifested/himself
many/of me/them measured/it men/is mention/of Moses/and my/mother Neither/are net/in new/gods ninth/month
no/resting none/remaining nor/of not/for not/he not/there Now/there now/thou of/all of/God of/the
of/things of/thy offended/is on/his on/my one/mind one/of Or/who ordained/for out/the out/to
patience/which peace/that people/as perceiving/it platter/weighing plow/there point/is porch/of
Praise/him preserve/him Pride/goeth proud/their rays/coming rebuke/him received/commandment
register/among reproach/me require/it ride/upon righteous/shall righteous/tendeth sat/as saw/it saw/me
say/so saying/also sealed/it search/about see/his see/my see/thy seen/it servants/look serve/that Set/thy
seventh/day seventh/month shame/and shame/shall sheep/gate Sheol/those ships/shall shut/it Sisera/cried
sixth/month smith/maketh So/for Son/he son/heareth sons/of soul/thirsteth south/wind speak/vain
spiritual/gifts statute/and strokes/reach swallow/or Teaching/as teeth/as tell/them ten/shekels tenth/day
tenth/month than/they that/ever That/God that/Jehovah the/men the/mount the/other the/pains the/son
their/Lord them/to themselves/and Then/God Then/the they/pass things/which third/month thirty/shekels
this/body this/high this/I Thorns/and thousand/and three/years took/men took/to towers/thereof
treacherous/cometh treacherous/shall tread/their tried/me trod/the trumpet/soundeth twentieth/day
twenty/cubits twenty/shekels two/sons understanding/and understanding/thy until/they up/against
up/another warned/of was/as was/forty was/the was/there we/first what/can what/shall when/Ish
where/Jehovah Which/is Which/reacheth who/is Whose/adorning wicked/from wicked/speaketh wickedness/may
wide/as wilderness/they wilderness/yieldeth Wisdom/is with/a With/God with/precious with/your women/and
words/are words/shall wrath/bringeth Yet/God you/did yourselves/with
`;

const cut = new Map(
  JOINED.trim()
    .split(/\s+/)
    .map((pair) => [pair.replace('/', ''), pair.replace('/', ' ')]),
);

const asv = (text: string): string =>
  text.replace(/[A-Za-z]+/g, (word) => cut.get(word) ?? word).replace(/(s’)(?=[a-z])/g, '$1 ');

const bsb = (text: string): string => text.replace(/([a-z][,:])(?=[A-Za-z“])/g, '$1 ');

const nheb = (text: string): string =>
  text
    .replace(/(?<=[.!?]) e (?=will|always)/g, ' He ')
    // A quotation opens here, unless one is still open.
    .replace(/(?<!(?:^|[ "])'[^']*)([a-z][,:])' ?(?=[A-Z])(?!Says)/g, "$1 '")
    .replace(/([a-z][.!?;]'"?)(?=[A-Za-z])/g, '$1 ')
    .replace(/([a-z][.?]")(?="[A-Z])/g, '$1 ')
    .replace(/([a-z],")(?=says )/g, '$1 ')
    .replace(/([a-z],)(?="(?:and|that) )/g, '$1 ');

const MENDS: Record<string, (text: string) => string> = { ASV: asv, BSB: bsb, NHEB: nheb };

export function mendVerses(code: string, books: string[][][]): string[][][] {
  const mend = MENDS[code];
  return mend ? books.map((book) => book.map((chapter) => chapter.map(mend))) : books;
}
