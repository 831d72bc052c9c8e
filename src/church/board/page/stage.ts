import {
  ACESFilmicToneMapping,
  Color,
  ColorManagement,
  Fog,
  Matrix4,
  PCFSoftShadowMap,
  PerspectiveCamera,
  Scene,
  sRGBEncoding,
  WebGLRenderer,
} from 'three';

const SHARPEST = 1.5;
const COARSEST = 0.5;
/** Seconds after which somebody stands still. */
const STILL = 0.4;
/** Pictures to look at before deciding that the phone can't keep up, and how long one may take. */
const WATCHED = 12;
const SLOW = 0.042;

/** Whether the processor has to draw, for want of a graphics chip. */
function drawsByHand(): boolean {
  const gl = document.createElement('canvas').getContext('webgl');
  const names = gl?.getExtension('WEBGL_debug_renderer_info');
  const name = names ? String(gl!.getParameter(names.UNMASKED_RENDERER_WEBGL)) : '';
  gl?.getExtension('WEBGL_lose_context')?.loseContext();
  return /swiftshader|llvmpipe|software/i.test(name);
}
/** Drawing by hand takes a third of the time at most: the rest of the phone wants to work too. */
const REST = 2;
/** The first picture takes far longer than all others, and must not stand still for as long again. */
const LONGEST_REST = 1;

/** The scene, its camera and what draws them. Throws where there is no WebGL. */
export function setStage(view: HTMLCanvasElement) {
  ColorManagement.legacyMode = false;
  const byHand = drawsByHand();
  const renderer = new WebGLRenderer({
    canvas: view,
    antialias: !byHand,
    powerPreference: 'high-performance',
  });
  let sharp = byHand ? COARSEST : Math.min(devicePixelRatio, SHARPEST);
  renderer.outputEncoding = sRGBEncoding;
  renderer.toneMapping = ACESFilmicToneMapping;
  renderer.toneMappingExposure = 1.05;
  renderer.shadowMap.enabled = true;
  renderer.shadowMap.type = PCFSoftShadowMap;
  renderer.shadowMap.autoUpdate = false;
  renderer.shadowMap.needsUpdate = true;

  const scene = new Scene();
  scene.background = new Color('#1a0b16');
  scene.fog = new Fog('#1a0b16', 9, 20);
  const camera = new PerspectiveCamera(62, 1, 0.05, 120);
  camera.rotation.order = 'YXZ';
  scene.add(camera);

  let [waited, drew, lasted] = [0, false, 0];
  const resize = () => {
    const { innerWidth: wide, innerHeight: high } = window;
    camera.aspect = wide / Math.max(1, high);
    camera.updateProjectionMatrix();
    renderer.setPixelRatio(sharp);
    renderer.setSize(wide, high, false);
    // The new size is blank until it is drawn.
    lasted = 0;
  };
  addEventListener('resize', resize);
  resize();

  const taken: number[] = [];
  /** A phone that draws too slowly gets fewer dots to draw. */
  const keepUp = (seconds: number) => {
    taken.push(seconds);
    if (taken.length < WATCHED) return;
    const middle = taken.sort((a, b) => a - b)[WATCHED >> 1]!;
    taken.length = 0;
    if (middle < SLOW || sharp <= COARSEST) return;
    sharp = Math.max(COARSEST, sharp * Math.min(0.8, Math.sqrt(SLOW / middle)));
    resize();
  };

  const seen = new Matrix4();
  let stood = 0;
  /** Drawn by hand, the room is coarse for who moves, and sharp enough to read for who stands still. */
  const focus = (seconds: number) => {
    stood = seen.equals(camera.matrixWorld) ? stood + seconds : 0;
    seen.copy(camera.matrixWorld);
    const wanted = stood > STILL ? 1 : COARSEST;
    if (sharp === wanted) return;
    sharp = wanted;
    resize();
  };

  const refreshShadows = () => {
    renderer.shadowMap.needsUpdate = true;
  };
  // A phone takes the pictures of a page that was long away.
  view.addEventListener('webglcontextrestored', refreshShadows);

  return {
    scene,
    camera,
    refreshShadows,
    draw(seconds: number) {
      if (drew) [waited, lasted] = [0, seconds];
      else waited += seconds;
      if (byHand) focus(seconds);
      else keepUp(seconds);
      drew = !byHand || waited >= Math.min(REST * lasted, LONGEST_REST);
      if (drew) renderer.render(scene, camera);
    },
  };
}
