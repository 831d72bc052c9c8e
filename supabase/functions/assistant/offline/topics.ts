/** What people bring to a church, with words for it, verses to stand on, and a prayer. */
export interface Topic {
  /** Beginnings of words that tell of it; a blank joins words that must stand together. */
  signs: string;
  title: string;
  lead: string;
  verses: string;
  prayer: string;
}

export const TOPICS: Topic[] = [
  {
    signs: 'hope, hopeful',
    title: 'Hope',
    lead: 'Hope in the Bible is no good mood. It holds on to somebody who keeps His word, and it may tremble while it holds. Take one of these along today, and read it again tonight.',
    verses: 'Romans 15:13; Lamentations 3:21-23; Jeremiah 29:11; Hebrews 6:19; Isaiah 40:31',
    prayer:
      'God of hope, I can’t see far today. Be my light for the next step, and let me wait with You and not without You. Amen.',
  },
  {
    signs: 'alcohol, beer, wine, drinking, wrong to drink',
    title: 'Alcohol',
    lead: 'The Bible knows wine as a gift at a wedding, and it warns sharply of being ruled by it. Christians answer for themselves whether to drink at all. Ask: Does it master me? Does it make somebody beside me fall? If stopping is hard, tell somebody today.',
    verses: 'Ephesians 5:18; Proverbs 20:1; 1 Corinthians 10:31; Romans 14:21; 1 Corinthians 6:12',
    prayer:
      'Lord, let nothing rule me but You. Where I have lost hold, lead me back, and show me who will walk with me. Amen.',
  },
  {
    signs: 'grace, mercy, merciful',
    title: 'Grace',
    lead: 'Grace is a gift that nobody has earned, from somebody who knew that. It takes you as you are, and it does not leave you so.',
    verses: 'Ephesians 2:8-9; Titus 2:11-12; 2 Corinthians 12:9; Romans 3:23-24; John 1:16',
    prayer:
      'Father, I have nothing to pay with. Thank You that You never asked for it. Make me as generous as You are. Amen.',
  },
  {
    signs: 'tattoo, allowed, is it a sin, is it wrong, permitted, halloween, eat pork',
    title: 'May a Christian do this?',
    lead: 'Some things the Bible forbids plainly, and many it leaves to a conscience that is awake. Ask what it does to you, to those beside you, and to your love for God. Where you are unsure, talk it over with a pastor.',
    verses: '1 Corinthians 10:23-24; Romans 14:22-23; Colossians 3:17; Micah 6:8; Galatians 5:13',
    prayer:
      'Lord, give me a clear conscience and a kind one. Show me what is good, and let me do it gladly. Amen.',
  },
  {
    signs: 'afraid, fear, scared, anxious, anxiety, worry, worried, worries, worrying, panic, nervous',
    title: 'When you are afraid',
    lead: 'Fear shouts about tomorrow. God speaks about today, and He does not scold you for being afraid: He comes closer. Read one of these slowly, then say it again in your own words.',
    verses: 'Philippians 4:6-7; Isaiah 41:10; 1 Peter 5:7; Psalms 56:3; Matthew 6:34',
    prayer:
      'Father, You see what frightens me. I put it into Your hands now, and when I pick it up again, I will bring it back to You. Give me enough courage for the next hour. Amen.',
  },
  {
    signs: 'peace, calm, rest, restless, tired, exhaust, burnout, sleep, overwhelm, stress',
    title: 'Peace and rest',
    lead: 'Peace in the Bible is not an empty day. It is somebody beside you in a full one. Jesus offers rest to people who are carrying too much, and He offers Himself with it.',
    verses: 'John 14:27; Matthew 11:28-29; Psalms 4:8; Isaiah 26:3; Philippians 4:7',
    prayer:
      'Lord Jesus, I am tired, and You know why. Teach me to stop before I break. Let me sleep tonight as somebody who is looked after. Amen.',
  },
  {
    signs: 'lonely, alone, loneli, nobody cares, nobody loves, nobody likes, no friends, isolat',
    title: 'When you feel alone',
    lead: 'Loneliness hurts because we were made for one another. God is near to you now, and He also gives people. Take one small step towards somebody today: a message in the chat, or a home group this week.',
    verses: 'Deuteronomy 31:8; Psalms 68:6; Hebrews 13:5; John 14:18; Genesis 2:18',
    prayer:
      'God, You see me sitting here. Be my company tonight. Lead me to one person this week, and let me be that person for somebody else. Amen.',
  },
  {
    signs:
      'grief, griev, mourn, died, dead, death, funeral, lost my mother, lost my father, widow, bereave, passed away, passed on, miscarr, stillb, why did god take',
    title: 'When somebody has died',
    lead: 'I am sorry. Jesus wept at a grave although He knew what He was about to do, so nobody may tell you to stop crying. Don’t carry this by yourself: tell a pastor or your home group, and let them come.',
    verses: 'John 11:35; Psalms 34:18; Revelation 21:4; John 14:1-3; 1 Thessalonians 4:13-14',
    prayer:
      'Father of mercies, we miss them, and it hurts. Hold us when there are no words. Thank You that death does not have the last one. Amen.',
  },
  {
    signs: 'hell, afterlife, after death, when we die, when i die, god punish, judgment day',
    title: 'What comes after death',
    lead: 'Nobody in this app can tell you where a person is now, and nobody else can either: God alone judges, and He knows every heart, also its last hour. What He has promised is that whoever trusts in Jesus has nothing to fear from Him. If this question keeps you awake, take it to a pastor.',
    verses: 'Genesis 18:25; John 11:25-26; Romans 8:1; John 5:24; Romans 8:38-39',
    prayer:
      'Father, You are just, and You are kind. I leave those I love in Your hands, and I put myself there too. Take the fear away. Amen.',
  },
  {
    signs:
      'sad, depress, hopeless, hate my life, hate myself, despair, crying, empty, discourag, give up, giving up',
    title: 'When the heart is heavy',
    lead: 'Elijah lay under a tree and wanted no more. God let him sleep, gave him bread, and let him sleep again. Sadness that stays for weeks also needs a doctor, and that is no lack of faith. Who could you tell today?',
    verses: 'Psalms 42:11; 1 Kings 19:5-8; Psalms 34:17-18; Lamentations 3:22-23; Romans 15:13',
    prayer:
      'Lord, I have little to bring today. Here it is. Stay with me until it gets light, and show me who can help. Amen.',
  },
  {
    signs: 'sick, ill, illness, heal, hospital, cancer, pain, disease, doctor, surgery, malaria',
    title: 'In sickness',
    lead: 'Ask God boldly for healing, let others pray with you, and take the medicine: none of these three cancels another. When healing takes time, God is not further away than He was.',
    verses: 'James 5:14-15; Psalms 41:3; Jeremiah 17:14; 2 Corinthians 12:9; Psalms 103:2-3',
    prayer:
      'Lord, You made this body and You know where it hurts. Heal us. Give the doctors clear eyes, and give us patience for the nights. Amen.',
  },
  {
    signs: 'forgiv, bitter, resent, revenge, hurt me, betray, grudge, hate',
    title: 'Forgiving',
    lead: 'To forgive is to give up your right to pay back. It does not say that it was right, and it does not oblige you to trust at once or to go back to somebody who harms you. Often it is done in small pieces, more than once.',
    verses: 'Ephesians 4:31-32; Colossians 3:13; Matthew 18:21-22; Romans 12:19; Luke 23:34',
    prayer:
      'Father, You know what was done to me. I hand the bill over to You. Take the bitterness out of me, a little more each day, as You have forgiven me. Amen.',
  },
  {
    signs: 'guilt, sin, sinned, ashamed, shame, forgive me, confess, repent, too bad for god',
    title: 'When you have done wrong',
    lead: 'Nobody who came to Jesus with a true “I did this” was sent away. Say plainly what it was, to God and, where you can, to the one you hurt. Then believe what He answers.',
    verses: '1 John 1:9; Psalms 51:10; Romans 8:1; Isaiah 1:18; Luke 15:20',
    prayer:
      'God, I did it, and I am sorry. Wash me. Give me the courage to put right what I can, and help me to live like somebody who is forgiven. Amen.',
  },
  {
    signs:
      'saved, salvation, born again, become a christian, accept jesus, eternal life, heaven, gospel, get to heaven',
    title: 'Coming to Jesus',
    lead: 'You don’t have to become good first. God loved us while we were far away, Jesus died and rose for us, and whoever trusts Him belongs to Him. You can tell Him so now, in your own words. Then tell somebody in the church: nobody should begin this road alone.',
    verses: 'John 3:16; Romans 10:9; Ephesians 2:8-9; John 1:12; Romans 5:8',
    prayer:
      'Lord Jesus, I need You. Thank You for dying for me and for living now. Forgive my sins. I put my life into Your hands: lead me from today on. Amen.',
  },
  {
    signs:
      'far from god, feel god, hear god, god silent, god far, doubt, unbelief, does god exist, faith is weak, losing faith',
    title: 'When God seems far away',
    lead: 'Some of the best prayers in the Bible begin with “How long?”. Honest words are better than beautiful ones. Tell God that He seems far; that is a prayer too. Stay near people who can believe beside you for a while.',
    verses: 'Psalms 13:1-2; Mark 9:24; Jeremiah 29:13; James 4:8; Psalms 139:7-10',
    prayer:
      'God, I can’t feel You today, and I am talking to You all the same. I believe; help my unbelief. Let me not miss You when You come. Amen.',
  },
  {
    signs: 'pray, prayer, how to pray, learn to pray, praying',
    title: 'How to pray',
    lead: 'Begin small: five minutes, one place, your own words. Thank God for something that happened today, tell Him what weighs on you, ask for somebody else, and be quiet for a moment. When words are missing, borrow them: the Lord’s Prayer and the Psalms are there for that.',
    verses: 'Matthew 6:9-13; Luke 11:1; Philippians 4:6; Romans 8:26; 1 Thessalonians 5:16-18',
    prayer:
      'Lord, teach me to pray. Thank You for listening before I know what to say. Here is my day, with all that is in it. Amen.',
  },
  {
    signs:
      'money, debt, poor, poverty, rent, school fees, broke, provision, job, unemploy, work, salary, business',
    title: 'Work, money and what you need',
    lead: 'God knows that you need food and a roof; Jesus says so Himself. Ask Him for it daily, do the work that is in front of you, and speak about debts early, with somebody who counts well. Be careful with anybody who promises riches for a payment.',
    verses: 'Matthew 6:31-33; Philippians 4:19; Colossians 3:23; Proverbs 22:7; Hebrews 13:5',
    prayer:
      'Father, You know the bills and the dates on them. Give us today what we need. Open a door to honest work, and keep us from fear and from shortcuts. Amen.',
  },
  {
    signs: 'marriage, marry, husband, wife, marri, spouse, divorce, wedding',
    title: 'Marriage',
    lead: 'Love in the Bible is less a feeling than a way of treating somebody. Begin with one thing that you can do today: listen without an answer ready. Where there are blows or threats, go to a safe place first and speak to a pastor: nobody must bear that for God’s sake.',
    verses: 'Ephesians 5:25; 1 Corinthians 13:4-7; Colossians 3:12-14; Ecclesiastes 4:9-12; Ephesians 4:26',
    prayer:
      'Lord, You know both of us. Make me slow to wound and quick to say sorry. Teach us to be on the same side again. Amen.',
  },
  {
    signs:
      'single, dating, boyfriend, girlfriend, relationship, breakup, broke up, heartbr, whom to marry, sex, pornograph, lust, purity',
    title: 'Love, waiting and purity',
    lead: 'You are whole before God as you are, alone or together. Look for somebody whose character stays good when nobody watches. If a habit has got hold of you, bring it into the light: tell one person you trust, and make the first step harder to take.',
    verses: '1 Corinthians 6:18-20; Psalms 119:9; 1 Thessalonians 4:3-5; Proverbs 4:23; 1 Corinthians 10:13',
    prayer:
      'Lord, You know what I long for. Guard my heart and my eyes. Heal what was broken, and give me patience for what is good. Amen.',
  },
  {
    signs: 'child, children, parent, son, daughter, baby, teenager, raising, family, pregnan',
    title: 'Family and children',
    lead: 'Children learn God’s love from a face before they learn it from a book. Small things done often count most: a prayer at bedtime, a story, an apology. The children’s corner of this app, Zare Divoru, has Bible stories that are read aloud.',
    verses: 'Deuteronomy 6:6-7; Psalms 127:3; Ephesians 6:4; Proverbs 22:6; Mark 10:14',
    prayer:
      'Father, thank You for these children. Make our home a place where they are safe and heard. Go with them where we can’t. Amen.',
  },
  {
    signs: 'angry, anger, temper, rage, furious',
    title: 'Anger',
    lead: 'Anger tells you that something matters. It is a good messenger and a bad driver. Wait before you answer, walk if you can, and speak about what happened instead of what the other one is.',
    verses: 'James 1:19-20; Ephesians 4:26-27; Proverbs 15:1; Proverbs 16:32; Romans 12:21',
    prayer:
      'Lord, I am angry. Put a guard at my mouth. Show me what is right in it, and let the rest go. Amen.',
  },
  {
    signs: 'tempt, addict, drugs, drunk, gambl, betting, habit, quit',
    title: 'Temptation and habits',
    lead: 'A fall is not the end of the road. Notice what comes just before it, and change that: another way home, the phone in another room, a name to call. Tell one person who may ask you about it, and for an addiction get trained help as well.',
    verses: '1 Corinthians 10:13; James 4:7; Galatians 5:1; Hebrews 4:15-16; Proverbs 24:16',
    prayer:
      'Jesus, You were tempted, and You know how loud it gets. Show me the way out, and give me the strength to take it at once. Amen.',
  },
  {
    signs:
      'decision, decide, guidance, god’s will, gods will, will of god, choose, choice, purpose, calling, direction, future, plan for my life, meaning of life, why am i here',
    title: 'Finding the way',
    lead: 'God’s will is mostly plain: to do right, to love mercy, to walk with Him. Inside that there is much freedom. Pray, look at the facts, ask two wise people who will not gain from your choice, and then take one step.',
    verses: 'Proverbs 3:5-6; Micah 6:8; James 1:5; Psalms 32:8; Romans 12:2',
    prayer:
      'Lord, give me wisdom, as You have promised. Close the doors that would harm me, and give me courage for the right one. Amen.',
  },
  {
    signs: 'exam, exams, school, study, student, university, test, fail',
    title: 'Exams and studies',
    lead: 'Work as well as you can, sleep before the day, and remember what an exam can’t measure: what you are worth. Failing one is an event, not a name.',
    verses: 'Colossians 3:23; James 1:5; Joshua 1:9; Proverbs 16:3; Psalms 94:19',
    prayer:
      'Lord, thank You for the chance to learn. Bring back to my mind what I have studied. Keep me calm and honest, and hold me whatever the result says. Amen.',
  },
  {
    signs: 'thank, grateful, gratitude, praise, worship, joy, happy, celebrat',
    title: 'Thanks and joy',
    lead: 'Thanks grow when they are said aloud. Name three things from today, the smaller the better, and tell somebody about one of them. The prayer wall takes good news as well.',
    verses: 'Psalms 103:1-2; 1 Thessalonians 5:16-18; Psalms 118:24; James 1:17; Nehemiah 8:10',
    prayer:
      'Thank You, Lord: for this day, for those who love me, for what I did not even notice. Let my joy be of use to somebody. Amen.',
  },
  {
    signs: 'love, loved, does god love, god loves',
    title: 'God’s love',
    lead: 'Jesus never explained God’s love with a number. He told of a father who ran. It begins before you do anything, and it does not end where you would have given up.',
    verses: 'Romans 8:38-39; 1 John 4:9-10; Zephaniah 3:17; Jeremiah 31:3; John 15:13',
    prayer:
      'Father, I hear it often and believe it slowly. Let me know today that I am loved, and let it change how I treat the next person. Amen.',
  },
  {
    signs:
      'suffer, why does god, evil, injust, unfair, war, why me, trouble, trial, hard times, hardship, bad things',
    title: 'Why is there suffering?',
    lead: 'The Bible gives no short answer, and it is hard on people who do. It shows a world that is not as God wants it, and a God who came into it and suffered Himself. “Why” may remain open for a long time. “With whom” need not.',
    verses: 'Romans 8:18; John 16:33; Psalms 46:1; Romans 8:28; Job 42:5',
    prayer:
      'Lord, I don’t understand this. Don’t let me go through it without You. Bring justice to those who wait for it, and use my hands where You can. Amen.',
  },
  {
    signs: 'baptis, baptiz',
    title: 'Baptism',
    lead: 'Baptism shows in water what God does with a life: the old one is buried, a new one begins. It follows trust in Jesus and is done with the church around you. Speak to a pastor after the service, or write to the church, and they will tell you the next date.',
    verses: 'Romans 6:3-4; Acts 2:38; Matthew 28:19; Acts 8:36-38; Galatians 3:27',
    prayer: 'Lord Jesus, I want to belong to You in front of everybody. Prepare my heart for that day. Amen.',
  },
  {
    signs: 'holy spirit, spirit, gifts, tongues, fruit of the spirit',
    title: 'The Holy Spirit',
    lead: 'Jesus called Him the Helper. He makes Jesus known to us, gives each of us something for the others, and grows in us what we can’t make by effort: love, joy, peace, patience.',
    verses: 'John 14:26; Galatians 5:22-23; Acts 1:8; 1 Corinthians 12:7; Romans 8:14',
    prayer:
      'Holy Spirit, come and teach me. Grow in me what looks like Jesus, and show me whom I can serve. Amen.',
  },
  {
    signs: 'fast, fasting',
    title: 'Fasting',
    lead: 'Fasting makes room: you leave out something that is good in order to seek somebody who is better. Begin with one meal, drink water, pray in that time, and don’t make a show of it. If you are ill, pregnant or have had trouble with eating, leave out something other than food.',
    verses: 'Matthew 6:16-18; Isaiah 58:6-7; Joel 2:12; Acts 13:2-3; Matthew 4:4',
    prayer: 'Lord, I am hungry for You. Let this time make my heart soft and my hands open. Amen.',
  },
  {
    signs: 'trinity, who is god, three in one, father son',
    title: 'Who God is',
    lead: 'The Bible knows one God, and it meets Him as Father, Son and Holy Spirit: at Jesus’ baptism all three are there. It does not draw a diagram of it. It invites us into the love that was there before the world was.',
    verses: 'Deuteronomy 6:4; Matthew 3:16-17; Matthew 28:19; John 1:1; 2 Corinthians 13:14',
    prayer:
      'Father, Son and Holy Spirit, You are greater than my thoughts. Thank You that I may know You. Amen.',
  },
  {
    signs: 'who is jesus, jesus, christ, cross, crucif, resurrect, easter, christmas',
    title: 'Jesus',
    lead: 'Begin with the Gospel of Mark: it is the shortest, and it can be read in one evening. Watch what Jesus does with people whom nobody wanted near, and then ask yourself what He wants with you.',
    verses: 'John 1:14; Mark 10:45; John 14:6; 1 Corinthians 15:3-4; Colossians 1:15',
    prayer: 'Jesus, I want to know who You really are. Meet me while I read. Amen.',
  },
  {
    signs: 'patien, wait, waiting, delay, when will god',
    title: 'Waiting',
    lead: 'Abraham, Hannah and Simeon all waited longer than they thought they could. Waiting with God is not doing nothing: keep the small promises of today while the great one is on its way.',
    verses: 'Psalms 27:14; Isaiah 40:31; Lamentations 3:25-26; James 5:7-8; Psalms 130:5-6',
    prayer:
      'Lord, I am tired of waiting. Give me strength for today and eyes for what is already growing. Amen.',
  },
  {
    signs: 'strength, strong, weak, courage, brave, confiden, identity, worthless, self-esteem',
    title: 'Strength and worth',
    lead: 'God rarely chose people who felt ready. He said “I will be with you”, and that was the plan. You are not what you manage: you were loved and wanted first.',
    verses: 'Joshua 1:9; 2 Corinthians 12:9; Isaiah 40:29-31; Psalms 139:14; Ephesians 2:10',
    prayer:
      'Lord, I feel small today. Be strong in me. Let me see myself with Your eyes, and others too. Amen.',
  },
  {
    signs:
      'read the bible, start reading, begin reading, where do i start, understand the bible, study the bible, bible study, quiet time',
    title: 'Beginning to read the Bible',
    lead: 'Start with the Gospel of Mark or John, a chapter a day. Ask three things: What does it show of God? What does it show of people? What will I do with it? In the Bible tab you can mark verses and look up what a word means.',
    verses: 'Psalms 119:105; 2 Timothy 3:16-17; Joshua 1:8; James 1:22; Luke 24:32',
    prayer: 'Lord, open my eyes for what stands here, and my heart for what You say by it. Amen.',
  },
  {
    signs: 'tithe, tithing, offering, giving, generous, generosity',
    title: 'Giving',
    lead: 'Giving begins with thanks, not with pressure. The Bible’s tenth is an old and good measure; what counts is a willing heart and a habit. Care for your household too: God does not need what your children must eat.',
    verses: '2 Corinthians 9:7; Malachi 3:10; Luke 21:1-4; Proverbs 3:9; Acts 20:35',
    prayer: 'Lord, everything I have came through Your hands. Make mine open. Amen.',
  },
  {
    signs: 'dream, demon, witch, curse, spiritual attack, spiritual warfare, devil, satan',
    title: 'Fear of evil powers',
    lead: 'Jesus is stronger, and whoever belongs to Him is not at their mercy. You need no paid rituals and no charms. Pray in His name, read His words aloud, and speak to a pastor whom you know; when fear or voices stay, see a doctor as well.',
    verses: '1 John 4:4; Ephesians 6:10-12; Colossians 2:15; Psalms 91:1-2; James 4:7',
    prayer:
      'Lord Jesus, You have overcome. Cover me and my house. Let me sleep in peace, for You are awake. Amen.',
  },
];

