import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { loadItemPicture } from '#common/rewards/itemPicture';
import type { SpriteFrame } from '#engine/assets/assets';
import { Component } from '#engine/Component';
import type { Label } from '#engine/components/Label';
import type { Sprite } from '#engine/components/Sprite';
import { component, stored } from '#engine/metadata';
import { GameModule } from '#framework/constants/GameEnum';
import { showPictureWhenLoaded } from '#framework/views/showPictureWhenLoaded';
import { RewardManager } from '#shell/rewards/RewardManager';
import { RoomConfigController } from '../config/RoomConfigController';
import { RoomInfoProvider } from '../config/RoomInfoProvider';

/** y positions of the parts of a reward box. Boxes are alternately below and above the progress bar. */
const BELOW_BAR = { background: -48, picture: -54, amount: -74 } as const;
const ABOVE_BAR = { background: 36, picture: 46, amount: 26 } as const;
/** Layout of a box with two rewards. `width` is relative to other boxes, `x` is the distance from the center. */
const TWO_REWARDS = { width: 1.6, x: 30, scale: 0.8 } as const;

/** A reward box on the progress bar of the build window. */
@component('BuildRewardItem', { single: true })
export class BuildRewardItem extends Component {
  @stored images: readonly Sprite[] = [];
  @stored rewardBg: Sprite | undefined = undefined;
  /** Backgrounds of the boxes: above the bar, below the bar, then the same two for rooms of events. */
  @stored resSpriteFrames: readonly (SpriteFrame | undefined)[] = [];
  /** Background for the next reward. Not used in rooms of events. */
  @stored nextFrame: SpriteFrame | undefined = undefined;
  @stored countLabels: readonly Label[] = [];

  /** `index` is the number of the box on the progress bar, from 1. */
  setData(rewardId: string, index?: number): void {
    this.showReward(rewardId);
    if (index !== undefined) this.placeBox(index);
  }

  private showReward(rewardId: string): void {
    const rewards = FunctionsUtils.convertConfigPropsToPbDatas(rewardId);
    const isPair = rewards.length > 1;
    if (this.rewardBg) this.rewardBg.node.scaleX = isPair ? TWO_REWARDS.width : 1;
    this.images.forEach((image, i) => {
      const reward = rewards[i];
      const { node } = image;
      node.active = i === 0 || reward !== undefined;
      node.scale = isPair ? TWO_REWARDS.scale : 1;
      node.x = isPair ? TWO_REWARDS.x * (i ? 1 : -1) : 0;
      if (reward) RewardManager.showReward(image, reward);
      else if (i === 0) void showPictureWhenLoaded(image, async () => loadItemPicture.ask(rewardId));
    });
    this.countLabels.forEach((label, i) => {
      const { amount = 0 } = rewards[i] ?? {};
      label.node.active = amount > 1;
      label.node.x = isPair ? TWO_REWARDS.x * (i ? 1 : -1) : 0;
      label.text = `x${amount}`;
    });
  }

  private placeBox(index: number): void {
    const isAboveBar = index % 2 === 0;
    const inEvent =
      RoomInfoProvider.currentGameModule === GameModule.Main &&
      RoomConfigController.isActivityRoom(RoomConfigController.curRoomId);
    const normalFrame = this.resSpriteFrames[(inEvent ? 2 : 0) + (isAboveBar ? 0 : 1)];
    const frame = index === 1 && !inEvent ? (this.nextFrame ?? normalFrame) : normalFrame;
    const positions = isAboveBar ? ABOVE_BAR : BELOW_BAR;
    if (this.rewardBg) {
      if (frame) this.rewardBg.spriteFrame = frame;
      this.rewardBg.node.y = positions.background;
    }
    for (const { node } of this.images) node.y = positions.picture;
    for (const { node } of this.countLabels) node.y = positions.amount;
  }
}
