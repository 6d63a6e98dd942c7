import type { GiftModel } from '#config/generated/models';
import { Label } from '#engine/components/Label';
import type { Sprite } from '#engine/components/Sprite';
import type { Node } from '#engine/Node';
import { i18nManager } from '#framework/i18nManager';

interface Places {
  readonly picture: Sprite | undefined;
  /** A tag with a label. */
  readonly discount: Node | undefined;
  /** The crossed-out price. */
  readonly old: Node | undefined;
}

/** What a pack looks like and what it saves, in windows and lists alike. */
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
