import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { showRewards } from '#common/rewards/showRewards';
import { GetType } from '#data/GetType';
import { Entry } from '#framework/Entry';
import { dispatch } from '#framework/EventManager';
import { EventName } from '#framework/GameEnum';
import { type EventParameters, trackEvent } from '#framework/trackEvent';
import type { BaseView } from '#framework/views/BaseView';
import { EnRewardType, type PassCardData, type RewardItem } from '#schema/pb';
import type { PassLevel } from './PassLevels';
import { PassProgress } from './PassProgress';
import { claimedOn, isOwned, PassReward, TRACKS, type Track, TrackName } from './PassReward';
import { takeRaffleTickets } from './raffleTickets';

/** A reward whose level is reached, on a track that the player owns, and that was not claimed. */
export interface WaitingReward {
  readonly index: number;
  readonly level: PassLevel;
  readonly track: Track;
  readonly rewards: readonly RewardItem[];
}

export interface PassReport {
  readonly cupId?: string;
  /** Each pass numbers what has opened it. */
  readonly trigger_type?: number;
  /** 1 the middle track, 2 the high one, 3 both. */
  readonly bp_type?: number;
  readonly level?: number;
  readonly bonus_type?: PassReward;
}

/**
 * What a pass pays. Claims mark and grant in one step, after everything that takes time: so nothing is lost or paid
 * twice, whenever the game ends.
 */
export abstract class PassClaims<V extends BaseView> extends PassProgress<V> {
  /** For the reports of passes that have a record for each cup. */
  get trackCupId(): string {
    return '';
  }

  /** The track is the player's; the free one always is. */
  getUnlockStateByType(track: PassReward): boolean {
    return isOwned(this.passCardData, track);
  }

  getClaimedIdsByType(track: PassReward): readonly string[] {
    return claimedOn(this.passCardData, track);
  }

  getRewarded(track: PassReward, levelId: string): boolean {
    return this.getClaimedIdsByType(track).includes(levelId);
  }

  /** The bundle that a level pays on a track. */
  getPropsByType({ normalGift, xiaokelaoGift, kelaoGift }: PassLevel, track: PassReward): string {
    if (track === PassReward.Middle) return String(xiaokelaoGift);
    return String(track === PassReward.High ? kelaoGift : normalGift);
  }

  rewardsOf(level: PassLevel, track: PassReward): readonly RewardItem[] {
    return FunctionsUtils.convertConfigPropsToPbDatas(this.getPropsByType(level, track));
  }

  /** The reached levels, from the first one on. */
  getAllRewardId(): readonly PassLevel[] {
    return this.levelsOf(this.passCardData);
  }

  /** Track by track, from the first level on. */
  waiting(tracks: readonly Track[] = TRACKS, record: PassCardData = this.passCardData): readonly WaitingReward[] {
    const levels = this.levelsOf(record);
    return tracks
      .filter((track) => isOwned(record, track))
      .flatMap((track) => {
        const claimed = new Set(claimedOn(record, track));
        return levels.flatMap((level, index) =>
          claimed.has(level.id) ? [] : [{ index, level, track, rewards: this.rewardsOf(level, track) }],
        );
      });
  }

  isHasUnGeted(): boolean {
    return this.getMaxUnGetedIndex() >= 0;
  }

  /** Nothing is left to be reached or claimed. */
  getNotHasNextRewards(): boolean {
    return this.getFinishAll() && !this.isHasUnGeted();
  }

  /** What the next level pays; on the high track when it is the player's. */
  getNextLevelReward(): readonly RewardItem[] {
    const next = this.showModels[this.reached];
    const isBought = this.getUnlockStateByType(PassReward.High);
    return next ? this.rewardsOf(next, isBought ? PassReward.High : PassReward.Normal) : [];
  }

  /** The lowest level with something to claim, or the last reached one. */
  getUnGetedIndex(): number {
    return Math.min(this.reached - 1, ...this.waiting().map(({ index }) => index));
  }

  /** The highest level with something to claim, or -1. */
  getMaxUnGetedIndex(): number {
    return Math.max(-1, ...this.waiting().map(({ index }) => index));
  }

  /** Resolves when the player has seen the reward; at once when it does not wait any more. */
  async claimReward(index: number, track: Track): Promise<void> {
    const find = () => this.waiting([track]).filter((each) => each.index === index);
    await this.claim(find, { level: index, bonus_type: track });
  }

  /** Claims all that waits, and resolves when the player has seen it. */
  async getAllRewards(tracks: readonly Track[] = TRACKS): Promise<void> {
    await this.claim(() => this.waiting(tracks), { level: this.reached, bonus_type: PassReward.GetAll });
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

  /** Claims what the levels from this one on pay, in one step, and answers what it was: the caller shows it. */
  claimFrom(index: number): readonly WaitingReward[] {
    const found = this.waiting().filter((each) => each.index >= index);
    if (!found.length) return found;
    this.grant(this.passCardData, found);
    for (const { index: level, track, rewards } of found)
      this.trackPbEvent(TrackName.BpPointFinish, { level, bonus_type: track }, rewards);
    return found;
  }

  /** Marks and grants in one step. */
  protected grant(record: PassCardData, found: readonly WaitingReward[]): readonly RewardItem[] {
    for (const { level, track } of found) claimedOn(record, track).push(level.id);
    const rewards = found.flatMap((each) => each.rewards);
    FunctionsUtils.takeAndSyncPbRewards(rewards, GetType.PassCard);
    this.refreshRedDot();
    dispatch(EventName.GET_ALL_REWARD_PASS);
    return rewards;
  }

  private async claim(find: () => readonly WaitingReward[], report: PassReport): Promise<void> {
    await takeRaffleTickets(find());
    // What a second tap has claimed while the server was asked is gone from here.
    const found = find();
    if (!found.length) return;
    const rewards = this.grant(this.passCardData, found);
    this.trackPbEvent(TrackName.BpPointFinish, report, rewards);
    await showRewards(rewards);
  }
}

declare module '#framework/EventPayloads' {
  interface EventPayloads {
    [EventName.GET_SINGLE_REWARD_PASS]: undefined;
  }
}
