import { Milestones } from '#activity/kit/rules/Milestones';
import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { DreamModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { unsentPlay } from '#data/sync/unsentPlay';
import { saveModel } from '#data/UserDataModel';
import type { Point } from '#engine/math';
import { clamp } from '#engine/math';
import { BaseController } from '#framework/classes/BaseController';
import { controller } from '#framework/classes/decorators';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { dispatch } from '#framework/hooks/EventManager';
import { trackEvent } from '#framework/hooks/trackEvent';
import { TickManager } from '#framework/time/TickManager';
import { TimerManager } from '#framework/time/TimerManager';
import type { RewardItem } from '#schema/pb';
import { DreamData } from './DreamData';
import { joinLevel } from './feature';

const HOUR = 3600;
const LARGE_GIFT_TYPE = 2;

/** The progress to a large gift, counted from the large gift before it. */
export interface GiftProgress {
  readonly gift: DreamModel | undefined;
  readonly done: number;
  readonly total: number;
  /** Filled part of the progress bar, from 0 to 1. Values above 0 are at least 0.08, so that the bar is visible. */
  readonly bar: number;
}

export const isLargeGift = ({ type }: DreamModel): boolean => type === LARGE_GIFT_TYPE;

/**
 * The rules of the dream path. Stars that the player earns in the main game lead to gifts along a path. The event
 * starts once, at a certain player level, and has a time limit.
 */
@controller('DreamActivityController')
export class DreamActivityController extends BaseController {
  private readonly path = new Milestones<DreamModel>({
    milestones: () => DreamModel.modelsArray,
    pointsOf: ({ score }) => score,
    rewardOf: ({ propID }) => propID,
    isClaimed: ({ id }) => this.isTaken(id),
    markClaimed: ({ id }) => this.data?.rewardedNodes.push(id),
  });
  private countDown = 0;

  override onGameStart(): void {
    // The player may have reached the event's level before this code was loaded.
    this.tryJoinActivity();
    this.startCountDown();
  }

  override onDestroy(): void {
    this.stopCountDown();
  }

  get data(): DreamData | undefined {
    return PlayerManager.instance?.userData.dreamData;
  }

  /** All gifts, in the order in which the player reaches them. */
  get nodes(): readonly DreamModel[] {
    return [...DreamModel.modelsArray].sort((a, b) => a.score - b.score);
  }

  get hasJoined(): boolean {
    return (this.data?.joinTimes ?? 0) > 0;
  }

  get endOpenTime(): number {
    return (this.data?.joinTimes ?? 0) + HOUR * packNumber('dreamHours');
  }

  get timeLeft(): number {
    return this.endOpenTime - TickManager.timestamp;
  }

  /** Countdowns read the end time from this object. */
  get activity(): { readonly endOpenTime: number } {
    return this;
  }

  get isPlayable(): boolean {
    return this.hasJoined && this.timeLeft > 0 && !this.isWalkedToTheEnd;
  }

  get isWalkedToTheEnd(): boolean {
    const { nodes } = this;
    return nodes.length > 0 && nodes.every(({ id }) => this.isTaken(id));
  }

  get needSettle(): boolean {
    return this.hasJoined && !this.isPlayable && this.data?.hadSettle === false;
  }

  /** True if the invitation is due. */
  get canShowRuleView(): boolean {
    return this.isAtJoinLevel && this.isPlayable && this.data?.hadShowView === false;
  }

  get hasRedDot(): boolean {
    return this.isPlayable && this.due.some(isLargeGift);
  }

  /** Gifts that the player has reached, but not received yet. */
  get due(): readonly DreamModel[] {
    return this.path.due(this.data?.value ?? 0);
  }

  /** The gift furthest along the path that the player has received. The horse stands there when the page opens. */
  get lastClaimedGift(): DreamModel | undefined {
    return this.nodes.filter(({ id }) => this.isTaken(id)).at(-1);
  }

  /**
   * Progress to the first large gift that the player has not received. If the player has received all large gifts, the
   * progress to the last of them.
   */
  get giftProgress(): GiftProgress {
    const gifts = this.nodes.filter(isLargeGift);
    const value = this.data?.value ?? 0;
    const gift = this.due.find(isLargeGift) ?? gifts.find(({ score }) => score > value) ?? gifts.at(-1);
    const start = (gift && gifts[gifts.indexOf(gift) - 1]?.score) ?? 0;
    const [done, total] = [value - start, (gift?.score ?? start) - start];
    const share = total > 0 ? done / total : 0;
    return { gift, done: gift ? done : 0, total, bar: share > 0 ? clamp(share, 0.08, 1) : 0 };
  }

  isTaken(id: string): boolean {
    return this.data?.rewardedNodes.includes(id) ?? false;
  }

  rewardsOf(node: DreamModel): readonly RewardItem[] {
    return this.path.rewardsOf(node);
  }

  tryJoinActivity(): void {
    const { data } = this;
    if (!data || !this.isAtJoinLevel || this.hasJoined || data.hadSettle) return;
    data.joinTimes = TickManager.timestamp;
    this.startCountDown();
    this.refreshEntrances();
  }

  /** Called when the player has earned stars. Counts them for the path. */
  tryAddValue(stars: number, from: Point): void {
    const { data } = this;
    if (!data || !this.isPlayable || !(stars > 0)) return;
    data.value += stars;
    dispatch(EventName.UP_PASSCARD_RES, {
      resourceType: ResourceType.Star,
      addValue: stars,
      isNotShowAnimation: false,
      isRealNumber: false,
      animationPoint: from,
    });
  }

  /** Grants all gifts that were reached, in one step. The page shows them afterwards, and can close at any moment. */
  claimDueGifts(): readonly DreamModel[] {
    const claimedGifts = [...this.due];
    if (!claimedGifts.length) return claimedGifts;
    this.path.claimRewards(claimedGifts, GetType.DreamActivity);
    PlayerManager.sync();
    for (const { index, propID } of claimedGifts.filter(isLargeGift)) {
      trackEvent('lifecycle_award', { award_num: index, prop_id: propID });
    }
    refreshRedDots(RedDotType.DreamActivity);
    return claimedGifts;
  }

  /** Called after the end of the event. Grants the gifts that were reached, but not received. */
  settle(): readonly RewardItem[] {
    const { data } = this;
    if (!data || !this.needSettle) return [];
    const lastGift = this.nodes.filter((node) => isLargeGift(node) && this.isTaken(node.id)).at(-1);
    const rewards = unsentPlay.ignoreDuring(() => this.path.claimRewards(this.due, GetType.DreamActivity));
    Object.assign(data, { hadSettle: true, hadShowView: true });
    PlayerManager.sync();
    trackEvent('lifecycle_end', { time: TickManager.timestamp - data.joinTimes, award_num: lastGift?.index ?? 0 });
    this.stopCountDown();
    this.refreshEntrances();
    return rewards;
  }

  private get isAtJoinLevel(): boolean {
    return PlayerManager.instance?.userData.level === joinLevel();
  }

  private startCountDown(): void {
    this.stopCountDown();
    if (!this.isPlayable) return;
    const checkTime = () => {
      if (this.timeLeft > 0) return;
      this.stopCountDown();
      this.refreshEntrances();
    };
    this.countDown = Entry.getManager(TimerManager)?.loopCall(0, 1, checkTime) ?? 0;
  }

  private stopCountDown(): void {
    Entry.getManager(TimerManager)?.cancel(this.countDown);
    this.countDown = 0;
  }

  private refreshEntrances(): void {
    dispatch(EventName.UPDATE_BUTTONS);
    dispatch(EventName.REFRESH_TASK_TEMP_VIEW);
  }
}

saveModel('dreamData', () => new DreamData());

declare module '#data/UserDataModel' {
  interface SaveModels {
    dreamData: DreamData;
  }
}
