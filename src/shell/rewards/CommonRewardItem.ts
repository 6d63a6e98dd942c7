/*
 * Shows one reward, given as an ID and an amount, and sorts IDs into resources, store cards,
 * decorations and board items. The kind of ID decides the source of the picture, and for board
 * items also its scale. `upValue` sets the label and the layout at once, while the picture is
 * loaded asynchronously by `picture`. The exported ID checks let other code tell the same kinds
 * apart.
 */
import { resTypeToRewardType } from '#common/rewards/rewardKinds';
import type { SpriteFrame } from '#engine/assets/assets';
import { Component } from '#engine/Component';
import type { Label } from '#engine/components/Label';
import type { Sprite } from '#engine/components/Sprite';
import { component, stored } from '#engine/metadata';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { showPictureWhenLoaded } from '#framework/views/showPictureWhenLoaded';
import { EnRewardType as Kind } from '#schema/pb';
import { RewardManager } from './RewardManager';
import { frameOfReward } from './rewardFrames';

/**
 * Uses the reverse mapping of the numeric enum: a number that is no member gives undefined. So
 * does an ID that is not numeric, since `Number` turns it into NaN.
 */
export const resourceOf = (goodId: string): ResourceType | undefined => {
  const number = Number(goodId);
  return ResourceType[number] === undefined ? undefined : number;
};

/** Resources with at least this amount have the picture "res_...". Smaller amounts can have another picture. */
const MIN_PILE_AMOUNT = 10;
const VIP: readonly string[] = ['170001', '170002', '170003', '170004'];
const AD = '170005';
export const isStoreCard = (goodId: string): boolean => VIP.includes(goodId) || goodId === AD;
export const isDecoration = (goodId: string): boolean => goodId.startsWith('29');

/**
 * Defined by exclusion: an ID that fits no other kind counts as a board item, and is enlarged and
 * loaded as one.
 */
const isBoardItem = (goodId: string): boolean =>
  resourceOf(goodId) === undefined && !isStoreCard(goodId) && !isDecoration(goodId);

const PICTURE_Y_WITH_AMOUNT = 14;
const PICTURE_Y = 4;

/** One reward with its picture and amount. */
@component('CommonRewardItem', { single: true })
export class CommonRewardItem extends Component {
  @stored value: Label | undefined = undefined;
  @stored image: Sprite | undefined = undefined;
  private mGoodId = '';
  private mAddValue = 0;

  get goodId(): string {
    return this.mGoodId;
  }

  get addValue(): number {
    return this.mAddValue;
  }

  upValue(amount: number, goodId: string): void {
    this.mGoodId = goodId;
    this.mAddValue = amount;
    if (this.value) {
      // A single reward shows no amount, and its picture then sits lower: y is 4 for an amount of
      // 1, but 14 for an amount of 2.
      this.value.node.active = amount >= 2;
      this.value.text = `×${amount}`;
    }
    if (!this.image) return;
    const { node } = this.image;
    // Pictures of board items have an empty border, so they are enlarged.
    node.scale = isBoardItem(goodId) ? 1.25 : 1;
    node.y = amount >= 2 ? PICTURE_Y_WITH_AMOUNT : PICTURE_Y;
    void showPictureWhenLoaded(this.image, () => picture(goodId, amount));
  }
}

async function picture(goodId: string, amount: number): Promise<SpriteFrame | undefined> {
  // Resources are checked first, so an ID that is a member of `ResourceType` is never treated as a
  // decoration or card.
  const resource = resourceOf(goodId);
  if (resource !== undefined) {
    const kind = resTypeToRewardType(resource);
    // An amount of 9 uses the mail frame of the reward type if there is one, an amount of 10 uses
    // "res_...".
    const piece = amount < MIN_PILE_AMOUNT && kind !== undefined ? frameOfReward('mail', kind) : undefined;
    return RewardManager.frame(piece ?? `res_${resource}`);
  }
  if (isDecoration(goodId)) {
    // The prefix "299" has to be tested within the decorations, because it also matches their
    // general prefix "29".
    const kind = goodId.startsWith('299') ? Kind.REWARD_TYPE_BUSINESS_CARD : Kind.REWARD_TYPE_AVATAR_BOX;
    return Entry.getStatic('DecorateController')?.loadDecorateSpriteWithRewardType(kind, goodId);
  }
  if (isStoreCard(goodId)) return RewardManager.frame(goodId === AD ? 'icon_ad' : 'icon_vip');
  return RewardManager.loadBoardItemSpriteFrame(goodId);
}
