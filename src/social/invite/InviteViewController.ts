/*
 * Keeps the server's answer and derives from it the sorted list of rewards that the window shows.
 * Each load or claim follows the same path: change `inviteRewardData`, recompute the statuses,
 * sort, then refresh the red dots. The entrance and the red dot read the same state through
 * `canShow` and `redDotVisible`, so they have to be refreshed after it changes. The list itself
 * comes from the config and exists before the first answer.
 */
import { playerLevel } from '#activity/playerLevel';
import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { showClaimFailure } from '#common/rewards/showClaimFailure';
import { FriendInviteModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { trackEvent } from '#framework/hooks/trackEvent';
import { Logger } from '#framework/host/Logger';
import { PrefUtils } from '#framework/host/PrefUtils';
import { BaseViewController } from '#framework/views/BaseViewController';
import { askServer, retryUntilAnswered } from '#net/askServer';
import { PlatformManager } from '#platform/PlatformManager';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  EnMid,
  type FriendInviteRewardData,
  FriendInviteRewardDataSchema,
  NcGetFriendInviteRewardSchema,
  type NsFriendInviteData,
  NsFriendInviteDataSchema,
  NsGetFriendInviteRewardSchema,
  EnRewardGetType as Status,
} from '#schema/pb';
import type { InviteView } from './InviteView';

/** Sorting keys: rewards that can be claimed come first, claimed ones last. */
const SORT_KEYS: Readonly<Record<number, number>> = {
  [Status.REWARD_GET_TYPE_CanGet]: 1,
  [Status.REWARD_GET_TYPE_NONE]: 2,
  [Status.REWARD_GET_TYPE_Finish]: 3,
};

/**
 * Controls the invitations: how many friends the player has invited, and the rewards for them. The server counts the
 * friends and grants the rewards.
 */
@registerClass('InviteViewController')
export class InviteViewController extends BaseViewController<InviteView> {
  /** True if the server has sent the invitations since the start of the game. */
  requested = false;
  /**
   * Last answer of the server, undefined until the first one. `storeClaimed` also changes its list
   * after a claim, without loading again.
   */
  inviteRewardData: NsFriendInviteData | undefined;
  /** Rewards for invited friends. `rewardStatus` says whether a reward can be claimed, or was already claimed. */
  inviteDatas: FriendInviteRewardData[] = [];

  get inviteCount(): number {
    return this.inviteRewardData?.inviteCount ?? 0;
  }

  override onInit(): void {
    // One entry for each reward in the config, with only its id. `updateInviteData` sets the
    // statuses once the server has answered.
    this.inviteDatas = FriendInviteModel.modelsArray.map(({ id }) => make(FriendInviteRewardDataSchema, { id }));
    // A new level can reach `inviteLevel`, which `canShow` checks, and the red dot depends on
    // `canShow`.
    Entry.getManager(EventManager)?.addListener(EventName.UP_LEVEL, () => this.updateInviteRedDot(), this);
  }

  override onGameStart(): void {
    // Uses `loadInvitations` because it rejects on failure. `requestInviteRewardDatas` would hide
    // the error, and there would be no retry.
    void retryUntilAnswered('The invitations', () => this.loadInvitations());
  }

  /** Loads the invitations from the server. If this fails, the old ones stay. Never rejects. */
  async requestInviteRewardDatas(): Promise<void> {
    try {
      await this.loadInvitations();
    } catch (error) {
      Logger.warn("Can't load the invitations from the server.", error);
    }
  }

  /**
   * Claims rewards. Returns true if the server has granted them, even if its response was lost. Otherwise shows a
   * message.
   */
  async requestGetInviteRewards(ids: readonly string[]): Promise<boolean> {
    const claim = await FunctionsUtils.claimFromServer(
      make(NcGetFriendInviteRewardSchema, { id: ids }),
      NsGetFriendInviteRewardSchema,
      GetType.Invite,
    );
    if (claim.outcome === 'granted') {
      this.storeClaimed(ids);
      return true;
    }
    // Loads first, because a new answer replaces the data and would overwrite what `storeClaimed`
    // has marked.
    await this.requestInviteRewardDatas();
    // The server says that the reward was already claimed. The row is marked as claimed, but the
    // player still sees the message, and the result is false.
    if (claim.outcome === 'refused' && claim.code === EnErrorCode.CODE_GOT_REWARD) this.storeClaimed(ids);
    // Without a response, the reloaded list decides: if it has all ids as claimed, the claim has
    // reached the server.
    if (claim.outcome === 'unanswered' && ids.every((id) => this.hadRewarded(id))) return true;
    showClaimFailure(claim);
    return false;
  }

  inviteConfigForId(id: string): FriendInviteModel | undefined {
    return FriendInviteModel.getModelById(id);
  }

