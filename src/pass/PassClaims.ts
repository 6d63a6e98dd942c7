import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { showRewards } from '#common/rewards/showRewards';
import { GetType } from '#data/enums/GetType';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { dispatch } from '#framework/hooks/EventManager';
import { type EventParameters, trackEvent } from '#framework/hooks/trackEvent';
import type { BaseView } from '#framework/views/BaseView';
import { EnRewardType, type PassCardData, type RewardItem } from '#schema/pb';
import type { PassLevel } from './PassLevels';
import { PassProgress } from './PassProgress';
import { getClaimedIds, isOwned, PassReward, TRACKS, type Track, TrackName } from './PassReward';
import { requestRaffleTickets } from './raffleTickets';

/** A reward of a reached level, on a track that the player owns. */
export interface ClaimableReward {
  readonly index: number;
  readonly level: PassLevel;
  readonly track: Track;
  readonly rewards: readonly RewardItem[];
}

export interface PassReport {
  readonly cupId?: string;
  /** What opened the page. The meaning of the numbers depends on the pass. */
  readonly trigger_type?: number;
  /**
   * Bought tracks: 1 for the middle one, 2 for the high one, 3 for both. In the report `BpBuy`, both tracks are also 2.
   */
  readonly bp_type?: number;
  readonly level?: number;
  readonly bonus_type?: PassReward;
}

/**
 * Claims the rewards of a pass. A reward is marked as claimed and granted in one synchronous step, so that a second tap
 * can't grant it again.
 */
export abstract class PassClaims<V extends BaseView> extends PassProgress<V> {
  /** Id of the cup for the statistics. "" if the pass has no cups. */
  get trackCupId(): string {
    return '';
  }

  /** True if the player owns the track. The free track is always owned. */
  getUnlockStateByType(track: PassReward): boolean {
    return isOwned(this.passCardData, track);
  }

  getClaimedIdsByType(track: PassReward): readonly string[] {
    return getClaimedIds(this.passCardData, track);
  }

  getRewarded(track: PassReward, levelId: string): boolean {
    return this.getClaimedIdsByType(track).includes(levelId);
  }

  /** Returns the id of the reward bundle of a level on one track. */
  getPropsByType({ normalGift, xiaokelaoGift, kelaoGift }: PassLevel, track: PassReward): string {
    if (track === PassReward.Middle) return String(xiaokelaoGift);
    return String(track === PassReward.High ? kelaoGift : normalGift);
  }

  rewardsOf(level: PassLevel, track: PassReward): readonly RewardItem[] {
    return FunctionsUtils.convertConfigPropsToPbDatas(this.getPropsByType(level, track));
  }

  /** Returns all reached levels, starting with the first. */
  getAllRewardId(): readonly PassLevel[] {
    return this.levelsOf(this.passCardData);
  }

  /** Returns all claimable rewards, sorted by track and then by level. */
  findClaimable(
    tracks: readonly Track[] = TRACKS,
    record: PassCardData = this.passCardData,
  ): readonly ClaimableReward[] {
    const levels = this.levelsOf(record);
    return tracks
      .filter((track) => isOwned(record, track))
      .flatMap((track) => {
        const claimed = new Set(getClaimedIds(record, track));
        return levels.flatMap((level, index) =>
          claimed.has(level.id) ? [] : [{ index, level, track, rewards: this.rewardsOf(level, track) }],
        );
      });
  }

  isHasUnGeted(): boolean {
    return this.getMaxUnGetedIndex() >= 0;
  }

  /** True if all levels are reached and there is no reward to claim. */
  getNotHasNextRewards(): boolean {
    return this.getFinishAll() && !this.isHasUnGeted();
  }

  /**
   * Returns the rewards of the next level: those of the high track if the player owns it, otherwise those of the free
   * track.
   */
  getNextLevelReward(): readonly RewardItem[] {
    const next = this.showModels[this.reachedLevels];
    const isBought = this.getUnlockStateByType(PassReward.High);
    return next ? this.rewardsOf(next, isBought ? PassReward.High : PassReward.Normal) : [];
  }

