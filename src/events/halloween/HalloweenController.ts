import { BaseActivityController } from '#activity/BaseActivityController';
import { AutomaticPage } from '#activity/kit/pages/AutomaticPage';
import { SeenInRun } from '#activity/kit/pages/SeenInRun';
import { EventMatch } from '#activity/match/EventMatch';
import { isInMainModule } from '#activity/playerLocation';
import { ItemHelper } from '#board/items/ItemHelper';
import type { MergeResult } from '#board/rules/MergeResult';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { ActivityRankRewardModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { GetType } from '#data/enums/GetType';
import { isMe } from '#data/isMe';
import { PlayerManager } from '#data/PlayerManager';
import { activityRecord } from '#data/parts/UserActivityDataModel';
import type { Point } from '#engine/math';
import { controller } from '#framework/classes/decorators';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { TimerManager } from '#framework/time/TimerManager';
import { TipsManager } from '#framework/views/TipsManager';
import { rankTypeOfRound, rewardRowsOf } from '#rank/rankRewards';
import { EnErrorCode } from '#schema/apiMsg';
import { EnActivityType, type RankEntry, type RewardItem } from '#schema/pb';
import { HalloweenData, HalloweenStatus } from './HalloweenData';
import { type Pot, PotMatch } from './PotMatch';
import { reportHits } from './reportHits';

const EVENT = EnActivityType.ACTIVITY_TYPE_HALLOWEEN;
const FIRST_STICKS = 6;
/** The random number of merges until the next stick differs from the average by at most this number. */
const MERGE_COUNT_VARIATION = 4;
/** Seconds during which hits are collected before they are reported to the server. */
const REPORT_DELAY_SECONDS = 1;
/** Value of `extraParam` for the player who made the last hit. */
const LAST_HIT_MARK = '1';

/** Describes the merge that has given the player a stick: the item that it has created, and its world position. */
export interface EarnedStick {
  readonly itemId: string;
  readonly animationPoint: Point;
}

/** Result of a match: the broken pot, and all players with their hits. */
export interface Settlement extends Pot {
  readonly round: number;
  /** All players of the match, sorted by rank. */
  readonly players: readonly RankEntry[];
}

/** Result of a claim. `settlement` is undefined if the reward was already claimed before. */
export interface PotClaim {
  readonly settlement?: Settlement;
}

/**
 * Rules of the Halloween event. Merges give sticks, and each hit on a pot costs a stick. Four players break a pot
 * together.
 */
@controller('HalloweenController')
export class HalloweenController extends BaseActivityController {
  readonly activityType = EVENT;
  private readonly potMatch = new PotMatch(
    () => this.halloweenData,
    () => String(this.activity?.id ?? ''),
    (sticks) => this.returnSticks(sticks),
  );
  readonly match = new EventMatch({
    event: this,
    record: this.potMatch,
    requests: this.potMatch,
    waits: { first: 10, step: 10, most: 60 },
    updateIntervalSeconds: 130,
    onMatchUpdate: () => this.onMatchUpdate(),
  });
  private readonly automaticPage = new AutomaticPage(
    () => this.isPageDue,
    () => Entry.getController('HalloweenActivityViewController')?.showView({ auto: 1 }),
  );
  /** Shows the event's opening page automatically when the event becomes playable. */
  private readonly automaticOpeningPage = new AutomaticPage(
    () => this.isPlayable && this.halloweenData?.startViewOpen === false,
    () => Entry.getController('HalloweenStartViewController')?.showView(),
    { canOpenHere: isInMainModule },
  );
  private readonly automaticEndPage = new AutomaticPage(
    () => Entry.getController('HalloweenEndViewController')?.isDue ?? false,
    () => Entry.getController('HalloweenEndViewController')?.showView(),
    { canOpenHere: isInMainModule },
  );
  private hitTimer = 0;
  private unreportedHits = 0;
  /** Number of the last pot whose reward the server has refused. */
  private refusedRound: number | undefined;

  get halloweenData(): HalloweenData | undefined {
    return PlayerManager.instance?.userData.activityData.halloweenData;
  }

  get record(): HalloweenData | undefined {
    return this.halloweenData;
  }

  get halloweenStatus(): HalloweenStatus {
    return this.halloweenData?.status ?? HalloweenStatus.NONE;
  }

  /** True if the current pot is the tutorial pot. Its other players are simulated by the server. */
  get isGuide(): boolean {
    return (this.halloweenData?.joinCnt ?? 0) === 0;
  }

  get pot(): Pot {
    return this.potMatch.pot;
  }

  get uncountedHits(): number {
    return this.potMatch.unreportedPoints;
  }

  get rank(): number {
    return this.potMatch.place;
  }

  /** The players of the match. The player of this device comes first. */
  get list(): readonly RankEntry[] {
    const byName = (a: RankEntry, b: RankEntry) => (this.isGuide ? 0 : a.userId < b.userId ? 1 : -1);
    return [...this.match.players].sort((a, b) => Number(isMe(b)) - Number(isMe(a)) || byName(a, b));
  }

  override get displayLevel(): number {
    return packNumber('festivalShowLevel');
  }

  override get playLevel(): number {
    return packNumber('festivalLevel');
  }

  /** Average number of merges for a stick. */
  get createItemLimit(): number {
    return packNumber('stickMerges');
  }

  /** Merges give no more sticks if the player has this many. */
  get hammerMaxNum(): number {
    return packNumber('maxSticks');
  }

  getResourceCount(): number {
    return PlayerManager.instance?.userResData.getResourceByType(ResourceType.Hammer) ?? 0;
  }

  /** True if the pot is broken and its reward is not claimed yet. */
  get hasReward(): boolean {
    return this.halloweenStatus === HalloweenStatus.FIGHTING && this.potMatch.isBroken;
  }

  /** True if the server has refused the reward of the current pot. Then it is claimed again only by the player. */
  get isRewardRefused(): boolean {
    return this.refusedRound === this.round;
  }

  /**
   * True if the player can claim the reward of a broken pot. This is possible until the event disappears, even after
   * play has ended.
   */
  get canClaimReward(): boolean {
    return this.hasReward && this.canVisit('endOfShow');
  }

  /** Number of broken pots for the end page. Estimated from `joinCnt`, because the save does not count broken pots. */
  get potsBeaten(): number {
    return this.halloweenStatus === HalloweenStatus.NONE ? this.round : Math.max(1, this.round);
  }

  /** True if a new match has begun and the player was not told yet. Always false for the tutorial pot. */
  get isMatchNew(): boolean {
    const isFresh = !this.isGuide && this.halloweenData?.score === 0;
    return this.halloweenStatus === HalloweenStatus.FIGHTING && isFresh && !this.matchSeen.isSeen;
  }

  setMatchSuccessTag(): void {
    this.matchSeen.mark();
  }

  /** Returns the number of the pot's picture, from 1 to 5. */
  getPumpkinIndex(): number {
    return this.isGuide ? 1 : (((this.halloweenData?.joinCnt ?? 1) - 1) % 5) + 1;
  }

  getRankRewardId(rank: number, round = this.halloweenData?.joinCnt ?? 0): string {
    const rows = rewardRowsOf(ActivityRankRewardModel.modelsArray, EVENT, rankTypeOfRound(round));
    return rows.find(({ lowestRank }) => lowestRank === rank)?.propsId ?? '';
  }

  protected override get currencies(): readonly ResourceType[] {
    return [ResourceType.Hammer];
  }

  /**
   * Resets the record for a new event run. In the player's first event run, the player gets some sticks and begins with
   * the tutorial pot.
   */
  override clearOldActivityData(): void {
    const { activityId = '', nextMergeCount = 0 } = this.halloweenData ?? {};
    const isFirst = activityId === '';
    this.potMatch.resetPot();
    this.halloweenData?.startAfresh({
      activityId: String(this.activity?.id),
      nextMergeCount,
      ...(!isFirst && { joinCnt: 1, status: HalloweenStatus.WAIT_FOR_MATCHING }),
    });
    if (isFirst) this.addResourceCount(FIRST_STICKS);
    PlayerManager.sync();
  }

  override onGameStart(): void {
    // The match is also updated after play has ended, because its reward can still be unclaimed.
    if (this.isRecordOfRun && this.isActivityOnline) this.match.start();
    this.eventManager?.addListener(EventName.HALLOWEEN_STATUS_UPDATE, () => this.checkActivityAutoPop(), this);
  }

  override onDestroy(): void {
    this.match.stop();
    for (const offer of [this.automaticPage, this.automaticOpeningPage, this.automaticEndPage]) offer.cancel();
  }

  /** Counts a merge. Returns true if it has given a stick. */
  createActivityItem({ nextItemId = '' }: Pick<MergeResult, 'nextItemId'>): boolean {
    const data = this.halloweenData;
    if (!data || !this.isItemIdSatisfy(nextItemId)) return false;
    data.nextMergeCount--;
    if (data.nextMergeCount > 0) return false;
    data.nextMergeCount =
      this.createItemLimit - MERGE_COUNT_VARIATION + Math.floor((2 * MERGE_COUNT_VARIATION + 1) * Math.random());
    if (this.getResourceCount() >= this.hammerMaxNum) {
      TipsManager.instance?.show('sticks_full_tips');
      return false;
    }
    this.addResourceCount(1, false);
    trackEvent('mainboard_item_receive', { merge_times: data.nextMergeCount });
    return true;
  }

  /** Dispatches `HALLOWEEN_RES_CHANGE`, so that the event's cell animates the new stick. */
  dispatchPassCard({ nextItemId = '' }: Pick<MergeResult, 'nextItemId'>, animationPoint: Point): void {
    this.eventManager?.dispatchEvent(EventName.HALLOWEEN_RES_CHANGE, { itemId: nextItemId, animationPoint });
    PlayerManager.sync();
  }

  addResourceCount(amount: number, announce = true): void {
    const gain = { getType: GetType.HalloweenReward, price: 0, isNotShowAnimation: true };
    PlayerManager.instance?.userResData.addResource(ResourceType.Hammer, amount, gain);
    if (announce) this.dispatchStickChange();
  }

  /**
   * Joins the next match. Returns false if that failed. `openType` is for reports, such as 1 for the start button on
   * the page.
   */
  async requestJoinMatching(openType = 0): Promise<boolean> {
    if (!(await this.match.join())) return false;
    // A player who has joined a match does not need the opening page any more.
    if (this.halloweenData) this.halloweenData.startViewOpen = true;
    trackEvent('match_start', { open_type: openType, match_round: this.round, stick_num: this.getResourceCount() });
    return true;
  }

  /**
   * Joins a match if the player is not in one and the event can be played. Also loads the state of the pot if the match
   * has started, or if nothing is known about the pot yet.
   */
  async joinAndRefresh(openType = 0): Promise<void> {
    const { MATCHING, FIGHTING } = HalloweenStatus;
    if (this.halloweenStatus < MATCHING && this.isPlayable) await this.requestJoinMatching(openType);
    if (this.halloweenStatus === MATCHING) await this.match.search();
    if (this.halloweenStatus === FIGHTING || !this.pot.maxCount) await this.match.updatePlayers();
  }

  /**
   * Returns true if the event can be played and the pot can be hit now. Hits are not possible during requests that may
   * change the save, or if the player's hits already suffice to break the pot.
   */
  canHitPumpkins(): boolean {
    return this.isPlayable && !PlayerManager.requesting && !this.potMatch.hasEnoughHits;
  }

  /** Uses a stick for a hit. Returns false if there is none, or if the pot cannot be hit now. */
  hitPumpkins(): boolean {
    const data = this.halloweenData;
    const resources = PlayerManager.instance?.userResData;
    // The response to the last hits may have been lost, so they are reported again.
    if (this.potMatch.hasEnoughHits && !this.potMatch.isBroken) this.reportHitsSoon();
    if (!data || !this.canHitPumpkins() || !this.getResourceCount()) return false;
    if (!resources?.minusResource(ResourceType.Hammer, 1)) return false;
    data.score++;
    this.unreportedHits++;
    this.match.sortPlayers();
    this.dispatchStickChange();
    this.reportHitsSoon();
    return true;
  }

  /** Claims the reward of a broken pot. Returns undefined if the claim failed. */
  async requestGetReward(): Promise<PotClaim | undefined> {
    const settlement: Settlement = { ...this.pot, round: this.round, players: this.match.players };
    const { halloweenData: { score = 0 } = {}, rank } = this;
    const claim = await this.match.claim();
    if (claim.outcome === 'refused' && claim.code === EnErrorCode.CODE_GOT_REWARD) return {};
    if (claim.outcome === 'refused') this.refusedRound = settlement.round;
    if (claim.outcome !== 'granted') return undefined;
    trackEvent('match_end', {
      match_round: settlement.round,
      pinata_score: score,
      pinata_rank: rank,
      stick_num: this.getResourceCount(),
      match_level: claim.content.newLevel,
      pinata_finalkill: Number(hasLastHit(settlement.players.find(isMe))),
    });
    return { settlement };
  }

  /** Opens the page of the event automatically if `isPageDue` is true. */
  checkActivityAutoPop(): void {
    if (this.isPageDue) this.automaticPage.openWhenIdle();
  }

  override onCurActivityOpenStatusChange(): void {
    if (this.isPlayable) this.automaticOpeningPage.openWhenIdle();
    if (!this.isActivityEnd) return;
    // Loads the result, because simulated players break the pot when play ends.
    if (this.halloweenStatus === HalloweenStatus.FIGHTING) void this.match.updatePlayers();
    this.automaticEndPage.openWhenIdle();
  }

  protected override onPlayable(): void {
    this.match.start();
  }

  protected override get themeKey(): string {
    return `halloween_theme_changed${this.activity?.id}`;
  }

  private get round(): number {
    return this.halloweenData?.joinCnt ?? 0;
  }

  /** True if the page should open automatically. After play has ended, the end page opens first. */
  private get isPageDue(): boolean {
    if (this.isRewardRefused) return false;
    if (this.isPlayable) return this.hasReward || this.isMatchNew;
    return this.canClaimReward && !Entry.getController('HalloweenEndViewController')?.isDue;
  }

  private get matchSeen(): SeenInRun {
    return new SeenInRun(`matching_success_${this.round}_`, EVENT);
  }

  /** Returns true if a merge that creates this item counts for the next stick. */
  private isItemIdSatisfy(itemId: string): boolean {
    if (!this.isActivityOpen || !this.levelCanPlay) return false;
    const isOurs = ItemHelper.isMainBoardItem(itemId) || ItemHelper.isCupBoardItem(itemId);
    return isOurs && (ItemHelper.itemConfigForId(itemId)?.butterflynum ?? 0) > 0;
  }

  private returnSticks(sticks: number): void {
    this.addResourceCount(sticks);
    PlayerManager.sync();
  }

  private dispatchStickChange(): void {
    this.eventManager?.dispatchEvent(EventName.HALLOWEEN_RES_CHANGE);
  }

  private reportHitsSoon(): void {
    this.hitTimer ||=
      TimerManager.instance?.delayCall(REPORT_DELAY_SECONDS, () => void this.hitPumpkinsToServer()) ?? 0;
  }

  /** Reports the player's hits to the server. If a report fails, the next one includes its hits. */
  private async hitPumpkinsToServer(): Promise<void> {
    const [hits, { round }] = [this.unreportedHits, this];
    const response = await reportHits(String(this.activity?.id ?? ''));
    this.hitTimer = 0;
    if (!response || round !== this.round) return;
    this.unreportedHits -= hits;
    this.potMatch.updatePot(response);
    this.match.sortPlayers(response.list);
    this.eventManager?.dispatchEvent(EventName.HALLOWEEN_REMAIN_CHANGE);
    if (Math.random() >= 0.9) trackEvent('pinata_strike', { times_per_second: hits });
  }

  private onMatchUpdate(): void {
    this.eventManager?.dispatchEvent(EventName.HALLOWEEN_REMAIN_CHANGE);
    if (this.potMatch.unreportedPoints && !this.potMatch.isBroken) this.reportHitsSoon();
    this.checkActivityAutoPop();
  }
}

const hasLastHit = (player: RankEntry | undefined): boolean => player?.extraParam === LAST_HIT_MARK;

/** Returns a player's rewards for a pot: `normal` for taking part and for the rank, `lastHit` for the last hit. */
export function rewardsOf(player: RankEntry, { round, joinReward, lastHitReward }: Settlement) {
  const rules = Entry.getController('HalloweenController');
  const rankBundle = player.value > 0 ? (rules?.getRankRewardId(player.rankId, round) ?? '') : '';
  const rewards = (bundle: string): readonly RewardItem[] => FunctionsUtils.convertConfigPropsToPbDatas(bundle);
  return {
    normal: [...rewards(joinReward), ...rewards(rankBundle)],
    lastHit: hasLastHit(player) ? rewards(lastHitReward) : [],
  };
}

activityRecord('halloweenData', () => new HalloweenData());

declare module '#data/parts/UserActivityDataModel' {
  interface ActivityRecords {
    halloweenData: HalloweenData;
  }
}

declare module '#framework/hooks/EventPayloads' {
  interface EventPayloads {
    [EventName.HALLOWEEN_RES_CHANGE]: EarnedStick | undefined;
  }
}
