import { BaseActivityController } from '#activity/BaseActivityController';
import { isCupBoardItem, itemConfigsOfCups } from '#board/items/itemRows';
import { registerBoard } from '#board/registry/otherBoards';
import type { MergeItemModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { PlayerManager } from '#data/PlayerManager';
import { takeItemForOtherBoard } from '#data/saveMoments';
import { saveModel } from '#data/UserDataModel';
import { BoardType } from '#framework/BoardType';
import { controller } from '#framework/decorators';
import { Entry } from '#framework/Entry';
import { EventName } from '#framework/GameEnum';
import { AudioPath } from '#framework/generated/AudioPath';
import { TickManager, TickTokSecond } from '#framework/TickManager';
import { EnActivityType, type RewardItem } from '#schema/pb';
import type { CupData } from './CupData';
import { UserCupDataModel } from './UserCupDataModel';

/** What a bubble over the board of a cup leaves. */
const BROKEN_BUBBLE_ITEM = '1460082';

/**
 * The rules of the cups. A player begins one at a time by himself and has seven days for it; the cup that the live event
 * names is played beside it, for as long as the event lasts.
 */
@controller('CupController')
export class CupController extends BaseActivityController {
  readonly activityType = EnActivityType.ACTIVITY_TYPE_CHALLENGE_CUP;
  /** Which cups could be played a second ago. */
  private readonly wasChallenging = new Map<string, boolean>();

  get userCupData(): UserCupDataModel | undefined {
    return PlayerManager.instance?.userData.cupData;
  }

  /** The save remembers one run of the event: that of the achievements. */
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

  /** The first of the player's own cups that is being played. */
  get doingLevelCupId(): string {
    const { limitCupId } = this;
    return this.cups.find((cup) => cup.cupId !== limitCupId && cup.isChallenging())?.cupId ?? '';
  }

  isInLimitCupScene(): boolean {
    return this.limitCupId !== '' && this.userCupData?.curCupId === this.limitCupId;
  }

  /** Some cups bring a piece of their own, which plays wherever their player is. */
  get music(): string | undefined {
    const pieces: Readonly<Record<string, string>> = AudioPath;
    return pieces[`CUP_BOARD_${this.userCupData?.curCupId}`];
  }

  getHaseActivityByCupId(cupId: string): boolean {
    return this.activity?.activityParam === cupId;
  }

  /** Whether a new run of it may begin: an open event has one for its cup, however often that was played. */
  canOpenCupActivity(cupId: string): boolean {
    const cup = this.userCupData?.getCupData(cupId);
    if (!cup) return false;
    if (cupId === this.limitCupId) return this.isActivityOpen && !cup.isChallenging();
    return cup.isLevelValid() && !cup.hadOpen() && !this.doingLevelCupId;
  }

  /** The latest one that may begin. */
  getFristCupData(): CupData | undefined {
    return this.cups
      .filter(({ cupId }) => this.canOpenCupActivity(cupId))
      .sort((a, b) => Number(b.cupId) - Number(a.cupId))[0];
  }

  /** Begins a run. The caller has the save kept. */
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

  /** As reports call it. */
  getActivityName(cupId = this.userCupData?.curCupId): string {
    return this.userCupData?.getCupData(cupId ?? '')?.config.reportName ?? '';
  }

  /** All cups share their things. */
  getCurCupItemConfigs(): readonly MergeItemModel[] {
    return this.curCupData ? itemConfigsOfCups() : [];
  }

  getCurCupBoardBubbleBreakItemId(): string {
    return this.curCupData ? BROKEN_BUBBLE_ITEM : '';
  }

  /** A thing of the cups was won: it waits in the cup that is played, wherever the player is now. */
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

  /** A run of the event begins: its achievements and its ranking count from here on. */
  override clearOldActivityData(): void {
    const { limitCupData, userCupData, activity } = this;
    if (!userCupData || !activity) return;
    userCupData.startAfresh({ activityId: String(activity.id) });
    if (!limitCupData) return;
    Entry.getController('SummerPasscardViewController')?.beginRun(limitCupData.cupId, String(activity.id));
    // Whoever plays this very cup goes on with it, and has his own days afterwards.
    if (limitCupData.isChallenging()) limitCupData.addActivityTime(activity.intervalToClose());
    userCupData.achieveCupId = limitCupData.cupId;
  }

  protected override leaveRun(): readonly RewardItem[] {
    this.userCupData?.clearAchieveDatas();
    return [];
  }

  /** The player's own cups do not depend on a shop. */
  protected override get needsShop(): boolean {
    return false;
  }

  private get cups(): readonly CupData[] {
    return this.userCupData?.cupDatas ?? [];
  }

  /** The own cup loses no day while the event's is played. */
  private extendOwnCup(): void {
    const own = this.userCupData?.getCupData(this.doingLevelCupId);
    own?.addActivityTime(this.activity?.intervalToClose() ?? 0);
  }

  /** Tells of each cup that has begun or run out. */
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

saveModel('cupData', () => new UserCupDataModel());
takeItemForOtherBoard.attach('CupController', (itemId, count) =>
  Entry.getController('CupController')?.receiveItem(itemId, count),
);

const current = () => PlayerManager.instance?.userData.cupData?.currentCupData;

registerBoard(BoardType.CUP, {
  screen: () => Entry.getController('CupBoardViewController'),
  data: () => current()?.boardData,
  received: () => current()?.unclaimedItemData,
});

declare module '#framework/Controllers' {
  interface Controllers {
    CupController: CupController;
  }
}

declare module '#data/UserDataModel' {
  interface SaveModels {
    cupData: UserCupDataModel;
  }
}

declare module '#framework/EventPayloads' {
  interface EventPayloads {
    [EventName.CUP_ACTIVITY_OPEN_STATUS_CHANGE]: { readonly cupId: string };
  }
}
