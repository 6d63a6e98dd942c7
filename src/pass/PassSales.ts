import { showLater } from '#activity/paidAtLeaving';
import { buy } from '#common/pay/buy';
import { convertToEnergy } from '#common/rewards/eventGoods';
import { showRewards } from '#common/rewards/showRewards';
import { HotsellModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { unsentPlay } from '#data/sync/unsentPlay';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType, UseType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { dispatch } from '#framework/hooks/EventManager';
import { Logger } from '#framework/host/Logger';
import { TickManager } from '#framework/time/TickManager';
import type { BaseView } from '#framework/views/BaseView';
import { TipsManager } from '#framework/views/TipsManager';
import { payments } from '#platform/pay/payments';
import { type PassCardData, EnPayPointType as Point, type RewardItem } from '#schema/pb';
import { type ClaimableReward, PassClaims } from './PassClaims';
import { PassReward, type Track, TrackName, trackingNumberOf, tracksOf } from './PassReward';
import { type Goods, isRecordOf, trackOfPurchase } from './passes';
import { hasTicketsOfOpenRaffle, requestRaffleTickets } from './raffleTickets';
import { notesOfPasses, recordsOfPasses } from './records';

/** Dispatched after the player has bought a level or a track was delivered. */
export const DiamondUnlockEvent = 'D_UNLOCK_EVENT';

/**
 * The record of an event run is kept at least this long after the player has started to buy a track, because the track
 * may arrive late.
 */
const DELIVERY_TIMEOUT_SECONDS = 30 * 86_400;

type GrantRewards = (record: PassCardData, claimable: readonly ClaimableReward[]) => void;

/** Price of one level in diamonds. It is the same for all passes. */
const LEVEL_PRICE = 300;

/** Sells levels for diamonds and tracks for money. A track may be delivered after the end of the event run. */
export abstract class PassSales<V extends BaseView> extends PassClaims<V> {
  /** Ids of past event runs for which the game is requesting raffle tickets. */
  private readonly runsWithTicketRequest = new Set<string>();

  /** Grants rewards of event runs that ended while the game was closed. */
  override onGameStart(): void {
    super.onGameStart();
    this.grantForgottenRewards();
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

  /** Returns the id of a track in the store, or "" if this pass does not sell it. */
  getPaiIdByType(bought: PassReward, cupId?: string): string {
    const { middle = '', high = '', both = '' } = this.goods(cupId);
    if (bought === PassReward.Double) return both;
    return bought === PassReward.Middle ? middle : bought === PassReward.High ? high : '';
  }

  /** Tracks that this pass sells and the player has not bought yet. */
  get unboughtTracks(): PassReward {
    const [middle, high] = [PassReward.Middle, PassReward.High].map(
      (track) => this.getPaiIdByType(track) !== '' && !this.getUnlockStateByType(track),
    );
    if (middle && high) return PassReward.Double;
    return middle ? PassReward.Middle : high ? PassReward.High : PassReward.None;
  }

  /** Returns what a purchase unlocks in this pass, or `Normal` if it unlocks nothing. */
  getRewardTypeById(payId: string): PassReward {
    return trackOfPurchase(this.pass, payId);
  }

  /** False if the player owns the track, or has paid it, or is already buying it. */
  canBuy(payId: string): boolean {
    const pendingTracks = this.payIds
      .filter((id) => payments.isBuying(id) || payments.isOnItsWay(id))
      .flatMap((id) => tracksOf(this.getRewardTypeById(id)));
    const tracks = tracksOf(this.getRewardTypeById(payId));
    return (
      tracks.length > 0 && tracks.every((track) => !this.getUnlockStateByType(track) && !pendingTracks.includes(track))
    );
  }

  /** Buys a track. Resolves with true if it is paid. The track is unlocked when the purchase is delivered. */
  async buyPassCard(payId: string): Promise<boolean> {
    if (this.pass.soldOnlyInPlay && !this.isOpen) {
      TipsManager.instance?.show('tip_match_end');
      return false;
    }
    if (!this.canBuy(payId)) {
      if (this.payIds.some(payments.isOnItsWay)) TipsManager.instance?.show('pay_on_its_way');
      return false;
    }
    const row = HotsellModel.getModelById(payId);
    if (!row) {
      Logger.error(`The store has no row "${payId}" for the pass "${this.pass.reportName}".`);
      return false;
    }
    this.trackPbEvent(TrackName.BpBuy, { bp_type: Math.min(2, trackingNumberOf(this.getRewardTypeById(payId))) });
    notesOfPasses().trackOrders[this.passCardData.activityId ?? ''] = TickManager.timestamp;
    const title = this.pass.titles?.[payId];
    return buy({ point: Point.POINT_HOT_SELL, id: payId, price: row.price, name: '活动通行证', title });
  }

  /** Returns the price in diamonds for all levels up to `index` that are not reached yet. */
  unlockPrice(index: number): number {
    return (index + 1 - this.reachedLevels) * LEVEL_PRICE;
  }

  /** Buys all levels up to `index` for diamonds. Points that the player has earned in the current level are kept. */
  unlockLevel(index: number): boolean {
    const missingPoints = this.getTargetByLevel(index + 1) - this.getTargetByLevel(this.reachedLevels);
    if (missingPoints <= 0 || !this.isOnline) {
      const reason = missingPoints < 0 ? 'pass_level_unlocked' : this.isOnline ? 'pass_data_wrong' : 'activity_offline';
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
    record.buyScore = (record.buyScore ?? 0) + missingPoints;
    this.passCardUpLevel();
    this.trackPbEvent(TrackName.BpBtnInadvance);
    dispatch(DiamondUnlockEvent, false);
    dispatch(EventName.UP_PASSCARD_RES, { isNotShowAnimation: true, passCardId: this.pointsId });
    this.refreshRedDot();
    PlayerManager.sync();
    return true;
  }

  /** True if a purchase or raffle tickets for this record may still arrive, even if the event run is over. */
  mayReceiveDelivery(record: PassCardData): boolean {
    const { activityId = '' } = record;
    const orderedAt = notesOfPasses().trackOrders[activityId] ?? 0;
    const isDeliveryPending =
      this.runsWithTicketRequest.has(activityId) || TickManager.timestamp - orderedAt < DELIVERY_TIMEOUT_SECONDS;
    return isDeliveryPending && this.isOwnRecord(record);
  }

  /**
   * Returns the record to which a bought track is delivered. This is the record of the event run `run`, or the latest
   * record if that one does not exist.
   */
  recordForPurchase(_payId: string, run: number): PassCardData | undefined {
    const records = recordsOfPasses().filter((record) => this.isOwnRecord(record));
    const known = records.find(({ activityId }) => activityId === String(run));
    return known ?? (this.isOnline ? this.passCardData : records.at(-1));
  }

  /** Unlocks a bought track. Returns false if there is no record for it. */
  buySuccess(bought: PassReward, payId = '', run = 0): boolean {
    const record = this.recordForPurchase(payId, run);
    const tracks = tracksOf(bought);
    if (!record || !tracks.length) {
      Logger.error(`"${payId}" was paid, but the pass "${this.pass.reportName}" has no record for it.`);
      return false;
    }
    if (tracks.includes(PassReward.Middle)) record.middlePaied = true;
    if (tracks.includes(PassReward.High)) record.heightPaied = true;
    this.trackPbEvent(TrackName.BpEffect, { bp_type: trackingNumberOf(bought) });
    // Grants the rewards immediately if the page of the pass does not show this record, because the player can't claim
    // them there.
    if (!this.isOnScreen(record)) {
      this.grantRemaining(record, tracks, (currentRecord, claimable) =>
        this.grantAndShow(currentRecord, claimable, (rewards) => void showRewards(rewards)),
      );
    }
    dispatch(EventName.PASSCAED_BUY_SUCCESS, bought);
    dispatch(DiamondUnlockEvent, false);
    this.refreshRedDot();
    PlayerManager.sync();
    return true;
  }

  /**
   * Grants unclaimed rewards of bought tracks when their event run is over. Unclaimed rewards of the free track are
   * lost.
   */
  grantForgottenRewards(): void {
    const isLeft = (record: PassCardData) => this.isOwnRecord(record) && this.isPast(record);
    const pastRecords = recordsOfPasses().filter(
      (record) => isLeft(record) && !this.runsWithTicketRequest.has(record.activityId ?? ''),
    );
    const grantRewards: GrantRewards = (record, claimable) =>
      unsentPlay.ignoreDuring(() => this.grantAndShow(record, claimable, showLater));
    for (const record of pastRecords) this.grantRemaining(record, tracksOf(PassReward.Double), grantRewards);
  }

  /** Returns the ids of the tracks in the store. In a pass with cups, they depend on the cup. */
  protected goods(_cupId?: string): Goods {
    return this.pass.sells ?? {};
  }

  /** Store ids of all tracks that this pass sells. */
  private get payIds(): readonly string[] {
    return [this.middlePayId, this.highPayId, this.doublePayId];
  }

  private isOwnRecord(record: PassCardData): boolean {
    return isRecordOf(this.pass, record, notesOfPasses());
  }

  private isOnScreen(record: PassCardData): boolean {
    return this.isOnline && record === this.passCardData;
  }

  /**
   * Updates the reached levels of a record and grants its unclaimed rewards on these tracks.
   * Raffle tickets are requested from the server if the raffle is still open. Otherwise they become energy.
   */
  private grantRemaining(record: PassCardData, tracks: readonly Track[], grantRewards: GrantRewards): void {
    const { activityId = '' } = record;
    this.updateLevels(record);
    const claimable = this.findClaimable(tracks, record);
    if (!hasTicketsOfOpenRaffle(claimable, activityId)) {
      const converted = claimable.map((each) => ({ ...each, rewards: each.rewards.map(convertToEnergy) }));
      grantRewards(record, converted);
      return;
    }
    this.runsWithTicketRequest.add(activityId);
    const ticketRequest = requestRaffleTickets(claimable, activityId).finally(() =>
      this.runsWithTicketRequest.delete(activityId),
    );
    ticketRequest.then(
      () => {
        // Finds the record again, because the save may have been replaced during the request.
        const currentRecord = recordsOfPasses().find(
          (each) => each.activityId === activityId && this.isOwnRecord(each),
        );
        if (currentRecord) grantRewards(currentRecord, this.findClaimable(tracks, currentRecord));
      },
      (error: unknown) =>
        Logger.info(
          `Can't grant the remaining rewards of event run ${activityId}. The game tries again at the next start.`,
          error,
        ),
    );
  }

  private grantAndShow(
    record: PassCardData,
    claimable: readonly ClaimableReward[],
    show: (rewards: readonly RewardItem[]) => void,
  ): void {
    if (!claimable.length) return;
    const rewards = this.grant(record, claimable);
    this.trackPbEvent(TrackName.BpPointFinish, { level: record.levels, bonus_type: PassReward.GetAll }, rewards);
    show(rewards);
  }
}

declare module '#framework/hooks/EventPayloads' {
  interface EventPayloads {
    [DiamondUnlockEvent]: boolean;
    [EventName.PASSCAED_BUY_SUCCESS]: PassReward;
  }
}
