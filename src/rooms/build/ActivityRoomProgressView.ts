/*
 * Draws the bar, the label and the picture of the next reward for the current room. `refresh`
 * pulls everything through getters that cache nothing, so each call reflects the room and progress
 * of that moment. Nothing here listens for changes, so `refresh` has to be called after a build.
 */
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import type { VipareaModel } from '#config/generated/models';
import { ProgressBar } from '#engine/components/ProgressBar';
import { Sprite } from '#engine/components/Sprite';
import { registerClass } from '#framework/classes/registry';
import { ChildView } from '#framework/views/ChildView';
import type { RewardItem } from '#schema/pb';
import { RewardManager } from '#shell/rewards/RewardManager';
import { RoomConfigController } from '../config/RoomConfigController';
import { SceneHelper } from '../config/SceneHelper';

/** Shows the next reward for building in the room of an event, and the progress towards it. Part of the room page. */
@registerClass('ActivityRoomProgressView')
export class ActivityRoomProgressView extends ChildView {
  refresh(): void {
    const { currentProgress, targetProgress, currentReward } = this;
    const bar = this.getComponentWithName('progressBar', ProgressBar);
    if (bar) bar.progress = currentProgress / targetProgress;
    this.setText('progress_label', `${currentProgress}/${targetProgress}`);
    const amount = currentReward?.amount ?? 0;
    RewardManager.showReward(this.getComponentWithName('reward_image', Sprite), currentReward);
    // The number appears only from 2 upwards. A single item or a missing reward shows none.
    this.setNodeActive('reward_count', amount > 1);
    this.setText('reward_count', `x${amount}`);
  }

  get roomId(): string {
    return RoomConfigController.curRoomId;
  }

  get currentProgress(): number {
    return SceneHelper.getMainModuleRoomProgress(this.roomId).value;
  }

  /** Index of the next reward. 0 after the last reward. */
  get targetRewardIndex(): number {
    // The comparison is strict, so a step that has just been reached counts as done. With steps 3,
    // 8 and 15, progress 7 gives index 1 and progress 8 gives index 2.
    return Math.max(0, this.room?.unlockprogress.findIndex((step) => Number(step) > this.currentProgress) ?? 0);
  }

  get targetProgress(): number {
    // At least 1, also when the room has no row, so that `refresh` does not divide by zero.
    return Math.max(1, Number(this.room?.unlockprogress[this.targetRewardIndex] ?? 1));
  }

  get currentRewards(): readonly RewardItem[] {
    // Rewards and steps are matched by index, so both lists must keep the same order.
    const reward = SceneHelper.getRoomRewardList(this.room)[this.targetRewardIndex];
    return reward ? FunctionsUtils.convertConfigPropsToPbDatas(reward) : [];
  }

  get currentReward(): RewardItem | undefined {
    return this.currentRewards[0];
  }

  private get room(): VipareaModel | undefined {
    return RoomConfigController.getActivityRoomConfig(this.roomId);
  }
}
