import { Skeleton } from '#engine/components/Skeleton';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { waitAtMost } from '#framework/async/waitAtMost';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';

const IDLE_ANIMATION = 'NormalIdle1';

/** Seconds after which the caller continues without the character. */
const MAX_WAIT_SECONDS = 3;
/**
 * Name of the character that was last requested for each skeleton component. If another character finishes loading, it
 * is ignored.
 */
const requestedNames = new WeakMap<Skeleton, string>();

/** Loads a character and shows it. Also resolves if this fails or takes too long. */
export function showCharacter(node: Node | undefined, name: string): Promise<void> {
  return waitAtMost(MAX_WAIT_SECONDS, `The character ${name}`, loadSkeleton(node, name));
}

async function loadSkeleton(node: Node | undefined, name: string): Promise<void> {
  const path = Entry.getController('ThemeController')?.npcPathWithName(name);
  const figure = node?.getComponent(Skeleton);
  if (!path || !figure) return;
  requestedNames.set(figure, name);
  try {
    const data = await Entry.getManager(AssetsManager)?.loadSpineAsync(path);
    if (!data || !figure.isValid || requestedNames.get(figure) !== name) return;
    figure.data = data;
    figure.setAnimation(IDLE_ANIMATION, true);
  } catch (error) {
    Logger.warn(`The skeleton of the character "${name}" could not be loaded.`, error);
  }
}

export async function popUp(node: Node | undefined): Promise<void> {
  if (!node) return;
  node.scale = 0.4;
  await tween(node).to(0.08, { scale: 1 }, { easing: 'sineIn' }).finished();
}
