/*
 * Flies a heart from the point of a gain to a target, shown through the status bar. The skeleton
 * animation sets the pace: its `start` event begins the curved flight, its `end` event turns the
 * heart upright. Once loading has finished, every way out, even the early return without a start
 * point, destroys the node and releases the asset.
 */
import { Skeleton } from '#engine/components/Skeleton';
import type { Point } from '#engine/math';
import { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { waitAtMost } from '#framework/async/waitAtMost';
import { Entry } from '#framework/Entry';
import { TweenUtils } from '#framework/widgets/TweenUtils';
import type { Gain } from '#pass/entrance/Gain';

const SPINE_PATH = 'remote/-activity/-lover/entrance/spine/LoverOrderFly';
const ANIMATION_TIMEOUT_SECONDS = 3;
const FLIGHT_SECONDS = 0.33;
const LANDING_SECONDS = 0.2;

export async function animateHeart({ animationPoint: from }: Gain, to: Point): Promise<void> {
  const statusBar = Entry.getController('StatusBarViewController');
  const assets = Entry.getManager(AssetsManager);
  const data = await assets?.loadSpineAsync(SPINE_PATH);
  const heart = new Node('heart');
  try {
    if (!statusBar || !data || !from) return;
    const figure = heart.addComponent(Skeleton);
    figure.data = data;
    statusBar.showAnimationNode(heart);
    heart.worldPosition = from;
    figure.onEvent = (event) => {
      if (event === 'start') moveHeart(heart, to);
      if (event === 'end') tween(heart).to(LANDING_SECONDS, { angle: 0 }).start();
    };
    await waitAtMost(ANIMATION_TIMEOUT_SECONDS, 'The heart animation', figure.play('fly'));
  } finally {
    heart.destroy();
    assets?.releaseAsset(SPINE_PATH, 'spine');
  }
}

function moveHeart(heart: Node, target: Point): void {
  const [start, end] = [heart.position, heart.parent?.toLocal(target) ?? heart.position];
  // From (0, 0) to (200, 100) the control point is (130, 220): the middle, moved sideways by 0.3
  // of the height difference, and 120 added to the larger y.
  const bend = { x: (start.x + end.x) / 2 + (end.y - start.y) * 0.3, y: Math.max(start.y, end.y) + 120 };
  heart.angle = start.x > end.x ? 24 : -24;
  TweenUtils.bezierTo(heart, FLIGHT_SECONDS, start, bend, end).start();
}
