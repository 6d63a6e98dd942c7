/*
 * Fills the nodes of a card from two sources. Background, frame parts and moons come at once from
 * the atlas that the caller passes, while the card's own picture is requested through
 * `showCardPicture` and appears when its atlas is loaded.
 */
import type { SpriteAtlas } from '#engine/assets/assets';
import { Label } from '#engine/components/Label';
import { Sprite } from '#engine/components/Sprite';
import type { Node } from '#engine/Node';
import { setLabelText } from '#framework/views/setLabelText';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import type { CardData } from '../records/CardData';
import { Moons } from '../singlecard/Moons';
import { cardNameColor } from '../singlecard/nameColors';
import { showCardPicture } from './cardPictures';

/**
 * Shows a card in the child nodes of `root`, which are found by name. Missing nodes are ignored, because lists keep
 * each part of their cards in a separate layer.
 * `atlas` is the atlas "card_content".
 */
export function showFace(root: Node, card: CardData, atlas?: SpriteAtlas): void {
  const { cardType, matchType, bottomColor, level } = card;
  const setFrame = (name: string, frame: string): void => {
    const sprite = root.find(name)?.getComponent(Sprite);
    // Without an atlas this sets undefined, so a reused node does not keep the frame of its
    // previous card.
    if (sprite) sprite.spriteFrame = atlas?.getSpriteFrame(frame);
  };
  setFrame('bg', `card_bg_${cardType}`);
  setFrame('bottom', `card_bottom_${matchType}_${bottomColor}`);
  setFrame('cover', `card_bottom_cover_${matchType}`);
  // The frame of the cover is set for every card, but only gold cards show the node.
  showNode(root, 'cover', card.isGoldCard());
  showNode(root, 'match_tag', card.isMatchCard());

  setLabelText(root.find('index'), card.displayInfo);
  const name = root.find('name');
  const i18nName = name?.getComponent(i18nLabel);
  if (i18nName) i18nName.string = card.name;
  const label = name?.getComponent(Label);
  if (label) label.color = cardNameColor[cardType];

  const moons = root.find('moon_container');
  if (moons) new Moons(moons).show(level, atlas?.getSpriteFrame('moon_real'));
  // Not awaited, so the other parts do not wait for the picture.
  void showCardPicture(root.find('icon')?.getComponent(Sprite), card);
}

function showNode(root: Node, name: string, isShown: boolean): void {
  const node = root.find(name);
  if (node) node.active = isShown;
}
