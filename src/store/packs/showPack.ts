import type { GiftModel } from '#config/generated/models';
import { Label } from '#engine/components/Label';
import type { Sprite } from '#engine/components/Sprite';
import type { Node } from '#engine/Node';
import { i18nManager } from '#framework/texts/i18nManager';

interface PackNodes {
  readonly picture: Sprite | undefined;
  /** Background of the discount, with a label as child. */
  readonly discount: Node | undefined;
  readonly originalPrice: Node | undefined;
}

/** Shows a pack. Hides the discount and the original price if the pack has none. */
export function showPack({ id, discount, Oriprice }: GiftModel, nodes: PackNodes): void {
  const frame = nodes.picture?.atlas?.getSpriteFrame(`pack_${id}`);
  if (nodes.picture && frame) nodes.picture.spriteFrame = frame;
  write(nodes.discount, discount > 0 ? i18nManager.getLabel('pack_discount', [discount]) : '');
  write(nodes.originalPrice, Oriprice > 0 ? `￥${Oriprice}` : '');
}

function write(node: Node | undefined, words: string): void {
  const label = node?.getComponentInChildren(Label);
  if (!node || !label) return;
  node.active = words !== '';
  label.text = words;
}
