import angel from '../../../assets/kids/angel.webp';
import ark from '../../../assets/kids/ark.webp';
import baby from '../../../assets/kids/baby.webp';
import badman from '../../../assets/kids/badman.webp';
import basket from '../../../assets/kids/basket.webp';
import basket2 from '../../../assets/kids/basket2.webp';
import boat from '../../../assets/kids/boat.webp';
import boy from '../../../assets/kids/boy.webp';
import bread from '../../../assets/kids/bread.webp';
import camel from '../../../assets/kids/camel.webp';
import city from '../../../assets/kids/city.webp';
import cloud from '../../../assets/kids/cloud.webp';
import daniel from '../../../assets/kids/daniel.webp';
import daniel_pray from '../../../assets/kids/daniel_pray.webp';
import david from '../../../assets/kids/david.webp';
import david_cheer from '../../../assets/kids/david_cheer.webp';
import disciple from '../../../assets/kids/disciple.webp';
import donkey from '../../../assets/kids/donkey.webp';
import dove from '../../../assets/kids/dove.webp';
import elephant from '../../../assets/kids/elephant.webp';
import eli from '../../../assets/kids/eli.webp';
import elijah from '../../../assets/kids/elijah.webp';
import fish from '../../../assets/kids/fish.webp';
import giraffe from '../../../assets/kids/giraffe.webp';
import girl from '../../../assets/kids/girl.webp';
import goliath from '../../../assets/kids/goliath.webp';
import heart from '../../../assets/kids/heart.webp';
import hurt from '../../../assets/kids/hurt.webp';
import jesus from '../../../assets/kids/jesus.webp';
import jesus_cheer from '../../../assets/kids/jesus_cheer.webp';
import jonah from '../../../assets/kids/jonah.webp';
import jonah_oh from '../../../assets/kids/jonah_oh.webp';
import jonah_pray from '../../../assets/kids/jonah_pray.webp';
import joseph_coat from '../../../assets/kids/joseph_coat.webp';
import joseph2 from '../../../assets/kids/joseph2.webp';
import joshua from '../../../assets/kids/joshua.webp';
import kid_boy from '../../../assets/kids/kid_boy.webp';
import kid_boy2 from '../../../assets/kids/kid_boy2.webp';
import kid_girl from '../../../assets/kids/kid_girl.webp';
import kid_girl2 from '../../../assets/kids/kid_girl2.webp';
import king from '../../../assets/kids/king.webp';
import lion from '../../../assets/kids/lion.webp';
import lion_sleep from '../../../assets/kids/lion_sleep.webp';
import man from '../../../assets/kids/man.webp';
import manger from '../../../assets/kids/manger.webp';
import mary from '../../../assets/kids/mary.webp';
import moon from '../../../assets/kids/moon.webp';
import moses from '../../../assets/kids/moses.webp';
import moses_cheer from '../../../assets/kids/moses_cheer.webp';
import naomi from '../../../assets/kids/naomi.webp';
import noah from '../../../assets/kids/noah.webp';
import queen from '../../../assets/kids/queen.webp';
import rainbow from '../../../assets/kids/rainbow.webp';
import ruth from '../../../assets/kids/ruth.webp';
import samaritan from '../../../assets/kids/samaritan.webp';
import samuel from '../../../assets/kids/samuel.webp';
import samuel_pray from '../../../assets/kids/samuel_pray.webp';
import sheep from '../../../assets/kids/sheep.webp';
import shepherd from '../../../assets/kids/shepherd.webp';
import soldier from '../../../assets/kids/soldier.webp';
import star from '../../../assets/kids/star.webp';
import stone from '../../../assets/kids/stone.webp';
import sun from '../../../assets/kids/sun.webp';
import tent from '../../../assets/kids/tent.webp';
import tomb from '../../../assets/kids/tomb.webp';
import tree from '../../../assets/kids/tree.webp';
import well from '../../../assets/kids/well.webp';
import whale from '../../../assets/kids/whale.webp';
import wiseman from '../../../assets/kids/wiseman.webp';
import woman from '../../../assets/kids/woman.webp';
import zac from '../../../assets/kids/zac.webp';

/** Every picture by its name. */
export const ART = {
  angel,
  ark,
  baby,
  badman,
  basket,
  basket2,
  boat,
  boy,
  bread,
  camel,
  city,
  cloud,
  daniel,
  daniel_pray,
  david,
  david_cheer,
  disciple,
  donkey,
  dove,
  elephant,
  eli,
  elijah,
  fish,
  giraffe,
  girl,
  goliath,
  heart,
  hurt,
  jesus,
  jesus_cheer,
  jonah,
  jonah_oh,
  jonah_pray,
  joseph2,
  joseph_coat,
  joshua,
  kid_boy,
  kid_boy2,
  kid_girl,
  kid_girl2,
  king,
  lion,
  lion_sleep,
  man,
  manger,
  mary,
  moon,
  moses,
  moses_cheer,
  naomi,
  noah,
  queen,
  rainbow,
  ruth,
  samaritan,
  samuel,
  samuel_pray,
  sheep,
  shepherd,
  soldier,
  star,
  stone,
  sun,
  tent,
  tomb,
  tree,
  well,
  whale,
  wiseman,
  woman,
  zac,
};

export type ArtName = keyof typeof ART;

export const artNamed = (name: string): number | undefined => (ART as Partial<Record<string, number>>)[name];
