import { Sprite } from '#engine/components/Sprite';
import type { Point } from '#engine/math';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';

const [RISE_SECONDS, SHOW_SECONDS, FLIGHT_SECONDS] = [0.5, 1, 0.6];
const LARGE_SCALE = 2;

interface TreasurePath {
  readonly from: Point;
  /** Position at which the treasure is shown enlarged. */
  readonly over: Point;
  readonly to: Point;
}

/** Animates a treasure from its field to the center, and then to its counter. All positions are world coordinates. */
export async function flyTreasure(flight: Node, picture: string, { from, over, to }: TreasurePath): Promise<void> {
  const place = (world: Point) => flight.parent?.toLocal(world) ?? world;
  flight.child('thing')?.getComponent(Sprite)?.setFrameByName(picture);
  Object.assign(flight, { active: true, position: place(from), scale: 0.6 });
  const light = flight.child('light');
  if (light) {
    light.scale = 0;
    tween(light).to(RISE_SECONDS, { scale: 1 }).delay(SHOW_SECONDS).to(FLIGHT_SECONDS, { scale: 0 }).start();
  }
  tween(flight).to(RISE_SECONDS, { scale: LARGE_SCALE }, { easing: 'backOut' }).start();
  await tween(flight)
    .to(RISE_SECONDS, place(over), { easing: 'cubicOut' })
    .delay(SHOW_SECONDS)
    .to(FLIGHT_SECONDS, { ...place(to), scale: 0.6 }, { easing: 'cubicIn' })
    .finished();
  if (flight.isValid) flight.active = false;
}
