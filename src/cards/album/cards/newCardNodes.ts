import { opacityOf } from '#engine/components/Opacity';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import type { CardData } from '../../records/CardData';
import { stopMoving } from '../list/LayerView';

/** True if the player has several copies and has claimed the card's energy. Then the number of copies is visible. */
export const showsCount = (card: CardData): boolean => card.isRewarded() && card.count > 1;

export async function fadeAway(node: Node | undefined): Promise<void> {
  if (!node?.active) return;
  stopMoving(node);
  const opacity = opacityOf(node);
  tween(node).to(0.1, { scale: 1.05 }).to(0.2, { scale: 1 }).start();
  const end = await tween(opacity).delay(0.1).to(0.3, { opacity: 0 }).start().finished();
  if (end === 'destroyed') return;
  node.active = false;
  opacity.opacity = 255;
}
