import type { GiftModel } from '#config/generated/models';
import { Label } from '#engine/components/Label';
import type { Sprite } from '#engine/components/Sprite';
import type { Node } from '#engine/Node';
import { i18nManager } from '#framework/i18nManager';

interface Places {
  readonly picture: Sprite | undefined;
  /** Background of the discount, with a label as child. */
  readonly discount: Node | undefined;
  /** Node with the crossed-out original price. */
  readonly old: Node | undefined;
}

/** Shows the picture, the discount and the original price of a pack. */
export function showPack({ id, discount, Oriprice }: GiftModel, places: Places): void {
  const frame = places.picture?.atlas?.getSpriteFrame(`pack_${id}`);
  if (places.picture && frame) places.picture.spriteFrame = frame;
  write(places.discount, discount > 0 ? i18nManager.getLabel('pack_discount', [discount]) : '');
  write(places.old, Oriprice > 0 ? `¥${Oriprice}` : '');
}

function write(node: Node | undefined, words: string): void {
  const label = node?.getComponentInChildren(Label);
  if (!node || !label) return;
  node.active = words !== '';
  label.text = words;
}
