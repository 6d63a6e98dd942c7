/*
 * Forwards requests from other code to the main view, and runs video recording with its daily
 * reward. The forwarding methods call a view method by name through `invokeViewMethod`; where a
 * result is expected, a default replaces a missing one. Recording goes from `startRecord` to
 * `stopRecord`, then to sharing, and a successful share leads to `claimRecordReward`. The saved
 * `ttShareRewardTime` links the claim to `canClaimRecordReward`, which limits the reward to one
 * per day.
 */
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { type Point, Rect, ZERO } from '#engine/math';
import { registerClass } from '#framework/classes/registry';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { TickManager } from '#framework/time/TickManager';
import { BaseViewController } from '#framework/views/BaseViewController';
import { TipsManager } from '#framework/views/TipsManager';
import { PlatformManager } from '#platform/PlatformManager';
import type { MainView } from './MainView';

/**
 * Read by both `recordRewardCount` and the grant, so the amount reported and the amount added stay
 * equal.
 */
const RECORD_REWARD = 50;

/** Controller of the buttons above the room. */
@registerClass('MainViewController')
export class MainViewController extends BaseViewController<MainView> {
  isRecording = false;

  /** True if the player has not claimed today's reward for a shared recording. */
  get canClaimRecordReward(): boolean {
    // Without player data the answer is false, because there is nowhere to store a claim.
    const save = PlayerManager.instance?.userData;
    return Boolean(save && !TickManager.isTimeToday(save.playerData.ttShareRewardTime));
  }

  get recordRewardCount(): number {
    return RECORD_REWARD;
  }

  hideWorldMask(): void {
    this.invokeViewMethod('hideWorldMask');
  }

  showUI(animated = false): void {
    this.invokeViewMethod('showUI', animated);
  }

  hideUI(animated = false): void {
    this.invokeViewMethod('hideUI', animated);
  }

  hideGiftPackLayer(animated = false): void {
    this.invokeViewMethod('hideGiftPackLayer', animated);
  }

  showGiftPackLayer(animated = false): void {
    this.invokeViewMethod('showGiftPackLayer', animated);
  }

  /**
   * `_animated` has no effect: it is not passed on to the view.
   */
  showMergeItemAnimation(_animated = false): void {
    this.invokeViewMethod('showMergeItemAnimation');
  }

  playGetMergeItemAnimation(itemId: string, start?: Point): Promise<void> {
    // Callers can await the result even if the view call returns nothing; the promise is then
    // already resolved.
    return this.invokeViewMethod('playGetMergeItemAnimation', itemId, start) ?? Promise.resolve();
  }

  boardEntryWorldPosition(): Point {
    return this.invokeViewMethod('boardEntryWorldPosition') ?? ZERO;
  }

  buildEntryWorldPosition(): Point {
    return this.invokeViewMethod('buildEntryWorldPosition') ?? ZERO;
  }

  getBuildBtnRect(): Rect {
    return this.invokeViewMethod('getBuildBtnRect') ?? new Rect(0, 0, 0, 0);
  }

  playBoardEntryHeartbeatAnimation(): void {
    this.invokeViewMethod('playBoardEntryHeartbeatAnimation');
  }

  updateBuildButton(): void {
    this.invokeViewMethod('updateBuildButton');
  }

  refreshChapterEntrance(): void {
    this.invokeViewMethod('refreshChapterEntrance');
  }

  refreshProgressBar(): void {
    this.invokeViewMethod('refreshProgressBar');
  }

  setIconInChapterActivity(): void {
    this.invokeViewMethod('setIconInChapterActivity');
  }

  checkHideDrawerView(point: Point): void {
    this.invokeViewMethod('checkHideDrawerView', point);
  }

  openDrawer(): void {
    this.invokeViewMethod('openDrawer');
  }

  closeDrawer(): void {
    this.invokeViewMethod('closeDrawer');
  }

  startRecord(): void {
    this.isRecording = true;
    PlatformManager.instance.platform?.startRecordVideo();
  }

  /**
   * Ends the recording, then offers to share it. `callback` gets the result of the share, so it
   * runs only after a share attempt. A recording that is too short ends with a tip.
   */
  stopRecord(callback?: (shared: boolean) => void): void {
    this.isRecording = false;
    const { platform } = PlatformManager.instance;
    platform?.stopRecordVideo((longEnough) => {
      if (!longEnough) {
        TipsManager.instance?.show('UI_record_short');
        return;
      }
      platform.shareVideo((shared) => {
        TipsManager.instance?.show(shared ? 'UI_record_shared' : 'UI_record_not_shared');
        // The claim comes before `callback`, so the callback already sees the updated
        // `canClaimRecordReward`.
        if (shared) this.claimRecordReward();
        callback?.(shared);
      });
    });
  }

  claimRecordReward(): void {
    const save = PlayerManager.instance?.userData;
    if (!save || !this.canClaimRecordReward) return;
    // Written before the resource is added, so code that reacts to the new amount already finds
    // today's reward claimed.
    save.playerData.ttShareRewardTime = TickManager.timestamp;
    save.resData.addResource(ResourceType.Power, RECORD_REWARD, { getType: GetType.RecordShare, price: 0 });
  }
}
