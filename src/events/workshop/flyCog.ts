/*
 * Shows a cog on the status bar's layer and moves it from an order to the target point. The spine
 * animation sets the pace: its "start" event begins the flight, and the end of "fly" ends the
 * function.
 */
import { Skeleton } from '#engine/components/Skeleton';
import type { Point } from '#engine/math';
import { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { Entry } from '#framework/Entry';
import type { Gain } from '#pass/entrance/Gain';
import type {} from '#shell/status/StatusBarViewController';

const FIGURE = 'remote/-activity/-workShop/entrance/JLGF-jifenDX';
const FLIGHT = 0.33;
/** How high the way rises above its middle. */
const ARC = 50;

/** Points of an order jump out of it and into the workshop's cell. */
export async function flyCog({ animationPoint: from }: Gain, to: Point): Promise<void> {
  const assets = Entry.getManager(AssetsManager);
  const sky = Entry.getController('StatusBarViewController');
  // Returning before anything is loaded leaves nothing to release.
  if (!from || !sky) return;
  const data = await assets?.loadSpineAsync(FIGURE);
  const node = new Node('cog');
  try {
    const cog = node.addComponent(Skeleton);
    cog.data = data;
    sky.showAnimationNode(node);
    node.worldPosition = from;
    // Read after the node has its parent, because both points must be in the parent's coordinates.
    const [start, end] = [node.position, node.parent?.toLocal(to) ?? to];
    const middle = { x: (start.x + end.x) / 2, y: (start.y + end.y) / 2 + ARC };
    cog.onEvent = (event) => {
      if (event !== 'start') return;
      tween(node)
        .progress(FLIGHT, (t) => {
          // At t = 0.5 this is a/4 + b/2 + c/4. Between two points at height 0, the control point
          // at 50 gives a peak of 25.
          const along = (a: number, b: number, c: number) => a * (1 - t) ** 2 + 2 * b * t * (1 - t) + c * t * t;
          node.position = { x: along(start.x, middle.x, end.x), y: along(start.y, middle.y, end.y) };
        })
        .start();
    };
    await cog.play('fly');
  } finally {
    // Also runs if the animation fails.
    if (node.isValid) node.destroy();
    if (data) assets?.releaseAsset(FIGURE, 'spine');
  }
}
