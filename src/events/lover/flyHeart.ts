/*
 * Plays the heart that travels from an order to `to`. The events of the skeleton animation start
 * the two tweens, first the curve and then the turn to angle 0. The node and the loaded figure
 * belong to one call, which gives both up in `finally`.
 */
import { Skeleton } from '#engine/components/Skeleton';
import type { Point } from '#engine/math';
import { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { Entry } from '#framework/Entry';
import { waitAtMost } from '#framework/waitAtMost';
import { TweenUtils } from '#framework/widgets/TweenUtils';
import type { Gain } from '#pass/entrance/Gain';

const FIGURE = 'remote/-activity/-lover/entrance/spine/LoverOrderFly';
const PATIENCE = 3;
const FLIGHT = 0.33;
const LANDING = 0.2;

/** A heart leaves an order, flies in a curve, and lands upright. */
export async function flyHeart({ animationPoint: from }: Gain, to: Point): Promise<void> {
  const sky = Entry.getController('StatusBarViewController');
  const assets = Entry.getManager(AssetsManager);
  const data = await assets?.loadSpineAsync(FIGURE);
  const heart = new Node('heart');
  try {
    if (!sky || !data || !from) return;
    const figure = heart.addComponent(Skeleton);
    figure.data = data;
    sky.showAnimationNode(heart);
    heart.worldPosition = from;
    figure.onEvent = (event) => {
      if (event === 'start') fly(heart, to);
      if (event === 'end') tween(heart).to(LANDING, { angle: 0 }).start();
    };
    // The node is destroyed when this wait is over, so flight and landing have to be done by then.
    await waitAtMost(PATIENCE, 'A heart on its way', figure.play('fly'));
  } finally {
    heart.destroy();
    assets?.releaseAsset(FIGURE, 'spine');
  }
}

function fly(heart: Node, target: Point): void {
  const [start, end] = [heart.position, heart.parent?.toLocal(target) ?? heart.position];
  // From (300, 0) to (100, 200) the control point is (260, 320), and the heart tilts by 24 because
  // it moves towards smaller x.
  const bend = { x: (start.x + end.x) / 2 + (end.y - start.y) * 0.3, y: Math.max(start.y, end.y) + 120 };
  heart.angle = start.x > end.x ? 24 : -24;
  TweenUtils.bezierTo(heart, FLIGHT, start, bend, end).start();
}