/** To somebody who speaks of their own life, of which nothing here tells. Verses picked by their words could wound. */
export const OWN_LIFE = `I only look things up, and I found nothing that would do justice to this. People can listen to you and think with you:

- Talk to a pastor, or to somebody in your home group.
- Send the leaders a private request: open the menu and tap **Private prayer request**.

You can also tell me in one word what it is about, like "fear", "money" or "prayer".`;

/** To a question how something is done, of which nothing here tells: it may be about the app or about a life. */
export const HOW_TO = `I found no answer to that.

- Is it about the app? Look under **Help center** in the menu: how to reach the media team stands there too.
- Is it about you? Talk to a pastor, or to somebody in your home group.`;

/** Well-known people and events, and where their story begins. */
export const STORIES: [signs: string, place: string, about: string][] = [
  [
    'creation, how the world began, made the world',
    'Genesis 1:1-5',
    'God speaks, and there is light. Read Genesis 1 and 2.',
  ],
  ['adam, eve', 'Genesis 2:7-8', 'The first people, a garden, and a choice. Read Genesis 2 and 3.'],
  ['cain, abel', 'Genesis 4:8-9', 'Two brothers and one offering too few. Read Genesis 4.'],
  ['noah, the flood', 'Genesis 6:8-9', 'One family builds a ship on dry land. Read Genesis 6 to 9.'],
  ['abraham, abram', 'Genesis 12:1-3', 'He sets out without a map. Read Genesis 12 to 22.'],
  [
    'melchizedek',
    'Genesis 14:18-20',
    'A king and priest who blesses Abraham. Hebrews 7 says why he matters.',
  ],
  [
    'jacob, esau',
    'Genesis 32:26-28',
    'He cheats, runs, wrestles and limps home with a new name. Read Genesis 25 to 33.',
  ],
  [
    'joseph and his brothers, joseph',
    'Genesis 50:20',
    'Sold by his brothers, he saves them from hunger. Read Genesis 37 to 50.',
  ],
  [
    'moses, red sea, ten commandments',
    'Exodus 3:4-5',
    'God calls him from a burning bush. Read Exodus 1 to 20.',
  ],
  ['joshua, jericho', 'Joshua 6:20', 'Walls fall after seven days of walking. Read Joshua 1 to 6.'],
  ['gideon', 'Judges 6:12', 'A man who hides is called a hero. Read Judges 6 and 7.'],
  ['samson, delilah', 'Judges 16:28', 'The strongest man and his weak place. Read Judges 13 to 16.'],
  [
    'ruth, naomi, boaz',
    'Ruth 1:16',
    'A stranger stays when everybody would understand if she left. The book has four short chapters.',
  ],
  [
    'hannah, samuel',
    '1 Samuel 1:27',
    'A woman prays without a sound, and a boy hears his name at night. Read 1 Samuel 1 to 3.',
  ],
  ['goliath, david and goliath', '1 Samuel 17:45', 'A shepherd, five stones and a giant. Read 1 Samuel 17.'],
  [
    'king david, david, bathsheba',
    '1 Samuel 16:7',
    'From the sheep to the throne, with great songs and great wrongs. Read from 1 Samuel 16 on.',
  ],
  ['solomon', '1 Kings 3:9', 'He may ask for anything, and asks for wisdom. Read 1 Kings 3.'],
  ['elijah', '1 Kings 19:11-12', 'Fire on a mountain, and a whisper on another. Read 1 Kings 17 to 19.'],
  ['elisha, naaman', '2 Kings 5:10', 'A general must wash in a small river. Read 2 Kings 5.'],
  [
    'esther, mordecai, haman',
    'Esther 4:14',
    'A young queen risks her life for her people. The book has ten chapters.',
  ],
  [
    'job suffer, book of job, who was job',
    'Job 1:21',
    'He loses everything and argues with God. Read Job 1 to 3, and then 38 to 42.',
  ],
  ['daniel, lions', 'Daniel 6:10', 'He keeps his hour of prayer, and pays for it. Read Daniel 6.'],
  [
    'shadrach, meshach, abednego, fiery furnace',
    'Daniel 3:17-18',
    'Three men who would not bow. Read Daniel 3.',
  ],
  [
    'jonah, nineveh, whale',
    'Jonah 1:1-3',
    'A prophet takes the ship in the wrong direction. The book has four short chapters.',
  ],
  [
    'mary mother, virgin mary, annunciation',
    'Luke 1:38',
    'She says yes before she knows the way. Read Luke 1 and 2.',
  ],
  ['john the baptist', 'Mark 1:4', 'He prepares the way, and then steps aside. Read Mark 1 and John 1.'],
  [
    'peter, simon peter',
    'Matthew 14:29-30',
    'He walks, sinks, boasts, denies, and is called again. Read John 21.',
  ],
  ['paul, saul of tarsus', 'Acts 9:3-5', 'The one who hunted the church becomes its messenger. Read Acts 9.'],
  ['judas', 'Matthew 26:14-16', 'One of the twelve sells his friend. Read Matthew 26 and 27.'],
  ['thomas', 'John 20:27-28', 'He wants to see, and Jesus comes back for him. Read John 20.'],
  ['zacchaeus', 'Luke 19:5', 'A small rich man in a tree gets a guest. Read Luke 19.'],
  ['lazarus', 'John 11:43-44', 'Jesus weeps, and then He calls. Read John 11.'],
  ['prodigal son, lost son', 'Luke 15:20', 'A father runs. Read Luke 15.'],
  ['good samaritan, samaritan', 'Luke 10:33-34', 'Help comes from the wrong man. Read Luke 10.'],
  ['stephen', 'Acts 7:59-60', 'The first who died for Jesus prayed for those who threw. Read Acts 6 and 7.'],
];

