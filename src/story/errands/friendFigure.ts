import { Skeleton } from '#engine/components/Skeleton';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/Logger';
import { waitAtMost } from '#framework/waitAtMost';

const STANDS = 'NormalIdle1';

/** Seconds that words wait for who says them. */
const PATIENCE = 3;
/** Whom each figure shall show: others that come late are not shown any more. */
const wanted = new WeakMap<Skeleton, string>();

/** Brings a friend's figure; without it the words are said all the same. */
export function bringFriend(node: Node | undefined, name: string): Promise<void> {
  return waitAtMost(PATIENCE, `The figure of ${name}`, dress(node, name));
}

async function dress(node: Node | undefined, name: string): Promise<void> {
  const path = Entry.getController('ThemeController')?.npcPathWithName(name);
  const figure = node?.getComponent(Skeleton);
  if (!path || !figure) return;
  wanted.set(figure, name);
  try {
    const data = await Entry.getManager(AssetsManager)?.loadSpineAsync(path);
    if (!data || !figure.isValid || wanted.get(figure) !== name) return;
    figure.data = data;
    figure.setAnimation(STANDS, true);
  } catch (error) {
    Logger.warn(`"${name}" cannot be seen.`, error);
  }
}

export async function popUp(node: Node | undefined): Promise<void> {
  if (!node) return;
  node.scale = 0.4;
  await tween(node).to(0.08, { scale: 1 }, { easing: 'sineIn' }).finished();
}
