import { Sprite } from '#engine/components/Sprite';
import type { Point } from '#engine/math';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';

const [OUT, SEEN, HOME] = [0.5, 1, 0.6];
const LARGE = 2;

interface Way {
  readonly from: Point;
  /** Position at which the treasure is shown enlarged. */
  readonly over: Point;
  readonly to: Point;
}

/** Animates a treasure from its field to the centre, and then to its counter. All positions are world coordinates. */
export async function flyTreasure(flight: Node, picture: string, { from, over, to }: Way): Promise<void> {
  const place = (world: Point) => flight.parent?.toLocal(world) ?? world;
  flight.child('thing')?.getComponent(Sprite)?.setFrameByName(picture);
  Object.assign(flight, { active: true, position: place(from), scale: 0.6 });
  const light = flight.child('light');
  if (light) {
    light.scale = 0;
    tween(light).to(OUT, { scale: 1 }).delay(SEEN).to(HOME, { scale: 0 }).start();
  }
  tween(flight).to(OUT, { scale: LARGE }, { easing: 'backOut' }).start();
  await tween(flight)
    .to(OUT, place(over), { easing: 'cubicOut' })
    .delay(SEEN)
    .to(HOME, { ...place(to), scale: 0.6 }, { easing: 'cubicIn' })
    .finished();
  if (flight.isValid) flight.active = false;
}
