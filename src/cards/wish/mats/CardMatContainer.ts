/*
 * Shows one slot for a card to give away. With a card, the slot shows its face and a cancel
 * button; without one, it shows a placeholder that opens a tip when tapped. The owner passes the
 * card through `updateView` and learns of a cancel through a callback.
 */
import { SpriteAtlas } from '#engine/assets/assets';
import { Sprite } from '#engine/components/Sprite';
import { ChildView } from '#framework/views/ChildView';
import { TipsManager } from '#framework/views/TipsManager';
import { clearPicture } from '../../art/cardPictures';
import { showFace } from '../../art/face';
import type { CardData } from '../../records/CardData';

/** One of the slots for the given cards. */
export class CardMatContainer extends ChildView<'remote/-card/divination/matselect/prefab/card_mat_container'> {
  clickCancelFunc: (() => void) | undefined;

  override onInit(): void {
    // Reads `clickCancelFunc` at the time of the tap, so the owner can set or replace it after
    // `onInit`.
    this.addClickEventListenerByName('cancel_btn', () => this.clickCancelFunc?.());
    this.addClickEventListenerByName('null_tag', () => TipsManager.instance?.show('select_mat_tips'));
  }

  updateView(card: CardData | undefined): void {
    const face = this.getNodeWithName('face');
    this.setNodeActive('null_tag', !card);
    this.setNodeActive('face', card !== undefined);
    this.setNodeActive('cancel_btn', card !== undefined);
    if (card && face) showFace(face, card, this.getAssetWithName('card_content', SpriteAtlas));
    else clearPicture(this.getComponentWithName('icon', Sprite));
  }
}
