import { showLater } from '#activity/paidAtLeaving';
import { buy } from '#common/pay/buy';
import { convertToEnergy } from '#common/rewards/eventGoods';
import { showRewards } from '#common/rewards/showRewards';
import { HotsellModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { unsentPlay } from '#data/unsentPlay';
import { Entry } from '#framework/Entry';
import { dispatch } from '#framework/EventManager';
import { EventName } from '#framework/GameEnum';
import { Logger } from '#framework/Logger';
import { ResourceType, UseType } from '#framework/ResourceDefine';
import { TickManager } from '#framework/TickManager';
import type { BaseView } from '#framework/views/BaseView';
import { TipsManager } from '#framework/views/TipsManager';
import { type PassCardData, EnPayPointType as Point, type RewardItem } from '#schema/pb';
import { PassClaims, type WaitingReward } from './PassClaims';
import { PassReward, saleNumber, type Track, TrackName, tracksOf } from './PassReward';
import { type Goods, isRecordOf, soldAs } from './passes';
import { holdLateTickets, takeRaffleTickets } from './raffleTickets';
import { recordsOfPasses } from './records';

/** The levels may be others, or a track is owned now: an open screen looks again. */
export const DiamondUnlockEvent = 'D_UNLOCK_EVENT';

/** Seconds for which a run that is over waits for a track that was ordered. */
const PATIENCE = 30 * 86_400;

type Payer = (record: PassCardData, found: readonly WaitingReward[]) => void;

/** Diamonds for one level, on every pass. */
const LEVEL_PRICE = 300;

/** What a pass sells: levels for diamonds, and its paid tracks, from the button to the order that may come after the run. */
export abstract class PassSales<V extends BaseView> extends PassClaims<V> {
  /** Rows of the store that are being paid for, or paid and not delivered. */
  private readonly onTheirWay = new Set<string>();
  /** Runs that are over, for whose tickets the server is being asked. */
  private readonly leaving = new Set<string>();

  /** A run may have ended while the game was closed. */
  override onGameStart(): void {
    super.onGameStart();
    this.payForgotten();
  }

  get middlePayId(): string {
    return this.getPaiIdByType(PassReward.Middle);
  }

  get highPayId(): string {
    return this.getPaiIdByType(PassReward.High);
  }

  get doublePayId(): string {
    return this.getPaiIdByType(PassReward.Double);
  }

  /** "" where the pass does not sell it. */
  getPaiIdByType(bought: PassReward, cupId?: string): string {
    const { middle = '', high = '', both = '' } = this.goods(cupId);
    if (bought === PassReward.Double) return both;
    return bought === PassReward.Middle ? middle : bought === PassReward.High ? high : '';
  }

  /** What is still to be bought. */
  get missing(): PassReward {
    const [middle, high] = [PassReward.Middle, PassReward.High].map(
      (track) => this.getPaiIdByType(track) !== '' && !this.getUnlockStateByType(track),
    );
    if (middle && high) return PassReward.Double;
    return middle ? PassReward.Middle : high ? PassReward.High : PassReward.None;
  }

  /** What a row of the store opens here; `Normal` for what is not of this pass. */
  getRewardTypeById(payId: string): PassReward {
    return soldAs(this.pass, payId);
  }

  /** Nobody pays for a track twice: it is owned already, or its money is on the way. */
  canBuy(payId: string): boolean {
    const coming = [...this.onTheirWay].flatMap((id) => tracksOf(this.getRewardTypeById(id)));
    const tracks = tracksOf(this.getRewardTypeById(payId));
    return tracks.length > 0 && tracks.every((track) => !this.getUnlockStateByType(track) && !coming.includes(track));
  }

  /** True when it is paid; the track comes with the order's delivery. */
  async buyPassCard(payId: string): Promise<boolean> {
    if (this.pass.soldOnlyInPlay && !this.isOpen) {
      TipsManager.instance?.show('tip_match_end');
      return false;
    }
    if (!this.canBuy(payId)) return false;
    const row = HotsellModel.getModelById(payId);
    if (!row) {
      Logger.error(`The store has no row "${payId}" for the pass "${this.pass.reportName}".`);
      return false;
    }
    this.trackPbEvent(TrackName.BpBuy, { bp_type: Math.min(2, saleNumber(this.getRewardTypeById(payId))) });
    this.onTheirWay.add(payId);
    this.passCardData.orderedAt = TickManager.timestamp;
    let isPaid = false;
    try {
      const title = this.pass.titles?.[payId];
      isPaid = await buy({ point: Point.POINT_HOT_SELL, id: payId, price: row.price, name: '活动通行证', title });
    } finally {
      if (!isPaid) this.onTheirWay.delete(payId);
    }
    return isPaid;
  }

  /** Diamonds for the points that are missing to a level. */
  unlockPrice(index: number): number {
    return (index + 1 - this.reached) * LEVEL_PRICE;
  }

  /** Buys the way to a level at the price of this moment; what was earned inside the present level counts on. */
  unlockLevel(index: number): boolean {
    const missing = this.getTargetByLevel(index + 1) - this.getTargetByLevel(this.reached);
    if (missing <= 0 || !this.isOnline) {
      const reason = missing < 0 ? 'pass_level_unlocked' : this.isOnline ? 'pass_data_wrong' : 'activity_offline';
      Entry.getController('CommonViewController')?.showTip(reason, undefined, undefined, 'UI_certain');
      return false;
    }
    const price = this.unlockPrice(index);
    if (!PlayerManager.instance?.userResData.minusResource(ResourceType.Diamond, price, UseType.UnlockPassCasrd)) {
      Entry.getController('GiftPackViewController')?.showSYLB();
      TipsManager.instance?.show('tishi_nodiamond');
      return false;
    }
    const record = this.passCardData;
    record.buyScore = (record.buyScore ?? 0) + missing;
    this.passCardUpLevel();
    this.trackPbEvent(TrackName.BpBtnInadvance);
    dispatch(DiamondUnlockEvent, false);
    dispatch(EventName.UP_PASSCARD_RES, { isNotShowAnimation: true, passCardId: this.pointsId });
    this.refreshRedDot();
    PlayerManager.sync();
    return true;
  }

  /** The run may be over, but something that was ordered for it may still arrive, also on another device; or its tickets. */
  awaitsDelivery(record: PassCardData): boolean {
    const { activityId = '', orderedAt = 0 } = record;
    const isComing = this.leaving.has(activityId) || TickManager.timestamp - orderedAt < PATIENCE;
    return isComing && isRecordOf(this.pass, record);
  }

  /** The record that a delivered track belongs to: of the run that it was bought for, else of the present or the last one. */
  recordForPurchase(_payId: string, run: number): PassCardData | undefined {
    const records = recordsOfPasses().filter((record) => isRecordOf(this.pass, record));
    const known = records.find(({ activityId }) => activityId === String(run));
    return known ?? (this.isOnline ? this.passCardData : records.at(-1));
  }

  /** A paid track has arrived; false when nothing is left that it could open. */
  buySuccess(bought: PassReward, payId = '', run = 0): boolean {
    const record = this.recordForPurchase(payId, run);
    const tracks = tracksOf(bought);
    if (!record || !tracks.length) {
      Logger.error(`"${payId}" was paid, and the pass "${this.pass.reportName}" has no run for it.`);
      return false;
    }
    this.onTheirWay.delete(payId);
    if (tracks.includes(PassReward.Middle)) record.middlePaied = true;
    if (tracks.includes(PassReward.High)) record.heightPaied = true;
    this.trackPbEvent(TrackName.BpEffect, { bp_type: saleNumber(bought) });
    // The run is over, and no screen can show what was bought for it.
    if (!this.isOnScreen(record)) {
      this.payLeft(record, tracks, (live, found) => this.payOut(live, found, (rewards) => void showRewards(rewards)));
    }
    dispatch(EventName.PASSCAED_BUY_SUCCESS, bought);
    dispatch(DiamondUnlockEvent, false);
    this.refreshRedDot();
    PlayerManager.sync();
    return true;
  }

  /** What was reached on bought tracks and not fetched is paid when its run has gone; free gifts go with the run. */
  payForgotten(): void {
    const isLeft = (record: PassCardData) => isRecordOf(this.pass, record) && this.hasGone(record);
    const gone = recordsOfPasses().filter((record) => isLeft(record) && !this.leaving.has(record.activityId ?? ''));
    const pay: Payer = (record, found) => unsentPlay.ignoreDuring(() => this.payOut(record, found, showLater));
    for (const record of gone) this.payLeft(record, tracksOf(PassReward.Double), pay);
  }

  /** What is for sale; each cup has its own. */
  protected goods(_cupId?: string): Goods {
    return this.pass.sells ?? {};
  }

  private isOnScreen(record: PassCardData): boolean {
    return this.isOnline && record === this.passCardData;
  }

  /**
   * What a run that is over has left, with the levels of points that came last. Tickets of a raffle that is still played
   * take part in it, others are energy.
   */
  private payLeft(record: PassCardData, tracks: readonly Track[], pay: Payer): void {
    const { activityId = '' } = record;
    this.raise(record);
    const found = this.waiting(tracks, record);
    if (!holdLateTickets(found, activityId)) {
      const worth = found.map((each) => ({ ...each, rewards: each.rewards.map(convertToEnergy) }));
      pay(record, worth);
      return;
    }
    this.leaving.add(activityId);
    const asked = takeRaffleTickets(found, activityId).finally(() => this.leaving.delete(activityId));
    asked.then(
      () => {
        // The save may have been replaced meanwhile.
        const live = recordsOfPasses().find((each) => each.activityId === activityId && isRecordOf(this.pass, each));
        if (live) pay(live, this.waiting(tracks, live));
      },
      (error: unknown) => Logger.info(`What run ${activityId} has left is paid at the next start.`, error),
    );
  }

  /** Into the save at once. */
  private payOut(
    record: PassCardData,
    found: readonly WaitingReward[],
    show: (rewards: readonly RewardItem[]) => void,
  ): void {
    if (!found.length) return;
    const rewards = this.grant(record, found);
    this.trackPbEvent(TrackName.BpPointFinish, { level: record.levels, bonus_type: PassReward.GetAll }, rewards);
    show(rewards);
  }
}

declare module '#framework/EventPayloads' {
  interface EventPayloads {
    [DiamondUnlockEvent]: boolean;
    [EventName.PASSCAED_BUY_SUCCESS]: PassReward;
  }
}