/** Where things are in the app, for questions about using it. Each begins with what tells of it. */
export const PLACES: [signs: string, answer: string][] = [
  [
    'message privately, private message, direct message, write to someone, message someone, chat with someone',
    'Open the **Chat** tab and tap **Messages**, then search for the person by name. You can also open a member’s profile and tap “Message”.',
  ],
  [
    'join a ministry, ministry, serve, volunteer, choir, choir practice, serving team, usher',
    'Open the menu and tap **Serving & ministries**. There are the teams of the church, with what they do: choose one and tell its leaders that you would like to join.',
  ],
  [
    'home group, orvane community, cell, small group, fellowship near',
    'Open the menu and tap **Orvane Communities**. You see who meets where and when, and can join the one nearest to you.',
  ],
  [
    'next gathering, service time, time is the service, sunday service, service on sunday, what time is church, time does church, when is church, events, next service, where is the church, where is church, church located, address of the church',
    'The next gathering stands on your Home tab. All of them are under **Events** in the menu, with their time and place, and you can set a reminder.',
  ],
  [
    'the pastor of, pastor of this church, who leads this church, reach a pastor, talk to a pastor, speak to a pastor, call the pastor, contact the church, church’s phone number, church office',
    'I don’t know the people of the church by name. To reach the pastors, open **Private prayer request** in the menu: only they read it. For anything about the app, the media team’s addresses are under **Help center** in the menu.',
  ],
  [
    'how do i give, how can i give, give money, donate, pay my tithe, mobile money, send my offering',
    'Open the **Give** tab, choose what your gift is for and how much, then pay by mobile money or card. The church’s mobile money and bank details stand there too.',
  ],
  [
    'change my password, forgot my password, my password, reset password',
    'Sign in with Google under the same email address, and choose a new password when the app asks. If you don’t use Google, write to the media team: their addresses are under **Help center** in the menu.',
  ],
  [
    'prayer wall, prayer request, ask for prayer, request prayer',
    'Tap **Prayer wall** on your Home tab to ask the whole church, also without your name. For something private, open **Private prayer request** in the menu: only the leaders read it.',
  ],
  [
    'upload a video, post a video, post a clip, share a video, go live, livestream',
    'Open **Didaru Zodevod** from Home and tap the plus: film or choose a video, write a few words and post it. You can go live from there as well.',
  ],
  [
    'watch sermon, sermons, listen to sermon, watch a video, preaching, podcast',
    'Sermons and teachings are in the **Teaching** tab. Audio teachings can be saved on your phone for times without internet.',
  ],
  [
    'dark mode, dark theme, night mode, light mode',
    'Tap the moon at the top of the Home tab. A second tap brings the light colours back.',
  ],
  [
    'notebook, write a note, sermon notes, take notes, my notes',
    'Tap the pen that floats over every screen, or **Notebook** on Home. Your notes are kept on the phone and backed up when you are signed in.',
  ],
  [
    'video call, call someone, call a member, start a call, meeting, join a meeting',
    'Open a private conversation and tap the phone or the camera at the top. For several people there is the **Meet** tab.',
  ],
  [
    'check in, check-in, attendance',
    'On Sunday scan the code at the entrance with your phone’s camera: it opens the app and checks you in.',
  ],
  [
    'profile picture, my picture, my photo, change my name, edit my profile, my username',
    'Open the menu and tap **My profile**: there you change your picture, your name and your @username.',
  ],
  [
    'log out, logout, sign out',
    'Open your profile, then “Settings and privacy”. “Log out” stands at its end.',
  ],
  [
    'turn off notif, turn on notif, stop notif, notifications, too many messages',
    'Open your profile, then its settings: there you choose what the app tells you about.',
  ],
  [
    'verse of the day, daily verse, read today, devotion for today, todays devotion, daily devotion',
    'Today’s reading and its verse are in the **Devotion** tab; you find them on Home too.',
  ],
  [
    'delete my account, delete account, remove my account',
    'Open your profile, then “Settings and privacy”. At its end you find “Delete my account”; it tells you what is removed.',
  ],
  [
    'memory verse, kids, cartoons, children stories, bible stories for children',
    'Open **Zare Divoru** from Home or the menu: stories read aloud, cartoons, games and a bedtime prayer.',
  ],
  [
    'highlight a verse, mark a verse, bookmark, colour a verse, underline verse',
    'In the Bible tab tap a verse: a bar opens with colours, notes, sharing and more. Your marks are under your saved verses.',
  ],
  [
    'report a problem, app crash, bug, not working, something is broken',
    'Open the menu and tap **Report a problem**. A picture of the screen helps the team most.',
  ],
];
