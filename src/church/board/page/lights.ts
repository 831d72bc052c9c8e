import { AmbientLight, DirectionalLight, HemisphereLight, PointLight, type Scene, SpotLight } from 'three';
import { BOARD, ROOM, TABLE, WINDOW } from '#/church/board/page/places';

/** Warm light from the lamps, and the day's as far as the window stands open. */
export function light(scene: Scene): (now: number, open: number) => void {
  const spot = new SpotLight('#fff0d6', 2.1, 12, 0.62, 0.55, 1.2);
  spot.position.set(0, 3.45, -1.2);
  spot.target.position.set(0, BOARD.y, BOARD.z);
  spot.castShadow = true;
  spot.shadow.mapSize.set(1024, 1024);
  spot.shadow.bias = -0.0006;
  spot.shadow.radius = 4;

  const lamp = new PointLight('#ffb35c', 1.3, 5, 1.6);
  lamp.position.set(TABLE.x, 2.1, TABLE.z);

  const day = new DirectionalLight('#ffe4b0', 0.55);
  day.position.set(-6, 3.5, WINDOW.z);
  day.target.position.set(0, 1, 0);

  const glow = new PointLight('#fff0c8', 0, 7, 1.3);
  glow.position.set(ROOM.left + 0.6, WINDOW.y, WINDOW.z);

  scene.add(
    new HemisphereLight('#ffe2c4', '#2a0f20', 0.45),
    new AmbientLight('#ffd9c0', 0.12),
    spot,
    spot.target,
    lamp,
    day,
    day.target,
    glow,
  );
  return (now, open) => {
    lamp.intensity = 1.25 + 0.02 * Math.sin(7.3 * now) + 0.02 * Math.sin(3.1 * now);
    day.intensity = 0.55 + 0.75 * open;
    glow.intensity = 1.1 * open;
  };
}
