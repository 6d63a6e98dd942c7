/*
 * Implements the small parts of a card as separate views, so that a list can draw each kind in its
 * own layer. The base class calls `updateLockView` or `updateNormalView` on each of them, and
 * these mostly switch one node on or off. The back does the reverse of the others: it is visible
 * in the locked look and hidden in the normal one. The parts run the same flip with the same
 * timing, which makes them look like one card. After a claim, the count appears while the energy
 * number fades.
 */
import { SpriteAtlas } from '#engine/assets/assets';
import { Label } from '#engine/components/Label';
import { Sprite } from '#engine/components/Sprite';
import { registerClass } from '#framework/classes/registry';
import { delayPromise } from '#framework/utils/GameUtils';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { clearPicture, showCardPicture } from '../../art/cardPictures';
import { AnimFrameTime } from '../../CardDefine';
import { cardNameColor } from '../../singlecard/nameColors';
import { stopMoving } from '../list/LayerView';
import { shakeForever } from '../list/shake';
import { fadeAway, showsCount } from './newCardNodes';
import { ScrollCardBaseView } from './ScrollCardBaseView';

/* This file contains the smaller parts of a card: back, picture, name, number, count and energy. */

@registerClass('ScrollCardBackView')
export class ScrollCardBackView extends ScrollCardBaseView<'remote/-card/groupdetail/prefab/card_back'> {
  override updateLockView(): void {
    this.setNodeActive('back', true);
    const back = this.getComponentWithName('back', Sprite);
    const frame = `card_back_${this.matchType}_${this.cardType}`;
    if (back) back.spriteFrame = this.getAssetWithName('card_back', SpriteAtlas)?.getSpriteFrame(frame);
  }

  override updateNormalView(): void {
    this.setNodeActive('back', false);
  }
}

@registerClass('ScrollCardIconView')
export class ScrollCardIconView extends ScrollCardBaseView<'remote/-card/groupdetail/prefab/card_icon'> {
  override refresh(): void {
    // The flip reaches the front after 0.5 + 16/90, or about 0.68 seconds. Requesting the picture
    // now instead of in `updateNormalView` gives it that time to load. A plain `updateView`
    // doesn't request it.
    super.refresh();
    this.updateCardIcon();
  }

  override updateLockView(): void {
    this.setNodeActive('icon', false);
  }

  override updateNormalView(): void {
    this.setNodeActive('icon', !this.item?.isLocked());
  }

  updateCardIcon(): void {
    // A locked card must not keep the picture of the card that this part showed before.
    if (!this.item || this.item.isLocked()) this.clearCardIcon();
    else void showCardPicture(this.icon, this.item);
  }

  clearCardIcon(): void {
    clearPicture(this.icon);
  }

  override onDestroy(): void {
    super.onDestroy();
    this.clearCardIcon();
  }

  private get icon(): Sprite | undefined {
    return this.getComponentWithName('icon', Sprite);
  }
}

@registerClass('ScrollCardNameView')
export class ScrollCardNameView extends ScrollCardBaseView<'remote/-card/groupdetail/prefab/card_name'> {
  override updateLockView(): void {
    this.setNodeActive('name', false);
  }

  override updateNormalView(): void {
    this.setNodeActive('name', true);
    // Both components sit on the same node: one takes the text, the other the color for the card
    // type.
    const [name, label] = [this.getComponentWithName('name', i18nLabel), this.getComponentWithName('name', Label)];
    if (name) name.string = this.item?.name ?? '';
    if (label) label.color = cardNameColor[this.cardType];
  }
}

@registerClass('ScrollCardIndexView')
export class ScrollCardIndexView extends ScrollCardBaseView<'remote/-card/groupdetail/prefab/card_index'> {
  override updateLockView(): void {
    this.setNodeActive('index', false);
  }

  override updateNormalView(): void {
    this.setNodeActive('index', true);
    this.setText('index', this.item?.displayInfo ?? '');
  }
}

@registerClass('ScrollCardCountView')
export class ScrollCardCountView extends ScrollCardBaseView<'remote/-card/groupdetail/prefab/card_count'> {
  override updateLockView(): void {
    this.setNodeActive('count', false);
  }

  override updateNormalView(): void {
    const { item: card } = this;
    // A claimed card with three copies shows "3". A single copy or an unclaimed card hides the
    // label.
    this.setNodeActive('count', card !== undefined && showsCount(card));
    this.setText('count', card?.count ?? 0);
  }

  override async onReward(): Promise<void> {
    // Leaves the tags of the card time to fade before the count appears. The view may be destroyed
    // meanwhile, hence the check below.
    await delayPromise(13 * AnimFrameTime);
    if (this.isValid()) this.updateNormalView();
  }
}

/** Shows the amount of energy that a new card gives. */
@registerClass('ScrollCardRewardNumView')
export class ScrollCardRewardNumView extends ScrollCardBaseView<'remote/-card/groupdetail/prefab/card_reward_num'> {
  override onInit(): void {
    shakeForever(this.getNodeWithName('number'));
  }

  override updateLockView(): void {
    this.setNodeActive('number', false);
  }

  override updateNormalView(): void {
    // Once the energy is claimed, the card no longer counts as unlocked here, so the number
    // becomes 0 and is hidden. A new card worth 20 shows "x20".
    const energy = this.item?.isUnlocked() ? this.item.powerReward : 0;
    this.setNodeActive('number', energy > 0);
    this.setText('number', `x${energy}`);
  }

  override async onReward(): Promise<void> {
    const number = this.getNodeWithName('number');
    await fadeAway(number);
    // `fadeAway` stopped the shaking and hid the node. Restarting it prepares the part for the
    // next new card, because `onInit` doesn't run again for a reused part.
    if (this.isValid()) shakeForever(number);
  }

  override onDestroy(): void {
    super.onDestroy();
    stopMoving(this.getNodeWithName('number'));
  }
}
