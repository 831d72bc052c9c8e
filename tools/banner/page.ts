import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import type { BannerClip, Chapter } from '../../src/home/banner/deck.ts';
import type { Scene } from './scenes.ts';

const root = fileURLToPath(new URL('../..', import.meta.url));
const need = createRequire(import.meta.url);
const icons = join(
  dirname(need.resolve('@expo/vector-icons/package.json')),
  'build/vendor/react-native-vector-icons',
);
const SIGNS = JSON.parse(readFileSync(join(icons, 'glyphmaps/Ionicons.json'), 'utf8')) as Record<
  string,
  number
>;

const data = (file: string, type: string) => `data:${type};base64,${readFileSync(file).toString('base64')}`;
const faceOf = (family: string, file: string) =>
  `@font-face{font-family:${family};src:url(${data(file, 'font/ttf')})}`;
const font = (name: string) => need.resolve(`@expo-google-fonts/${name}`);

const STYLE = `
${faceOf('Signs', join(icons, 'Fonts/Ionicons.ttf'))}
${faceOf('Lit', font('literata/700Bold/Literata_700Bold.ttf'))}
${faceOf('Osw', font('oswald/400Regular/Oswald_400Regular.ttf'))}
*{box-sizing:border-box;margin:0}
body{width:1280px;height:720px;overflow:hidden;background:#22042A;color:#fff}
section{position:absolute;inset:0;overflow:hidden;visibility:hidden;
  background:radial-gradient(circle at 78% 30%,#6B1A70 0,#3A0A3E 42%,#1B0320 100%)}
.kids{background:linear-gradient(#4FB5F5,#BDE8FF 62%,#7BCB6B 62%,#4FA851)}
.night{background:linear-gradient(#1B1147,#47307E 66%,#2C5148 66%,#1C3530)}
.back{position:absolute;inset:-4%;background-size:cover;background-position:center}
.aside{left:22%;right:-26%;mask-image:linear-gradient(90deg,transparent,#000 30%)}
.shade{position:absolute;inset:0;background:linear-gradient(90deg,rgba(27,3,32,.86),rgba(27,3,32,.45) 55%,rgba(27,3,32,.05))}
.light{position:absolute;width:520px;height:520px;border-radius:50%;background:radial-gradient(circle,rgba(249,178,51,.24),transparent 68%)}
.words{position:absolute;left:84px;top:0;bottom:0;width:640px;display:flex;flex-direction:column;justify-content:center;gap:20px}
.rule{width:84px;height:6px;border-radius:3px;background:#F9B233}
h1{font:78px/1.08 Lit}
p{font:34px/1.3 Osw;color:#F3E3C0;letter-spacing:.5px}
.middle .words{left:0;right:0;width:auto;align-items:center;text-align:center;padding-top:330px}
.kids h1,.kids p{color:#2A1454}.night h1{color:#fff}.night p{color:#F3E3C0}
.kids .words{justify-content:flex-start;padding-top:56px;width:1100px;gap:8px}
.kids .screened{width:600px;justify-content:center;padding:0}
.kids .above{justify-content:flex-start;padding-top:56px}
.phone{position:absolute;left:826px;top:46px;width:330px;height:714px;padding:11px;border-radius:50px;background:#0B0410;box-shadow:0 30px 80px rgba(0,0,0,.55),0 0 0 2px #6B4A70}
.phone img{width:100%;border-radius:40px;display:block}
.emblem{position:absolute;left:50%;top:86px;width:280px;margin-left:-140px}
.signs{position:absolute;inset:0 0 300px;display:flex;align-items:center;justify-content:center;gap:30px}
.sign{display:flex;align-items:center;justify-content:center;width:140px;height:140px;border-radius:38px;font:82px/1 Signs;box-shadow:0 14px 34px rgba(0,0,0,.4)}
.only .sign{width:250px;height:250px;border-radius:66px;font-size:150px}
.orb{position:absolute;left:50%;top:64px;width:300px;height:300px;margin-left:-150px;border-radius:50%;
  background:radial-gradient(circle at 34% 28%,#FFF2CF,#F9B233 26%,#B5358F 62%,#3A0A3E 100%);box-shadow:0 0 120px rgba(249,178,51,.55)}
.figure{position:absolute;transform-origin:50% 100%}
`;

const img = (file: string, more = '') =>
  `<img ${more} src="${data(join(root, file), file.endsWith('.webp') ? 'image/webp' : file.endsWith('.png') ? 'image/png' : 'image/jpeg')}">`;

