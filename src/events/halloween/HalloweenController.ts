import { BaseActivityController } from '#activity/BaseActivityController';
import { AutomaticPage } from '#activity/kit/AutomaticPage';
import { SeenInRun } from '#activity/kit/SeenInRun';
import { EventMatch } from '#activity/match/EventMatch';
import { isInMainModule } from '#activity/popups/where';
import { ItemHelper } from '#board/items/ItemHelper';
import type { MergeResult } from '#board/rules/MergeResult';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { ActivityRankRewardModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { GetType } from '#data/GetType';
import { isMe } from '#data/isMe';
import { PlayerManager } from '#data/PlayerManager';
import { activityRecord } from '#data/parts/UserActivityDataModel';
import type { Point } from '#engine/math';
import { controller } from '#framework/decorators';
import { Entry } from '#framework/Entry';
import { EventName } from '#framework/GameEnum';
import { ResourceType } from '#framework/ResourceDefine';
import { TimerManager } from '#framework/TimerManager';
import { trackEvent } from '#framework/trackEvent';
import { TipsManager } from '#framework/views/TipsManager';
import { prizesOf, rankTypeOfRound } from '#rank/prizes';
import { EnErrorCode } from '#schema/apiMsg';
import { EnActivityType, type RankEntry, type RewardItem } from '#schema/pb';
import { HalloweenData, HalloweenStatus } from './HalloweenData';
import { type Pot, PotMatch } from './PotMatch';
import { tellHits } from './tellHits';

const EVENT = EnActivityType.ACTIVITY_TYPE_HALLOWEEN;
const FIRST_STICKS = 6;
/** The merges for a stick lie so far around their mean. */
const SPREAD = 4;
/** Seconds in which hits are gathered before the server hears of them. */
const GATHERED = 1;
/** Mark of whoever made the last hit. */
const LAST = '1';

/** A stick for what was merged, and where that was. */
export interface EarnedStick {
  readonly itemId: string;
  readonly animationPoint: Point;
}

/** How a pot has ended, for all who were there. */
export interface Settlement extends Pot {
  readonly round: number;
  /** The best first. */
  readonly players: readonly RankEntry[];
}

/** What came of a claim: `settlement` is missing when the prize had come before. */
export interface PotPaid {
  readonly settlement?: Settlement;
}

/**
 * The rules of the pots: merges earn sticks, and each is a hit on a pot that four players beat together. The server holds
 * the pot; a hit counts here at once, and there when the next save arrives.
 */
@controller('HalloweenController')
export class HalloweenController extends BaseActivityController {
  readonly activityType = EVENT;
  private readonly side = new PotMatch(
    () => this.halloweenData,
    () => String(this.activity?.id ?? ''),
    (sticks) => this.takeBack(sticks),
  );
  readonly match = new EventMatch({
    event: this,
    record: this.side,
    desk: this.side,
    waits: { first: 10, step: 10, most: 60 },
    look: 130,
    onLook: () => this.onLook(),
  });
  /** The pot has something to show. */
  private readonly offer = new AutomaticPage(
    () => this.hasNews,
    () => Entry.getController('HalloweenActivityViewController')?.showView({ auto: 1 }),
  );
  /** Also for who plays when the event opens or closes; at other times these windows have their place among the others. */
  private readonly invitation = new AutomaticPage(
    () => this.isPlayable && this.halloweenData?.startViewOpen === false,
    () => Entry.getController('HalloweenStartViewController')?.showView(),
    { isNear: isInMainModule },
  );
  private readonly farewell = new AutomaticPage(
    () => Entry.getController('HalloweenEndViewController')?.isDue ?? false,
    () => Entry.getController('HalloweenEndViewController')?.showView(),
    { isNear: isInMainModule },
  );
  private hitTimer = 0;
  private untold = 0;

  get halloweenData(): HalloweenData | undefined {
    return PlayerManager.instance?.userData.activityData.halloweenData;
  }

  get record(): HalloweenData | undefined {
    return this.halloweenData;
  }

  get halloweenStatus(): HalloweenStatus {
    return this.halloweenData?.status ?? HalloweenStatus.NONE;
  }

  /** The very first pot is beaten with ghosts. */
  get isGuide(): boolean {
    return (this.halloweenData?.joinCnt ?? 0) === 0;
  }

  get pot(): Pot {
    return this.side.pot;
  }

  get ownUnheard(): number {
    return this.side.unreportedPoints;
  }

  get rank(): number {
    return this.side.place;
  }

  /**
   * The player first, the others in an order of their own: a seat keeps its player while places change. Ghosts hit no more,
   * and are known by their places.
   */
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

  /** Merges for a stick, on average. */
  get createItemLimit(): number {
    return packNumber('stickMerges');
  }

  /** Merges bring no more sticks than these. */
  get hammerMaxNum(): number {
    return packNumber('stickMost');
  }

  getResourceCount(): number {
    return PlayerManager.instance?.userResData.getResourceByType(ResourceType.Hammer) ?? 0;
  }

  /** The pot is broken, and its prize waits. */
  get hasReward(): boolean {
    return this.halloweenStatus === HalloweenStatus.FIGHTING && this.side.isBroken;
  }

  /** Also on the day after play, when a pot that was left open has broken. */
  get canFetchPrize(): boolean {
    return this.hasReward && this.canVisit('endOfShow');
  }

  /** Pots that the player has helped to break. */
  get potsBeaten(): number {
    return this.halloweenStatus === HalloweenStatus.NONE ? this.round : Math.max(1, this.round);
  }

  /** A match was found that the player has not seen yet. */
  get isMatchNew(): boolean {
    const isFresh = !this.isGuide && this.halloweenData?.score === 0;
    return this.halloweenStatus === HalloweenStatus.FIGHTING && isFresh && !this.seenMatch.isSeen;
  }

  setMatchSuccessTag(): void {
    this.seenMatch.mark();
  }

  /** Five looks in turn, from 1. */
  getPumpkinIndex(): number {
    return this.isGuide ? 1 : (((this.halloweenData?.joinCnt ?? 1) - 1) % 5) + 1;
  }

  getRankRewardId(rank: number, round = this.halloweenData?.joinCnt ?? 0): string {
    const rows = prizesOf(ActivityRankRewardModel.modelsArray, EVENT, rankTypeOfRound(round));
    return rows.find(({ lowestRank }) => lowestRank === rank)?.propsId ?? '';
  }

  protected override get purses(): readonly ResourceType[] {
    return [ResourceType.Hammer];
  }

  /** The very first run brings some sticks, and a pot that guides. */
  override clearOldActivityData(): void {
    const { activityId = '', nextMergeCount = 0 } = this.halloweenData ?? {};
    const isFirst = activityId === '';
    this.side.forget();
    this.halloweenData?.startAfresh({
      activityId: String(this.activity?.id),
      nextMergeCount,
      ...(!isFirst && { joinCnt: 1, status: HalloweenStatus.WAIT_FOR_MATCHING }),
    });
    if (isFirst) this.addResourceCount(FIRST_STICKS);
    PlayerManager.sync();
  }

  override onGameStart(): void {
    // Also on the day after play: a prize may wait.
    if (this.isRecordOfRun && this.isActivityOnline) this.match.start();
    this.eventManager?.addListener(EventName.HALLOWEEN_STATUS_UPDATE, () => this.checkActivityAutoPop(), this);
  }

  override onDestroy(): void {
    this.match.stop();
    for (const offer of [this.offer, this.invitation, this.farewell]) offer.cancel();
  }

  /** A merge counts; true when it has brought a stick. */
  createActivityItem({ nextItemId = '' }: Pick<MergeResult, 'nextItemId'>): boolean {
    const data = this.halloweenData;
    if (!data || !this.isItemIdSatisfy(nextItemId)) return false;
    data.nextMergeCount--;
    if (data.nextMergeCount > 0) return false;
    data.nextMergeCount = this.createItemLimit - SPREAD + Math.floor((2 * SPREAD + 1) * Math.random());
    if (this.getResourceCount() >= this.hammerMaxNum) {
      TipsManager.instance?.show('sticks_full_tips');
      return false;
    }
    this.addResourceCount(1, false);
    trackEvent('mainboard_item_receive', { merge_times: data.nextMergeCount });
    return true;
  }

  /** The stick flies to the event's cell. */
  dispatchPassCard({ nextItemId = '' }: Pick<MergeResult, 'nextItemId'>, animationPoint: Point): void {
    this.eventManager?.dispatchEvent(EventName.HALLOWEEN_RES_CHANGE, { itemId: nextItemId, animationPoint });
    PlayerManager.sync();
  }

  addResourceCount(amount: number, announce = true): void {
    const gain = { getType: GetType.HalloweenReward, price: 0, isNotShowAnimation: true };
    PlayerManager.instance?.userResData.addResource(ResourceType.Hammer, amount, gain);
    if (announce) this.tellSticks();
  }

  /** `openType`: 0 from the page or the cell, 1 after a broken pot. */
  async requestJoinMatching(openType = 0): Promise<boolean> {
    if (!(await this.match.join())) return false;
    // Whoever plays needs no invitation, by whatever way he has come.
    if (this.halloweenData) this.halloweenData.startViewOpen = true;
    trackEvent('match_start', { open_type: openType, match_round: this.round, stick_num: this.getResourceCount() });
    return true;
  }

  /** Before the page shows: who takes part in nothing joins, and the server says how the pot is. */
  async comeToPot(openType = 0): Promise<void> {
    const { MATCHING, FIGHTING } = HalloweenStatus;
    if (this.halloweenStatus < MATCHING && this.isPlayable) await this.requestJoinMatching(openType);
    if (this.halloweenStatus === MATCHING) await this.match.search();
    if (this.halloweenStatus === FIGHTING || !this.pot.maxCount) await this.match.look();
  }

  /** Not while the server decides about something of the player's, nor when his hits are enough for the pot. */
  canHitPumpkins(): boolean {
    return this.isPlayable && !PlayerManager.requesting && !this.side.isWornOut;
  }

  /** A stick for a hit. False: there is none, or none can be made now. */
  hitPumpkins(): boolean {
    const data = this.halloweenData;
    const resources = PlayerManager.instance?.userResData;
    // Without a connection a tap asks again whether the pot has broken.
    if (this.side.isWornOut && !this.side.isBroken) this.tellSoon();
    if (!data || !this.canHitPumpkins() || !this.getResourceCount()) return false;
    if (!resources?.minusResource(ResourceType.Hammer, 1)) return false;
    data.score++;
    this.untold++;
    this.match.sortPlayers();
    this.tellSticks();
    this.tellSoon();
    return true;
  }

  /** Fetches the prize of a broken pot, and the next round begins. Nothing: it can be tried again. */
  async requestGetReward(): Promise<PotPaid | undefined> {
    const settlement: Settlement = { ...this.pot, round: this.round, players: this.match.players };
    const { halloweenData: { score = 0 } = {}, rank } = this;
    const claim = await this.match.claim();
    if (claim.outcome === 'refused' && claim.code === EnErrorCode.CODE_GOT_REWARD) return {};
    if (claim.outcome !== 'granted') return undefined;
    trackEvent('match_end', {
      match_round: settlement.round,
      pinata_score: score,
      pinata_rank: rank,
      stick_num: this.getResourceCount(),
      match_level: claim.content.newLevel,
      pinata_finalkill: Number(isLast(settlement.players.find(isMe))),
    });
    return { settlement };
  }

  /** Offers the page when a prize waits, or a match was found. */
  checkActivityAutoPop(): void {
    if (this.hasNews) this.offer.openWhenIdle();
  }

  override onCurActivityOpenStatusChange(): void {
    if (this.isPlayable) this.invitation.openWhenIdle();
    if (!this.isActivityEnd) return;
    // What was left of the pot has fallen to the others.
    if (this.halloweenStatus === HalloweenStatus.FIGHTING) void this.match.look();
    this.farewell.openWhenIdle();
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

  /** The look back leads to a last prize by itself. */
  private get hasNews(): boolean {
    if (this.isPlayable) return this.hasReward || this.isMatchNew;
    return this.canFetchPrize && !Entry.getController('HalloweenEndViewController')?.isDue;
  }

  private get seenMatch(): SeenInRun {
    return new SeenInRun(`matching_success_${this.round}_`, EVENT);
  }

  /** Better things of the main board and of the cups count, also where nothing is for sale. */
  private isItemIdSatisfy(itemId: string): boolean {
    if (!this.isActivityOpen || !this.levelCanPlay) return false;
    const isOurs = ItemHelper.isMainBoardItem(itemId) || ItemHelper.isCupBoardItem(itemId);
    return isOurs && (ItemHelper.itemConfigForId(itemId)?.butterflynum ?? 0) > 0;
  }

  private takeBack(sticks: number): void {
    this.addResourceCount(sticks);
    PlayerManager.sync();
  }

  private tellSticks(): void {
    this.eventManager?.dispatchEvent(EventName.HALLOWEEN_RES_CHANGE);
  }

  private tellSoon(): void {
    this.hitTimer ||= TimerManager.instance?.delayCall(GATHERED, () => void this.hitPumpkinsToServer()) ?? 0;
  }

  /** What an answer does not bring there comes with a later one: hits stay in the save as long as their round. */
  private async hitPumpkinsToServer(): Promise<void> {
    const [hits, { round }] = [this.untold, this];
    const news = await tellHits(String(this.activity?.id ?? ''));
    this.hitTimer = 0;
    if (!news || round !== this.round) return;
    this.untold -= hits;
    this.side.hear(news);
    this.match.sortPlayers(news.list);
    this.eventManager?.dispatchEvent(EventName.HALLOWEEN_REMAIN_CHANGE);
    if (Math.random() >= 0.9) trackEvent('pinata_strike', { times_per_second: hits });
  }

  private onLook(): void {
    this.eventManager?.dispatchEvent(EventName.HALLOWEEN_REMAIN_CHANGE);
    if (this.side.unreportedPoints && !this.side.isBroken) this.tellSoon();
    this.checkActivityAutoPop();
  }
}

const isLast = (player: RankEntry | undefined): boolean => player?.extraParam === LAST;

/** What a player has got for a pot. */
export function prizeOf(player: RankEntry, { round, joinReward, lastHitReward }: Settlement) {
  const rules = Entry.getController('HalloweenController');
  const place = player.value > 0 ? (rules?.getRankRewardId(player.rankId, round) ?? '') : '';
  const rewards = (bundle: string): readonly RewardItem[] => FunctionsUtils.convertConfigPropsToPbDatas(bundle);
  return {
    usual: [...rewards(joinReward), ...rewards(place)],
    lastHit: isLast(player) ? rewards(lastHitReward) : [],
  };
}

activityRecord('halloweenData', () => new HalloweenData());

declare module '#data/parts/UserActivityDataModel' {
  interface ActivityRecords {
    halloweenData: HalloweenData;
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    HalloweenController: HalloweenController;
  }
}

declare module '#framework/EventPayloads' {
  interface EventPayloads {
    [EventName.HALLOWEEN_RES_CHANGE]: EarnedStick | undefined;
    [EventName.HALLOWEEN_REMAIN_CHANGE]: undefined;
  }
}
