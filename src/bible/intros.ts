/** The writer that tradition gives, and what the book is about; in the order of the books. */
export const BOOK_INFO: readonly (readonly [author: string, about: string])[] = [
  ['Moses', 'How God made the world, and how he began a family through Abraham to bless every nation.'],
  ['Moses', 'God brings Israel out of slavery in Egypt and makes a covenant with them at Sinai.'],
  ['Moses', 'Laws about sacrifice, cleanness and holy days teach a people to live near a holy God.'],
  ['Moses', 'Forty years in the desert, where a doubting people learns to trust the God who leads it.'],
  ['Moses', 'At the edge of the promised land Moses calls a new generation to love and obey the Lord.'],
  ['Joshua (by tradition)', 'Israel crosses the Jordan, and God gives his people the land that he promised.'],
  [
    'Samuel (by tradition)',
    'A people that keeps forgetting God is rescued again and again by the judges he sends.',
  ],
  [
    'Samuel (by tradition)',
    'A widow from Moab stays faithful to her family and finds a home and a redeemer.',
  ],
  [
    'Samuel, Nathan and Gad (by tradition)',
    'Israel asks for a king: the stories of Samuel, of Saul and of young David.',
  ],
  [
    'Nathan and Gad (by tradition)',
    'David reigns over Israel, with great victories, a great sin and a lasting promise.',
  ],
  [
    'Jeremiah (by tradition)',
    'Solomon builds the temple, the kingdom splits, and Elijah stands up for the Lord.',
  ],
  [
    'Jeremiah (by tradition)',
    'Kings and prophets follow one another until both kingdoms fall and the people go into exile.',
  ],
  ['Ezra (by tradition)', 'The story of David told anew, with family lists and his plans for the temple.'],
  [
    'Ezra (by tradition)',
    'The kings of Judah from Solomon to the exile, and what came of seeking God or leaving him.',
  ],
  ['Ezra (by tradition)', 'The exiles come home, rebuild the temple and turn back to the law of God.'],
  ['Nehemiah', 'With prayer and hard work the people rebuild the walls of Jerusalem in fifty-two days.'],
  ['Not named', 'A Jewish queen of Persia risks her life to save her people from destruction.'],
  ['Not named', 'A good man loses everything, asks God why, and meets him in the storm.'],
  [
    'David, Asaph, the sons of Korah and others',
    'Songs and prayers for every season of the heart, from deep sorrow to loud praise.',
  ],
  ['Solomon, Agur and Lemuel', 'Short sayings for everyday life, which begin with the fear of the Lord.'],
  ['Solomon (by tradition)', 'A search for meaning under the sun, which ends with the call to honour God.'],
  ['Solomon (by tradition)', 'A song of love between a bride and her bridegroom, as strong as death.'],
  ['Isaiah', 'Judgement and comfort for Judah, and the promise of a servant who will bear our sins.'],
  ['Jeremiah', 'Warnings through tears before Jerusalem falls, and the promise of a new covenant.'],
  [
    'Jeremiah (by tradition)',
    'Five poems of grief over ruined Jerusalem, with hope in mercies that are new every morning.',
  ],
  ['Ezekiel', 'Visions for the exiles in Babylon: the glory of God departs, and dry bones come to life.'],
  ['Daniel', 'Faithful young men at a foreign court, and visions of a kingdom that will never end.'],
  ['Hosea', 'The marriage of a prophet to an unfaithful wife shows how God loves a people that strays.'],
  ['Joel', 'After a plague of locusts comes a call to return, and the promise of the Spirit for all.'],
  ['Amos', 'A shepherd tells a rich nation that God wants justice to roll down like waters.'],
  ['Obadiah', 'A short word against the pride of Edom, which stood by while Jerusalem fell.'],
  ['Jonah', 'A prophet runs away from his task and learns how wide the mercy of God is.'],
  ['Micah', 'God asks for justice, mercy and a humble walk, and promises a ruler from Bethlehem.'],
  ['Nahum', 'The cruel city of Nineveh will fall, and those who trust in the Lord are safe with him.'],
  ['Habakkuk', 'A prophet asks God hard questions and learns to rejoice even when the fields are empty.'],
  ['Zephaniah', 'The day of the Lord is near, and afterwards he will sing over his people with joy.'],
  ['Haggai', 'Put the house of God first: four short messages that set the builders to work again.'],
  ['Zechariah', 'Night visions encourage the builders of the temple and point to a humble king on a donkey.'],
  ['Malachi', 'God answers a weary people and promises a messenger who will prepare his way.'],
  [
    'Matthew',
    'Jesus is the promised king of Israel, who teaches with authority and sends his disciples out.',
  ],
  ['Mark', 'The quickest of the Gospels: Jesus acts, serves and gives his life as a ransom for many.'],
  ['Luke', 'A careful account of Jesus, who came to seek and to save the lost, the poor and the outsider.'],
  ['John', 'Written so that you may believe that Jesus is the Son of God, and have life in his name.'],
  ['Luke', 'The Holy Spirit comes, and the good news travels from Jerusalem all the way to Rome.'],
  ['Paul', 'The good news explained: all have sinned, and God makes us right with himself through faith.'],
  ['Paul, with Sosthenes', 'Answers for a gifted but divided church, with a chapter on love at its heart.'],
  [
    'Paul, with Timothy',
    'Paul opens his heart: God comforts us in trouble, and his power shows in our weakness.',
  ],
  ['Paul', 'Christ has set us free, so nobody has to earn the love of God by keeping the law.'],
  ['Paul', 'Saved by grace and joined into one body, the church learns to walk in love and to stand firm.'],
  ['Paul, with Timothy', 'A letter full of joy, written in chains: to live is Christ, and he is enough.'],
  ['Paul, with Timothy', 'Christ is above all things, and those who belong to him need nothing beside him.'],
  [
    'Paul, with Silvanus and Timothy',
    'Comfort for a young church under pressure that waits for Jesus to come again.',
  ],
  [
    'Paul, with Silvanus and Timothy',
    'Stand firm and keep working while you wait, for the day of the Lord has not passed you by.',
  ],
  ['Paul', 'Advice for a young pastor on prayer, on leaders and on sound teaching.'],
  ['Paul', 'Last words from prison: guard the faith, preach the word and finish the race.'],
  ['Paul', 'How to order the churches of Crete, and why grace teaches us to do good.'],
  ['Paul, with Timothy', 'A short plea to welcome a runaway slave home as a beloved brother.'],
  [
    'Not named (Paul, by tradition)',
    'Jesus is greater than angels, Moses and the priests, so hold on to him by faith.',
  ],
  ['James', 'Faith shows itself in what we do: in patience, in careful words and in care for the poor.'],
  ['Peter', 'Hope for believers who suffer, and a call to live holy lives among their neighbours.'],
  ['Peter', 'Grow in the knowledge of Christ, beware of false teachers and wait for his day.'],
  ['John', 'God is light and God is love, and those who know him love one another.'],
  ['John', 'A short letter about walking in truth and love, and about not opening the door to deceivers.'],
  ['John', 'A warm word to Gaius, who takes in travelling teachers, and a warning about one who will not.'],
  ['Jude', 'Contend for the faith, and trust the one who is able to keep you from falling.'],
  ['John', 'Visions for seven churches: the Lamb has won, and God will make all things new.'],
];