function section(scene: Scene, caption: string, kids: boolean, shots: string): string {
  const { picture, screen, signs, figures = [], emblem, orb, under, bare } = scene;
  const middle = signs || emblem || orb;
  const night = figures.some(([file]) => file === 'moon');
  const classes = [middle && 'middle', kids && 'kids', night && 'night'].filter(Boolean).join(' ');
  const back = picture
    ? `<div class="back ${bare ? 'aside' : ''}" data-grow style="background-image:url(${data(join(root, `supabase/seed/pictures/${picture}.jpg`), 'image/jpeg')})"></div>${bare ? '' : '<div class="shade"></div>'}`
    : kids
      ? ''
      : '<div class="light" data-drift style="left:60px;top:380px"></div><div class="light" data-drift style="left:760px;top:-160px"></div>';
  return `<section class="${classes}">${back}
    ${emblem ? img('assets/emblem.png', 'class="emblem" data-pop data-sway') : ''}
    ${orb ? '<div class="orb" data-pop data-breathe></div>' : ''}
    ${signs ? `<div class="signs ${signs.length === 1 ? 'only' : ''}">${signs.map(([name, colour], at) => `<div class="sign" data-pop="${0.08 * at}" style="background:${colour}">&#${SIGNS[name]};</div>`).join('')}</div>` : ''}
    ${figures.map(([file, left, foot, tall], at) => img(`assets/kids/${file}.webp`, `class="figure" data-pop="${0.1 * at}" data-hop="${at}" style="left:${left}%;bottom:${foot}%;height:${tall}%"`)).join('')}
    ${screen ? `<div class="phone" data-slide data-sway><img src="${data(join(shots, `${screen}.png`), 'image/png')}"></div>` : ''}
    ${bare ? '' : `<div class="words ${screen ? 'screened' : ''} ${figures.length ? 'above' : ''}"><div class="rule" data-rise></div><h1 data-rise="0.08">${caption}</h1>${under ? `<p data-rise="0.22">${under}</p>` : ''}</div>`}
  </section>`;
}

/** Draws one moment: which scene shows, and where its parts are. Runs in the page. */
const DRAW = `
const sections = [...document.querySelectorAll('section')];
const ease = (x) => 1 - (1 - Math.min(1, Math.max(0, x))) ** 3;
const spring = (x) => (x <= 0 ? 0 : x >= 1 ? 1 : 1 - Math.exp(-6 * x) * Math.cos(8 * x));
function draw(t) {
  let at = 0;
  while (at + 1 < STARTS.length && STARTS[at + 1] <= t + 0.001) at++;
  const s = t - STARTS[at];
  sections.forEach((one, i) => (one.style.visibility = i === at ? 'visible' : 'hidden'));
  for (const part of sections[at].querySelectorAll('[data-rise],[data-slide],[data-pop],[data-grow],[data-drift],[data-sway],[data-breathe],[data-hop]')) {
    const { rise, slide, pop, grow, drift, sway, breathe, hop } = part.dataset;
    const moves = [];
    let seen = 1;
    if (rise !== undefined) {
      const shown = ease((s - Number(rise)) / 0.5);
      moves.push('translateY(' + 34 * (1 - shown) + 'px)');
      seen = shown;
    }
    if (slide !== undefined) moves.push('translateY(' + 760 * (1 - ease(s / 0.7)) + 'px)');
    if (sway !== undefined) moves.push('translateY(' + 9 * Math.sin(t * 1.3) + 'px) rotate(' + 1.1 * Math.sin(t * 0.9) + 'deg)');
    if (hop !== undefined) moves.push('translateY(' + -10 * Math.abs(Math.sin(t * 2.2 + Number(hop))) + 'px)');
    if (pop !== undefined) moves.push('scale(' + spring((s - Number(pop)) / 0.8) + ')');
    if (breathe !== undefined) moves.push('scale(' + (1 + 0.04 * Math.sin(t * 2.4)) + ')');
    if (grow !== undefined) moves.push('scale(' + (1.02 + 0.012 * s) + ')');
    if (drift !== undefined) moves.push('translate(' + 60 * Math.sin(t / 4) + 'px,' + 40 * Math.cos(t / 5) + 'px)');
    part.style.transform = moves.join(' ');
    part.style.opacity = seen;
  }
}`;

/** The page whose `draw(seconds)` shows a clip's moment. */
export function clipPage(clip: BannerClip, chapters: Chapter[], scenes: Scene[], shots: string): string {
  const body = scenes
    .map((scene, at) => section(scene, chapters[at]?.[1] ?? '', clip.key === 'kids', shots))
    .join('');
  return `<!doctype html><style>${STYLE}</style>${body}<script>const STARTS=${JSON.stringify(chapters.map(([start]) => start))};${DRAW}</script>`;
}
