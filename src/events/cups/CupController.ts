import { BaseActivityController } from '#activity/BaseActivityController';
import { isCupBoardItem, itemConfigsOfCups } from '#board/items/itemRows';
import { registerBoard } from '#board/registry/otherBoards';
import type { MergeItemModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { PlayerManager } from '#data/PlayerManager';
import { takeItemForOtherBoard } from '#data/saveMoments';
import { saveModel } from '#data/UserDataModel';
import { controller } from '#framework/classes/decorators';
import { BoardType } from '#framework/constants/BoardType';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { TickManager, TickTokSecond } from '#framework/time/TickManager';
import { EnActivityType, type RewardItem } from '#schema/pb';
import { type CupData, TIME_LIMIT_SECONDS } from './CupData';
import { UserCupDataModel } from './UserCupDataModel';

/** Id of the item that a bubble on a cup's board leaves when its time is over. */
const BROKEN_BUBBLE_ITEM = '1460082';

/**
 * The rules of the cups. A cup is a challenge with its own board, room and trophy, and with a time limit. Players can
 * play one cup at a time, and in addition the cup of the event.
 */
@controller('CupController')
export class CupController extends BaseActivityController {
  readonly activityType = EnActivityType.ACTIVITY_TYPE_CHALLENGE_CUP;
  /** By cup id: true if the time limit of the cup was running at the last check. */
  private readonly wasChallenging = new Map<string, boolean>();

  get userCupData(): UserCupDataModel | undefined {
    return PlayerManager.instance?.userData.cupData;
  }

  /** The saved data of the cups. A new event run resets only the achievements in it. */
  get record(): UserCupDataModel | undefined {
    return this.userCupData;
  }

  get levelLimit(): number {
    return packNumber('cupLevel');
  }

  override get playLevel(): number {
    return this.levelLimit;
  }

  get levelValid(): boolean {
    return this.levelCanPlay;
  }

  override get isActivityOpen(): boolean {
    return this.levelValid && super.isActivityOpen;
  }

  override get isActivityOnline(): boolean {
    return this.levelValid && super.isActivityOnline;
  }

  get curCupData(): CupData | undefined {
    return this.userCupData?.currentCupData;
  }

  get limitCupId(): string {
    const { activity } = this;
    return activity?.isOnline() ? activity.activityParam : '';
  }

  get limitCupData(): CupData | undefined {
    return this.userCupData?.getCupData(this.limitCupId);
  }

  get inLimitCupActivity(): boolean {
    return this.isActivityOpen && (this.limitCupData?.isChallenging() ?? false);
  }

  /** Id of the cup whose time limit is running, apart from the event's cup. Empty if there is none. */
  get doingLevelCupId(): string {
    const { limitCupId } = this;
    return this.cups.find((cup) => cup.cupId !== limitCupId && cup.isChallenging())?.cupId ?? '';
  }

  isInLimitCupScene(): boolean {
    return this.limitCupId !== '' && this.userCupData?.curCupId === this.limitCupId;
  }

  /** Music of the current cup. undefined if the cup has no music of its own. */
  get music(): string | undefined {
    const pieces: Readonly<Record<string, string>> = AudioPath;
    return pieces[`CUP_BOARD_${this.userCupData?.curCupId}`];
  }

  getHaseActivityByCupId(cupId: string): boolean {
    return this.activity?.activityParam === cupId;
  }

  /** True if the player can start the cup now. The event's cup can be started even if its trophy was won before. */
  canOpenCupActivity(cupId: string): boolean {
    const cup = this.userCupData?.getCupData(cupId);
    if (!cup) return false;
    if (cupId === this.limitCupId) return this.isActivityOpen && !cup.isChallenging();
    return cup.isLevelValid() && !cup.hadOpen() && !this.doingLevelCupId;
  }

  /** Of all cups that can be started, returns the one with the highest id. */
  getFristCupData(): CupData | undefined {
    return this.cups
      .filter(({ cupId }) => this.canOpenCupActivity(cupId))
      .sort((a, b) => Number(b.cupId) - Number(a.cupId))[0];
  }

  /** Returns how many seconds a cup lasts if it is started now. */
  getTimeLimit(cupId: string): number {
    const isOfEvent = cupId === this.limitCupId && this.isActivityOpen;
    return (isOfEvent && this.activity?.intervalToClose()) || TIME_LIMIT_SECONDS;
  }

  /** Starts a cup. The caller must upload the save. */
  startCupActivity(cupId: string): void {
    const { userCupData, activity } = this;
    const cup = userCupData?.getCupData(cupId);
    if (!userCupData || !cup) return;
    cup.needCollect = false;
    if (cup.isChallenging()) return;
    const isLimit = cupId === this.limitCupId;
    if (isLimit && this.isActivityOpen) {
      cup.onStartLimit(activity?.endOpenTime ?? 0);
      userCupData.achieveCupId = cupId;
    } else cup.onStart();
    if (isLimit) this.extendOwnCup();
    this.checkCups();
    Entry.getController('TabViewController')?.startCupCountTimer();
  }

  /** Returns the name of the cup in reports. */
  getActivityName(cupId = this.userCupData?.curCupId): string {
    return this.userCupData?.getCupData(cupId ?? '')?.config.reportName ?? '';
  }

  /** Returns the items of the current cup, which are the same for all cups. Empty in the main game. */
  getCurCupItemConfigs(): readonly MergeItemModel[] {
    return this.curCupData ? itemConfigsOfCups() : [];
  }

  getCurCupBoardBubbleBreakItemId(): string {
    return this.curCupData ? BROKEN_BUBBLE_ITEM : '';
  }

  /**
   * If the item belongs to the cups, adds it to the received items of a cup: the current one if possible. Returns false
   * for other items.
   */
  receiveItem(itemId: string, count: number): boolean {
    if (!isCupBoardItem(itemId)) return false;
    const { cups } = this;
    const cup =
      this.curCupData ?? cups.find((each) => each.isChallenging()) ?? cups.find((each) => each.hadOpen()) ?? cups[0];
    cup?.addUnclaimedItem(itemId, count);
    return cup !== undefined;
  }

  override onGameStart(): void {
    this.checkCups();
    TickManager.registerTickTokListener(TickTokSecond.S, this.checkCups, this);
  }

  override onDestroy(): void {
    TickManager.unregisterTickTokListener(TickTokSecond.S, this.checkCups, this);
  }

  /** Resets the achievements and the points for the ranking, for a new event run. */
  override clearOldActivityData(): void {
    const { limitCupData, userCupData, activity } = this;
    if (!userCupData || !activity) return;
    userCupData.startAfresh({ activityId: String(activity.id) });
    if (!limitCupData) return;
    Entry.getController('SummerPasscardViewController')?.beginRun(limitCupData.cupId, String(activity.id));
    // If the player is already playing this cup, they continue. The remaining time of the event is added to their time
    // limit.
    if (limitCupData.isChallenging()) limitCupData.addActivityTime(activity.intervalToClose());
    userCupData.achieveCupId = limitCupData.cupId;
  }

  protected override leaveRun(): readonly RewardItem[] {
    this.userCupData?.clearAchieveDatas();
    return [];
  }

  /** False, because cups are also available where the game has no store. */
  protected override get needsShop(): boolean {
    return false;
  }

  private get cups(): readonly CupData[] {
    return this.userCupData?.cupDatas ?? [];
  }

  /**
   * Adds the remaining time of the event to the time limit of the cup that the player plays besides the event's cup.
   */
  private extendOwnCup(): void {
    const own = this.userCupData?.getCupData(this.doingLevelCupId);
    own?.addActivityTime(this.activity?.intervalToClose() ?? 0);
  }

  /** Dispatches an event for each cup that has started or ended since the last check. */
  private checkCups(): void {
    for (const cup of this.cups) {
      const is = cup.isChallenging();
      const was = this.wasChallenging.get(cup.cupId);
      this.wasChallenging.set(cup.cupId, is);
      if (was === undefined || was === is) continue;
      this.eventManager?.dispatchEvent(EventName.CUP_ACTIVITY_OPEN_STATUS_CHANGE, { cupId: cup.cupId });
    }
  }
}

saveModel('cupData', (save) => new UserCupDataModel(save));
takeItemForOtherBoard.attach('CupController', (itemId, count) =>
  Entry.getController('CupController')?.receiveItem(itemId, count),
);

const current = () => PlayerManager.instance?.userData.cupData?.currentCupData;

registerBoard(BoardType.CUP, {
  screen: () => Entry.getController('CupBoardViewController'),
  data: () => current()?.boardData,
  received: () => current()?.unclaimedItemData,
});

declare module '#data/UserDataModel' {
  interface SaveModels {
    cupData: UserCupDataModel;
  }
}

declare module '#framework/hooks/EventPayloads' {
  interface EventPayloads {
    [EventName.CUP_ACTIVITY_OPEN_STATUS_CHANGE]: { readonly cupId: string };
  }
}
