/*
 * Shows the level and price of a `LevelOffer` and runs the offer's callback when the player
 * accepts. The offer is held only while the window is open.
 */
import { SpriteAtlas } from '#engine/assets/assets';
import { Sprite } from '#engine/components/Sprite';
import { registerClass } from '#framework/classes/registry';
import { BaseView } from '#framework/views/BaseView';
import type { LevelOffer } from './PassCardUnlockViewController';

@registerClass('PassCardUnlockView')
export class PassCardUnlockView extends BaseView<'remote/-passcard/passunlock/pass_card_unlock_view'> {
  private offer: LevelOffer | undefined;

  override onInit(): void {
    this.addClickEventListenerByName('cancel_btn', () => this.viewController?.hideView());
    this.addClickEventListenerByName('unlock_btn', () => this.accept());
  }

  override onOpen(offer: LevelOffer): void {
    this.offer = offer;
    this.setText('level', offer.unlockLevel);
    this.setText('price', offer.unlockPrice);
    const badges = this.getAssetWithName('textures', SpriteAtlas);
    // An event type without its own icon in the atlas gets the crown.
    const badge = badges?.getSpriteFrame(`icon_${offer.activityType}`) ?? badges?.getSpriteFrame('icon_crown');
    const sprite = this.getComponentWithName('levelBg', Sprite);
    if (sprite && badge) sprite.spriteFrame = badge;
  }

  override onClose(): void {
    this.offer = undefined;
  }

  /**
   * Takes the offer out of the field before hiding the window, because `onClose` clears the field.
   * A second click finds no offer, so the callback can't run twice.
   */
  private accept(): void {
    const { offer } = this;
    this.offer = undefined;
    this.viewController?.hideView();
    offer?.unlockCallback();
  }
}