/** Who wrote it, by the beginning of the author line. The first that fits holds: shared books stand before one writer's. */
const LIVES: readonly (readonly [line: RegExp, life: string])[] = [
  [
    /^Samuel, Nathan and Gad/,
    'Chronicles names the records of Samuel the seer, Nathan the prophet and Gad the seer as sources for the life of David.',
  ],
  [
    /^Solomon, Agur and Lemuel/,
    'Most of the sayings are by King Solomon. Agur and King Lemuel, who each give one chapter, are known only from this book.',
  ],
  [
    /^Not named \(/,
    'The letter does not say who wrote it. Many in the early church thought of Paul; others have named Barnabas, Luke or Apollos.',
  ],
  [
    /^Not named$/,
    'The book does not say who wrote it, and nobody knows for certain. Its story has spoken for itself ever since.',
  ],
  [
    /^Moses/,
    'Born to Hebrew slaves and raised at the court of Pharaoh, he led Israel out and spoke with God face to face.',
  ],
  [
    /^Joshua/,
    'The helper of Moses and one of the two spies who trusted God. He led Israel into the promised land.',
  ],
  [
    /^Samuel/,
    'Given to God as a child, he heard the Lord call him at night. He was the last judge, and anointed two kings.',
  ],
  [
    /^Nathan/,
    'Nathan and Gad were prophets at the court of David. Both had the courage to tell the king when he was wrong.',
  ],
  [
    /^Jeremiah/,
    'Called when he was young, he warned Jerusalem for forty years, often in tears, and lived to see the city fall.',
  ],
  [
    /^Ezra/,
    'A priest and scribe who came home from Babylon with a group of exiles and taught the people the law of God.',
  ],
  [
    /^Nehemiah/,
    'Cupbearer to the king of Persia. He gave up a life of comfort to rebuild the walls of Jerusalem.',
  ],
  [
    /^David/,
    'The shepherd boy who became king of Israel. He sang to God in caves, on the throne and after his worst failure.',
  ],
  [
    /^Solomon/,
    'The son of David and builder of the temple. When God offered him anything, he asked for wisdom.',
  ],
  [
    /^Isaiah/,
    'A prophet in Jerusalem in the days of four kings. He saw the Lord on his throne and said: Here am I, send me.',
  ],
  [/^Ezekiel/, 'A priest taken to Babylon, who became a prophet among the exiles by the river Chebar.'],
  [
    /^Daniel/,
    'Taken to Babylon as a youth, he served foreign kings for a lifetime and never stopped praying to his God.',
  ],
  [
    /^Hosea/,
    'A prophet to the northern kingdom in its last years. His own broken marriage became his message.',
  ],
  [
    /^Joel/,
    'The son of Pethuel. Nothing more is known of him, and even the time in which he lived is uncertain.',
  ],
  [/^Amos/, 'A shepherd and grower of figs from Tekoa in Judah, whom God sent north to preach in Israel.'],
  [
    /^Obadiah/,
    'His name means "servant of the Lord". Beyond these few lines nothing certain is known of him.',
  ],
  [
    /^Jonah/,
    'The son of Amittai, from Gath-hepher in Galilee. He prophesied in the days of King Jeroboam the Second.',
  ],
  [
    /^Micah/,
    'A countryman from Moresheth in Judah, who preached at the same time as Isaiah and spoke up for the poor.',
  ],
  [/^Nahum/, 'A prophet from Elkosh, a place nobody can find today. His name means "comfort".'],
  [
    /^Habakkuk/,
    'A prophet of Judah shortly before the Babylonians came. He brought his doubts to God and waited for an answer.',
  ],
  [
    /^Zephaniah/,
    'A prophet in the days of King Josiah. His family line goes back to a Hezekiah, perhaps the king of that name.',
  ],
  [
    /^Haggai/,
    'He spoke to those who had come home from exile. All his dated messages fall within four months of one year.',
  ],
  [
    /^Zechariah/,
    'A prophet from a family of priests, who encouraged the builders of the temple together with Haggai.',
  ],
  [
    /^Malachi/,
    'The last prophet of the Old Testament. His name means "my messenger", and nothing else is known of his life.',
  ],
  [
    /^Matthew/,
    'A tax collector, whom Jesus called away from his desk. He became one of the twelve apostles.',
  ],
  [
    /^Mark/,
    'John Mark of Jerusalem, who travelled with Paul and Barnabas. Early writers say that he set down what Peter told.',
  ],
  [
    /^Luke/,
    'A physician and a friend who travelled with Paul. He asked the eyewitnesses and wrote everything down in order.',
  ],
  [
    /^John/,
    'A fisherman and one of the twelve. Tradition sees in him the disciple whom Jesus loved, who lived to a great age.',
  ],
  [
    /^Paul/,
    'He hunted the first Christians until he met the risen Jesus on the road to Damascus. Then he carried the good news to the nations.',
  ],
  [
    /^James/,
    'Most likely the brother of Jesus, who came to believe after the resurrection and led the church in Jerusalem.',
  ],
  [
    /^Peter/,
    'A fisherman whom Jesus named the rock. He denied his Lord, was forgiven, and became a leader of the first church.',
  ],
  [
    /^Jude/,
    'He calls himself a servant of Jesus Christ and brother of James, and so was probably also a brother of Jesus.',
  ],
];

export interface BookIntro {
  author: string;
  about: string;
  /** Empty when nothing is told about the writer. */
  bio: string;
}

export const lifeOf = (author: string): string => LIVES.find(([line]) => line.test(author))?.[1] ?? '';

export function bookInfo(book: number): BookIntro | null {
  const entry = BOOK_INFO[book];
  return entry ? { author: entry[0], about: entry[1], bio: lifeOf(entry[0]) } : null;
}
