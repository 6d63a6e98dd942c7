import { Skeleton } from '#engine/components/Skeleton';
import type { Point } from '#engine/math';
import { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { Entry } from '#framework/Entry';
import type { Gain } from '#pass/entrance/Gain';
import type {} from '#shell/status/StatusBarViewController';

const SPINE_PATH = 'remote/-activity/-workShop/entrance/JLGF-jifenDX';
const FLIGHT_SECONDS = 0.33;
/**
 * The cog moves along a Bézier curve. This is the height of the curve's control point above the middle between start
 * and end.
 */
const ARC_HEIGHT = 50;

/** Animates the points of an order as a cog, from the order to the event's cell. */
export async function animateCog({ animationPoint: from }: Gain, to: Point): Promise<void> {
  const assets = Entry.getManager(AssetsManager);
  const statusBar = Entry.getController('StatusBarViewController');
  if (!from || !statusBar) return;
  const data = await assets?.loadSpineAsync(SPINE_PATH);
  const node = new Node('cog');
  try {
    const cog = node.addComponent(Skeleton);
    cog.data = data;
    statusBar.showAnimationNode(node);
    node.worldPosition = from;
    const [start, end] = [node.position, node.parent?.toLocal(to) ?? to];
    const middle = { x: (start.x + end.x) / 2, y: (start.y + end.y) / 2 + ARC_HEIGHT };
    cog.onEvent = (event) => {
      if (event !== 'start') return;
      tween(node)
        .progress(FLIGHT_SECONDS, (t) => {
          const along = (a: number, b: number, c: number) => a * (1 - t) ** 2 + 2 * b * t * (1 - t) + c * t * t;
          node.position = { x: along(start.x, middle.x, end.x), y: along(start.y, middle.y, end.y) };
        })
        .start();
    };
    await cog.play('fly');
  } finally {
    if (node.isValid) node.destroy();
    if (data) assets?.releaseAsset(SPINE_PATH, 'spine');
  }
}
