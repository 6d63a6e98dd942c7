import type { RunEnd } from '#activity/Activity';
import { BaseActivityController } from '#activity/BaseActivityController';
import { energySpentOn } from '#activity/kit/rules/energySpentOn';
import { showLater } from '#activity/paidAtLeaving';
import { isMainBoardItem } from '#board/items/itemRows';
import { canOpenWindowNow, runAfterMove } from '#board/registry/automaticWindows';
import type { BornResult } from '#board/rules/BornResult';
import type { MergeResult } from '#board/rules/MergeResult';
import { guideManager, startGuide } from '#common/guides';
import { showRewards } from '#common/rewards/showRewards';
import { MergeItemModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { PlayerManager } from '#data/PlayerManager';
import { activityRecord } from '#data/parts/UserActivityDataModel';
import { unsentPlay } from '#data/sync/unsentPlay';
import type { Point } from '#engine/math';
import { clamp } from '#engine/math';
import { controller } from '#framework/classes/decorators';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { showAndWait } from '#framework/views/showAndWait';
import { EnActivityType, type RewardItem } from '#schema/pb';
import { TaskView } from '#tasks/bar/TaskView';
import { CandyDraw } from './CandyDraw';
import { CandyMatchData, CandyMatchState } from './CandyMatchData';
import { CandyTown } from './CandyTown';
import { endPageSeen, invitationSeen } from './seen';

/** Before the first finished match, the player joins a match automatically only with at least this many candies. */
const MIN_CANDIES_TO_JOIN = 3;

/**
 * The rules of the candy town. Some merges and productions give candies, until the jar is full. The player spends the
 * candies to drive a car through the town.
 */
@controller('CandyController')
export class CandyController extends BaseActivityController {
  readonly activityType = EnActivityType.ACTIVITY_TYPE_CANDY;
  readonly town = new CandyTown(this);
  private readonly candyDraw = new CandyDraw();
  /** True if the player was told that the jar is full, and has spent no candies since. */
  private hasShownFullJar = false;

  get record(): CandyMatchData | undefined {
    return PlayerManager.instance?.userData.activityData.candyData;
  }

  override get playLevel(): number {
    return packNumber('candyLevel');
  }

  get candies(): number {
    return this.record?.candyNum ?? 0;
  }

  /** Number of candies that fit into the jar. */
  get maxCandyValue(): number {
    return packNumber('candyJar');
  }

  get isFull(): boolean {
    return this.candies >= this.maxCandyValue;
  }

  override clearOldActivityData(): void {
    super.clearOldActivityData();
    this.town.clearMatchData();
  }

  countMerge(result: MergeResult, at: Point): void {
    if (givesCandies(result)) this.earn(at);
  }

  /** Called when the animation of a merge has ended. Can start a tutorial or open a window. */
  showStepAfterMerge(result: MergeResult): void {
    if (givesCandies(result)) this.showNextStep();
  }

  /** Can give candies for a produced item, but only if it was produced for double energy. */
  countProduction(result: BornResult, at: Point): void {
    if (!result.bornItem?.itemConfig || energySpentOn(result) <= 1) return;
    this.earn(at);
    this.showNextStep();
  }

  minusCandy(candies: number): boolean {
    const { record } = this;
    if (!record || record.candyNum < candies) return false;
    unsentPlay.recordAction();
    this.changeCandies(-candies);
    return true;
  }

  setCandies(candies: number): void {
    this.changeCandies(candies - this.candies);
  }

  override onGameStart(): void {
    void this.windUp().then(showLater);
  }

  override onCurActivityOpenStatusChange(): void {
    void this.showEnd(Entry.getController('CandyViewController')?.isViewVisible ?? false);
  }

  protected override onPlayable(): void {
    this.town.start();
  }

  /** The player can finish the last match after the end of play. */
  protected override get leavesAt(): RunEnd {
    return 'endOfShow';
  }

  /**
   * Grants the bought rewards of an unfinished match to a player who was away until the event has disappeared. The
   * server sends the rewards of a finished match by mail, unless they were claimed.
   */
  protected override leaveRun(): readonly RewardItem[] {
    return this.town.isFinished ? [] : this.town.grantBoughtRewards();
  }

  protected override get themeKey(): string {
    return `candy_theme_changed${this.activity?.id}`;
  }

  /**
   * After the end of play, claims the rewards of the last match and shows them: at once if the player is in the town,
   * otherwise later. Then opens the window with the results of the event, if that is possible now.
   */
  private async showEnd(isInTown: boolean): Promise<void> {
    if (this.isActivityEnd) Entry.getController('CandyPopRewardViewController')?.hideView();
    const gifts = await this.windUp();
    if (isInTown && gifts.length) {
      await showAndWait(Entry.getController('CandyFinalRewardViewController'), gifts);
      await showRewards(gifts);
    } else showLater(gifts);
    await new Promise<void>(runAfterMove);
    if (this.isActivityEnd && !endPageSeen.isSeen && invitationSeen.isSeen && canOpenWindowNow())
      Entry.getController('CandyEnterPanelViewController')?.showView();
  }

  /** Claims the rewards of the last match if play has ended. */
  private async windUp(): Promise<readonly RewardItem[]> {
    return this.isActivityEnd && this.isRecordOfRun ? this.town.windUp() : [];
  }

  private earn(at: Point): void {
    const { record } = this;
    if (!record || !this.isPlayable || record.matchState === CandyMatchState.END) return;
    if (!this.candyDraw.drawAward() || this.isFull) return;
    const candies = this.candyDraw.nextAmount();
    this.changeCandies(candies, at);
    Entry.getController('CandyPassCardViewController')?.earn(candies, at);
  }

  private showNextStep(): void {
    const { record } = this;
    if (!record || !this.isPlayable) return;
    if (record.matchState === CandyMatchState.END) {
      // Opens the town, because the player can't earn more candies before the reward of the finished match is claimed.
      runAfterMove(() => canOpenWindowNow() && Entry.getController('CandyViewController')?.showView());
      return;
    }
    startGuide('checkCandyGetGuide');
    if (this.isFull) this.showFullJar();
    else if (record.rewardCnt > 0 || record.candyNum >= MIN_CANDIES_TO_JOIN) void this.town.joinMatch();
  }

  private changeCandies(candies: number, point?: Point): void {
    const { record } = this;
    if (!record) return;
    record.candyNum = clamp(record.candyNum + candies, 0, this.maxCandyValue);
    if (candies < 0) this.hasShownFullJar = false;
    this.eventManager?.dispatchEvent(EventName.CANDY_NUM_CHANGE, { change: candies, point });
  }

  private showFullJar(): void {
    if (!guideManager()?.isGuideCheckerExecuted('CandyEntranceChecker')) {
      this.hasShownFullJar = true;
      void TaskView.instantiate?.srollToLeft().then(() => startGuide('checkCandyEntranceGuide'));
      return;
    }
    void this.town.joinMatch();
    runAfterMove(() => {
      if (this.hasShownFullJar || !this.isFull || !canOpenWindowNow()) return;
      this.hasShownFullJar = true;
      Entry.getController('CandyContainerFullViewController')?.showView();
    });
  }
}

const givesCandies = ({ nextItemId = '' }: MergeResult): boolean =>
  isMainBoardItem(nextItemId) && (MergeItemModel.getModelById(nextItemId)?.butterflynum ?? 0) > 0;

activityRecord('candyData', () => new CandyMatchData());

declare module '#data/parts/UserActivityDataModel' {
  interface ActivityRecords {
    candyData: CandyMatchData;
  }
}

declare module '#framework/hooks/EventPayloads' {
  interface EventPayloads {
    [EventName.CANDY_NUM_CHANGE]: { readonly change: number; readonly point: Point | undefined };
  }
}
