import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { loadItemPicture } from '#common/rewards/itemPicture';
import type { SpriteFrame } from '#engine/assets/assets';
import { Component } from '#engine/Component';
import type { Label } from '#engine/components/Label';
import type { Sprite } from '#engine/components/Sprite';
import { component, stored } from '#engine/metadata';
import { GameModule } from '#framework/GameEnum';
import { showLate } from '#shell/rewards/latePicture';
import { RewardManager } from '#shell/rewards/RewardManager';
import { RoomConfigController } from '../config/RoomConfigController';
import { RoomInfoProvider } from '../config/RoomInfoProvider';

/** Where the parts of a box stand: it hangs below the bar, or stands on it. */
const UNDER = { paper: -48, picture: -54, amount: -74 } as const;
const OVER = { paper: 36, picture: 46, amount: 26 } as const;

/** One reward box on the room's progress bar. */
@component('BuildRewardItem', { single: true })
export class BuildRewardItem extends Component {
  @stored image: Sprite | undefined = undefined;
  @stored rewardBg: Sprite | undefined = undefined;
  /** Over and under the bar, then the same in rooms of events. */
  @stored resSpriteFrames: readonly (SpriteFrame | undefined)[] = [];
  /** For the one that comes next. */
  @stored nextFrame: SpriteFrame | undefined = undefined;
  @stored countLabel: Label | undefined = undefined;

  /** `index` is the box's place among those ahead, from 1: neighbours take turns over and under the bar. */
  setData(rewardId: string, index?: number): void {
    this.showReward(rewardId);
    if (index !== undefined) this.stand(index);
  }

  private showReward(rewardId: string): void {
    const { image, countLabel } = this;
    const [reward] = FunctionsUtils.convertConfigPropsToPbDatas(rewardId);
    const amount = reward?.amount ?? 0;
    if (countLabel) {
      countLabel.node.active = amount > 1;
      countLabel.text = `x${amount}`;
    }
    if (!image) return;
    if (reward) RewardManager.showReward(image, reward);
    else void showLate(image, loadItemPicture.ask(rewardId) ?? Promise.resolve(undefined));
  }

  private stand(index: number): void {
    const isOver = index % 2 === 0;
    const inEvent =
      RoomInfoProvider.currentGameModule === GameModule.Main &&
      RoomConfigController.isActivityRoom(RoomConfigController.curRoomId);
    const usual = this.resSpriteFrames[(inEvent ? 2 : 0) + (isOver ? 0 : 1)];
    const frame = index === 1 && !inEvent ? (this.nextFrame ?? usual) : usual;
    const places = isOver ? OVER : UNDER;
    if (this.rewardBg) {
      if (frame) this.rewardBg.spriteFrame = frame;
      this.rewardBg.node.y = places.paper;
    }
    if (this.image) this.image.node.y = places.picture;
    if (this.countLabel) this.countLabel.node.y = places.amount;
  }
}
