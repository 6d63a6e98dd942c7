import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { resourceOfReward } from '#common/rewards/rewardKinds';
import { convertConfigPropsToPbDatas } from '#common/rewards/rewardLists';
import { claimFromServer, isInSave } from '#common/rewards/serverRewards';
import { showClaimFailure } from '#common/rewards/showClaimFailure';
import { showRewards } from '#common/rewards/showRewards';
import { HotsellModel } from '#config/generated/models';
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { Logger } from '#framework/host/Logger';
import { dayNumber } from '#framework/time/GameDate';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  EnStoreCardType as Card,
  NcGetStoreCardRewardSchema,
  NsGetStoreCardRewardSchema,
  type RewardItem,
  type StoreCardData,
} from '#schema/pb';
import type { CardRecords } from './CardRecords';
import { PendingClaims } from './PendingClaims';
import { isClaimedOn } from './vipDays';

/** Id of the VIP card for a month in the table "hotsells". Its daily reward is used for VIP cards of all durations. */
const MONTH_CARD = '170003';

/** Claims the daily rewards of a VIP card. The server grants each of them once. */
export class VipRewards {
  readonly pending = new PendingClaims();
  /** Running claims by the number of their day. */
  private readonly running = new Map<number, Promise<boolean>>();

  constructor(
    private readonly cards: CardRecords,
    private readonly update: (card: StoreCardData) => void,
  ) {}

  isClaimedIn(time: number): boolean {
    return isClaimedOn(this.cards.get(Card.STORE_CARD_VIP), time);
  }

  /**
   * Claims the reward for a day. Returns true if the reward was claimed now or before.
   * A second call for the same day during a claim returns the same promise.
   */
  request(cardType: Card, claimDate: number): Promise<boolean> {
    const day = dayNumber(claimDate);
    const known = this.running.get(day);
    if (known) return known;
    const claim = this.claim(cardType, claimDate).finally(() => this.running.delete(day));
    this.running.set(day, claim);
    return claim;
  }

  /**
   * Claims the reward of a day and shows it. If the server had already granted it, shows it only if this device has an
   * earlier claim without a confirmation.
   */
  private async claim(cardType: Card, claimDate: number): Promise<boolean> {
    const name = `vip:${dayNumber(claimDate)}`;
    const wasMissing = name in claimedRewards();
    const wasUnanswered = this.pending.has(claimDate);
    const rewards = convertConfigPropsToPbDatas(HotsellModel.getModelById(MONTH_CARD)?.dailyprops ?? '');
    // After an earlier claim, the reward can already be in the save, for example because of another device.
    if (!wasUnanswered) claimedRewards()[name] = resourcesOf(rewards);
    this.pending.add(claimDate);
    const message = make(NcGetStoreCardRewardSchema, { cardType, claimDate });
    const claim = await claimFromServer(message, NsGetStoreCardRewardSchema, GetType.Vip);
    const wasGranted = claim.outcome === 'refused' && claim.code === EnErrorCode.CODE_GOT_REWARD;
    const isGranted = claim.outcome === 'granted' || wasGranted || (isInSave(claim) && !(name in claimedRewards()));
    if (!isGranted || (wasGranted && wasMissing && !(await grantLostReward(name, rewards)))) {
      showClaimFailure(claim);
      return this.isClaimedIn(claimDate);
    }
    delete claimedRewards()[name];
    // Writes the save before the claim is forgotten, because the game can end at any time.
    PlayerManager.synchronizeUserData();
    this.pending.remove(claimDate);
    PlayerManager.sync();
    const card = claim.outcome === 'granted' ? claim.content.cardData : this.cardWithClaim(claimDate);
    if (card) this.update(card);
    if (!wasGranted || wasUnanswered) void showRewards(rewards);
    return this.isClaimedIn(claimDate);
  }

  private cardWithClaim(claimDate: number): StoreCardData | undefined {
    const card = this.cards.get(Card.STORE_CARD_VIP);
    if (!card || isClaimedOn(card, claimDate)) return card;
    return { ...card, claimDates: [...card.claimDates, claimDate] };
  }
}

/** See `SaveNotes.claimedRewards`. Read it anew each time, because it is replaced when the server changes the save. */
const claimedRewards = () => PlayerManager.instance?.userResData.notes.claimedRewards ?? {};

const resourcesOf = (rewards: readonly RewardItem[]) =>
  Object.fromEntries(
    rewards.flatMap(({ type, amount }) => {
      const resource = resourceOfReward(type);
      return resource === undefined ? [] : [[resource, amount]];
    }),
  );

/**
 * Adds a reward to the save that the server has granted in a lost response. First fetches the server save, because the
 * server may have added the reward there. Returns false if this fails.
 */
async function grantLostReward(name: string, rewards: readonly RewardItem[]): Promise<boolean> {
  try {
    await PlayerManager.requestLatestUserData(true);
  } catch (error) {
    Logger.info('The server save could not be fetched after a claim.', error);
    return false;
  }
  if (PlayerManager.instance?.isSavingStopped) return false;
  if (name in claimedRewards()) FunctionsUtils.takePbRewards(rewards, GetType.Vip);
  return true;
}