  /** Returns the index of the lowest level with a reward to claim, or of the last reached level if there is none. */
  getUnGetedIndex(): number {
    return Math.min(this.reachedLevels - 1, ...this.findClaimable().map(({ index }) => index));
  }

  /** Returns the index of the highest level with a reward to claim, or -1 if there is none. */
  getMaxUnGetedIndex(): number {
    return Math.max(-1, ...this.findClaimable().map(({ index }) => index));
  }

  /** Claims the reward of one level, if it is available. */
  async claimReward(index: number, track: Track): Promise<void> {
    const find = () => this.findClaimable([track]).filter((each) => each.index === index);
    await this.claim(find, { level: index, bonus_type: track });
  }

  /** Claims all available rewards of these tracks. */
  async getAllRewards(tracks: readonly Track[] = TRACKS): Promise<void> {
    await this.claim(() => this.findClaimable(tracks), { level: this.reachedLevels, bonus_type: PassReward.GetAll });
  }

  trackPbEvent(name: TrackName, report: PassReport = {}, rewards: readonly RewardItem[] = []): void {
    trackEvent(name, { activity_name: this.pass.reportName, ...this.detailsOf(name, report) });
    const cards = Entry.getController('CardController');
    for (const { type, itemId, amount } of rewards) {
      if (type === EnRewardType.REWARD_TYPE_MERGE_ITEM) cards?.trackCardBoxGet(itemId, 3, amount);
    }
  }

  protected detailsOf(name: TrackName, report: PassReport): EventParameters {
    const { exp = 0, levels = 1 } = this.passCardData;
    const { cupId = this.trackCupId, trigger_type = 0, bp_type = 0, level = levels, bonus_type = 0 } = report;
    const points = { current_item_num: exp };
    const more: Readonly<Record<TrackName, EventParameters>> = {
      [TrackName.BpOpen]: { ...points, trigger_type, bp_level: levels },
      [TrackName.BpBuy]: { ...points, bp_type },
      [TrackName.BpEffect]: { ...points, bp_type },
      [TrackName.BpBtnInadvance]: { bp_level: levels - 1 },
      [TrackName.BpPointFinish]: { ...points, bp_level: level, bonus_type },
    };
    return { cup_id: cupId, ...more[name] };
  }

  /**
   * Claims the available rewards of the levels from `index` on and returns them. The caller shows them to the player.
   */
  claimFrom(index: number): readonly ClaimableReward[] {
    const claimable = this.findClaimable().filter((each) => each.index >= index);
    if (!claimable.length) return claimable;
    this.grant(this.passCardData, claimable);
    for (const { index: level, track, rewards } of claimable)
      this.trackPbEvent(TrackName.BpPointFinish, { level, bonus_type: track }, rewards);
    return claimable;
  }

  /** Marks the rewards as claimed and grants them. */
  protected grant(record: PassCardData, claimable: readonly ClaimableReward[]): readonly RewardItem[] {
    for (const { level, track } of claimable) getClaimedIds(record, track).push(level.id);
    const rewards = claimable.flatMap((each) => each.rewards);
    FunctionsUtils.takeAndSyncPbRewards(rewards, GetType.PassCard);
    this.refreshRedDot();
    dispatch(EventName.GET_ALL_REWARD_PASS);
    return rewards;
  }

  private async claim(find: () => readonly ClaimableReward[], report: PassReport): Promise<void> {
    await requestRaffleTickets(find());
    // Searches again, because a second tap may have claimed the rewards during the request.
    const claimable = find();
    if (!claimable.length) return;
    const rewards = this.grant(this.passCardData, claimable);
    this.trackPbEvent(TrackName.BpPointFinish, report, rewards);
    await showRewards(rewards);
  }
}
