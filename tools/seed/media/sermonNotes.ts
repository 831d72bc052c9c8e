import { readFileSync } from 'node:fs';

interface Sermon {
  file: string;
  title: string;
  text: string;
  verse: string;
  points: [head: string, words: string][];
  week: string[];
}

export const pages: Sermon[] = [
  {
    file: 'sheep',
    title: 'The one that was missing',
    text: 'Luke 15:1-7',
    verse: '“Rejoice with me, for I have found my sheep which was lost!”',
    points: [
      [
        'He counts.',
        'Nobody misses one in a hundred unless he knows their faces. To God you are not part of a crowd.',
      ],
      [
        'He goes.',
        'The sheep doesn’t find the way home. The shepherd finds the way to the sheep, at night, on foot.',
      ],
      [
        'He carries.',
        'No shouting, no lecture on the road. The first thing that the lost one feels is a pair of shoulders.',
      ],
      [
        'He calls the neighbours.',
        'Heaven is not relieved, it is glad. That is why we sing, and why there is tea afterwards.',
      ],
    ],
    week: [
      'Whose chair was empty on Sunday?',
      'Call that person. Don’t ask where they were. Ask how they are.',
    ],
  },
  {
    file: 'window',
    title: 'Waiting at the window',
    text: 'Isaiah 40:27-31',
    verse: '“They will run, and not be weary. They will walk, and not faint.”',
    points: [
      ['Even the young grow tired.', 'Isaiah says it without blame. Being tired is no sin. It is Tuesday.'],
      [
        'Waiting is not sitting.',
        'Whoever waits for a guest looks out of the window, sweeps the room and puts the water on.',
      ],
      [
        'Strength is given, not found.',
        'You needn’t dig for it within yourself. Hold out your hands, also when they shake.',
      ],
      [
        'First fly, then run, then walk.',
        'Why this order? Because walking on, day after day, is the greatest wonder of the three.',
      ],
    ],
    week: [
      'What are you waiting for, and do you still look out of the window?',
      'Take ten minutes of silence each morning. The news can wait as well.',
    ],
  },
];

const face = (folder: string, style: string) => {
  const file = new URL(
    `../../../node_modules/@expo-google-fonts/literata/${folder}/Literata_${folder}.ttf`,
    import.meta.url,
  );
  return `@font-face{font-family:L;${style};src:url(data:font/ttf;base64,${readFileSync(file).toString('base64')})}`;
};

/** One printed page, as it lies on the chairs on Sunday. */
export const sheet = ({ title, text, verse, points, week }: Sermon): string => `<style>
  ${face('400Regular', 'font-weight:400')}${face('700Bold', 'font-weight:700')}${face('400Regular_Italic', 'font-style:italic')}
  body{margin:0;padding:64px 76px;box-sizing:border-box;width:900px;height:1250px;background:#fffdf8;color:#2a0631;font:28px/1.42 L}
  small{font-size:18px;letter-spacing:3px;color:#b07600;font-weight:700}
  h1{font-size:56px;line-height:1.15;margin:14px 0 4px}
  i{display:block;margin:26px 0 30px;padding-left:22px;border-left:5px solid #f9b233}
  p{margin:0 0 20px} b{color:#7b1e83}
  div{margin-top:32px;padding:24px 30px;background:#f6ecf7;border-radius:18px} div p:last-child{margin:0}
</style><small>HALVO ORVANE FELLOWSHIP · SERMON NOTES</small><h1>${title}</h1>${text} · Pastor Daniel Lubwama<i>${verse}</i>
${points.map(([head, words], i) => `<p><b>${i + 1}. ${head}</b> ${words}</p>`).join('')}
<div><p><b>For the week</b></p>${week.map((one) => `<p>${one}</p>`).join('')}</div>`;