  /**
   * Looks in the server's list, not in `inviteDatas`, whose statuses are derived from this result.
   * Returns false before the first answer.
   */
  hadRewarded(id: string): boolean {
    const { list = [] } = this.inviteRewardData ?? {};
    return list.some((each) => each.id === id && each.rewardStatus === Status.REWARD_GET_TYPE_Finish);
  }

  updateInviteData(): void {
    if (!this.inviteRewardData) return;
    for (const data of this.inviteDatas) {
      // The count itself is enough: with a count of 5, 5 friends reach it and 4 don't. A reward
      // without config gets infinity and is never reached.
      const isReached = (this.inviteConfigForId(data.id)?.count ?? Number.POSITIVE_INFINITY) <= this.inviteCount;
      // Checked first, because a claimed reward is normally also reached and would otherwise
      // become claimable again.
      if (this.hadRewarded(data.id)) data.rewardStatus = Status.REWARD_GET_TYPE_Finish;
      else data.rewardStatus = isReached ? Status.REWARD_GET_TYPE_CanGet : Status.REWARD_GET_TYPE_NONE;
    }
  }

  /**
   * The statuses have to be up to date before sorting. The array is sorted in place, and the
   * window finds its rows by index in it. Ids are compared as numbers, so 9 comes before 10.
   */
  updateAndSortData(): void {
    this.updateInviteData();
    const score = ({ rewardStatus }: FriendInviteRewardData) => this.getRewardStatusSortScore(rewardStatus);
    this.inviteDatas.sort((a, b) => score(a) - score(b) || Number(a.id) - Number(b.id));
  }

  getRewardStatusSortScore(status: Status): number {
    // A status without a key gets 0 and comes before the claimable rewards.
    return SORT_KEYS[status] ?? 0;
  }

  canShow(): boolean {
    const canShare = PlatformManager.instance.platform?.enableShare() ?? false;
    const isOldEnough = playerLevel() >= packNumber('inviteLevel');
    const hasClub = Entry.getController('CircleTaskController')?.canShowView() ?? false;
    // Needs an answer from the server, so the entrance is hidden until then. After the last reward
    // is claimed, only the club keeps it visible.
    return canShare && this.requested && isOldEnough && (hasClub || !this.isAllReward());
  }

  isAllReward(): boolean {
    return this.inviteDatas.every(({ rewardStatus }) => rewardStatus === Status.REWARD_GET_TYPE_Finish);
  }

  canReward(): boolean {
    return this.inviteDatas.some(({ rewardStatus }) => rewardStatus === Status.REWARD_GET_TYPE_CanGet);
  }

  /** Stores that the player has opened the window today. */
  setFirstClick(): void {
    // Saved before the refresh, because `redDotVisible` reads this value.
    PrefUtils.setBool(this.clickKey, true);
    this.updateInviteRedDot();
  }

  hadFirstClick(): boolean {
    return PrefUtils.getBool(this.clickKey);
  }

  /**
   * The key contains no date, so this has to be called on a new day to make the first opening
   * count again.
   */
  clearFirstClick(): void {
    PrefUtils.clearData(this.clickKey);
  }

  redDotVisible(): boolean {
    return this.canShow() && (this.canReward() || !this.hadFirstClick());
  }

  updateInviteRedDot(): void {
    refreshRedDots(RedDotType.Invite, RedDotType.GameClubTask);
  }

  refreshView(): void {
    if (this.view?.isValid()) this.view.refresh();
    // Claiming the last reward can make `canShow` false; the entrance then has to be updated to
    // disappear.
    if (!this.canShow()) this.updateEntrance();
  }

  trackInviteReward(id: string): void {
    trackEvent('InviteReward', { invite_id: id });
  }

  private get clickKey(): string {
    // The user id keeps players on the same device apart.
    return `invite_first_click_${PlayerManager.instance?.userData.userId ?? ''}`;
  }

  private async loadInvitations(): Promise<void> {
    try {
      this.inviteRewardData = await askServer(EnMid.MID_NC_FRIEND_INVITE_DATA, NsFriendInviteDataSchema);
      // Set before the red dot is refreshed, because `canShow` is false without it.
      this.requested = true;
      this.updateAndSortData();
      this.updateInviteRedDot();
    } finally {
      // Also runs if the request fails; the error still goes on to the caller.
      this.updateEntrance();
    }
  }

  private storeClaimed(ids: readonly string[]): void {
    const data = this.inviteRewardData;
    if (!data) return;
    const rewardStatus = Status.REWARD_GET_TYPE_Finish;
    const claimed = ids.map((id) => make(FriendInviteRewardDataSchema, { id, rewardStatus }));
    // Removes old entries with these ids before adding the claimed ones, so no id is there twice.
    // Claiming 2 in a list of 1 and 2 keeps 1 and replaces 2.
    data.list = [...data.list.filter(({ id }) => !ids.includes(id)), ...claimed];
    this.updateAndSortData();
    this.updateInviteRedDot();
  }

  private updateEntrance(): void {
    Entry.getManager(EventManager)?.dispatchEvent(EventName.UPDATE_BUTTONS);
  }
}
