import type { RunEnd } from '#activity/Activity';
import { BaseActivityController } from '#activity/BaseActivityController';
import { EnergyCounter, randomAround } from '#activity/kit/rules/EnergyCounter';
import { energySpentOn } from '#activity/kit/rules/energySpentOn';
import { showLater } from '#activity/paidAtLeaving';
import type { BornResult } from '#board/rules/BornResult';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { registerRewardHandler } from '#common/rewards/rewardHandlers';
import { type ClaimResult, claimFromServer } from '#common/rewards/serverRewards';
import { showClaimFailure } from '#common/rewards/showClaimFailure';
import { ZodiacGroupModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { saveModel } from '#data/UserDataModel';
import type { Point } from '#engine/math';
import { controller } from '#framework/classes/decorators';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { PrefUtils } from '#framework/host/PrefUtils';
import { make } from '#schema/codec';
import * as pb from '#schema/pb';
import { remindOfWhip } from './openWhipAutomatically';
import './replaceYearEvesData';
import { BANGERS_PER_WHIP } from './whip';
import { YearsEveData } from './YearsEveData';
import { giftsFor, isForSingleSigns, isFull } from './zodiacGroups';

/** Payload of the event `UP_BRANGER` if the player has received a firecracker on the board. */
export interface EarnedBanger {
  readonly showAnimation: true;
  /** World position of the producer. */
  readonly worldPoint: Point;
}

/**
 * Rules of the zodiac event. Energy spent on the main board gives firecrackers (`banger`). A full chain of them gives a
 * random zodiac sign. The player exchanges signs for rewards. The server draws the signs and makes the exchange.
 */
@controller('YearsEveController')
export class YearsEveController extends BaseActivityController {
  readonly activityType = pb.EnActivityType.ACTIVITY_TYPE_YEAR_EVE;
  private readonly bangerEnergy = new EnergyCounter(() => this.activityData, {
    score: 'bangerScore',
    target: 'tragetScroe',
    price: () => randomAround(packNumber('prayerEnergy'), packNumber('prayerEnergySpread')),
    discardsRest: true,
  });
  private reminderTimer = 0;
  private runningClaims = 0;

  get activityData(): YearsEveData | undefined {
    return PlayerManager.instance?.userData.yearsEveData;
  }

  get record(): YearsEveData | undefined {
    return this.activityData;
  }

  override get playLevel(): number {
    return packNumber('festivalLevel');
  }

  override get isParticipated(): boolean {
    return this.activityData?.isParticipated ?? false;
  }

  /** True until `openOnceADay` has opened the page with the firecrackers today. */
  get firstEnterBoardView(): boolean {
    return PrefUtils.getBool(this.enterKey, true);
  }

  set firstEnterBoardView(isFirst: boolean) {
    PrefUtils.setBool(this.enterKey, isFirst);
  }

  /** True if the player has no firecrackers and has never completed a chain of them. */
  getIsFirstBanger(): boolean {
    const { bangerFinishCount = 0, banger = 0 } = this.activityData ?? {};
    return bangerFinishCount === 0 && banger === 0;
  }

  /** True if the player has completed a chain of firecrackers in any event run, or has a sign for another reason. */
  getCanJoinPrayView(): boolean {
    return (this.activityData?.bangerFinishCount ?? 0) > 0 || this.getAllZodiacValue() > 0;
  }

  getIsUnlockByGroupId(groupId: string): boolean {
    return this.activityData?.unlockGroup.includes(groupId) ?? false;
  }

  getZodiacCountById(id: string): number {
    return this.activityData?.zodiacs.find((sign) => sign.id === id)?.count ?? 0;
  }

  getAllZodiacValue(): number {
    return (this.activityData?.zodiacs ?? []).reduce((sum, { count = 0 }) => sum + count, 0);
  }

  /** Resets the record for a new event run. The group with all signs is unlocked from the start. */
  override clearOldActivityData(): void {
    this.activityData?.beginRun(String(this.activity?.id));
    this.unlockGroup(ZodiacGroupModel.modelsArray.find(isFull)?.id ?? '');
  }

  /** Counts the energy that a production has cost, and can give the player a firecracker for it. */
  addBanger(result: BornResult, worldPoint: Point): void {
    const data = this.activityData;
    const energy = this.isPlayable ? energySpentOn(result) : 0;
    if (!data || !this.bangerEnergy.addEnergy(energy, this.getIsFirstBanger())) return;
    data.banger++;
    const news: EarnedBanger = { showAnimation: true, worldPoint };
    this.eventManager?.dispatchEvent(EventName.UP_BRANGER, news);
  }

  /** Adds firecrackers that cost no energy, such as those from the tutorial. */
  giveBangers(amount: number): void {
    if (this.activityData) this.activityData.banger += amount;
    this.eventManager?.dispatchEvent(EventName.UP_BRANGER);
  }

  /**
   * Adds a firecracker to the chain. Returns false if the player has none left, or if only the last place on the chain
   * is empty. `requestExchangeZodiac` uses the firecracker for this place.
   */
  hangBanger(): boolean {
    const data = this.activityData;
    if (!data?.left || data.finishCount >= BANGERS_PER_WHIP - 1) return false;
    data.finishCount++;
    this.eventManager?.dispatchEvent(EventName.UP_BRANGER);
    return true;
  }

  unlockGroup(groupId: string): void {
    const row = ZodiacGroupModel.getModelById(groupId);
    if (row && !isForSingleSigns(row) && !this.getIsUnlockByGroupId(groupId))
      this.activityData?.unlockGroup.push(groupId);
  }

  /** Bought signs can be delivered at any time. After the event, their reward is granted instead. */
  canTake(): boolean {
    return this.activityData !== undefined;
  }

  addZodiacById(id: string, { value = 1, isSaveData = false }: { value?: number; isSaveData?: boolean } = {}): void {
    const data = this.activityData;
    if (!data) return;
    if (!this.isRecordOfRun || !this.activity?.isOpenUntil('endOfShow')) {
      showLater(this.grantGifts(Array<string>(value).fill(id)));
      return;
    }
    const sign = data.zodiacs.find((each) => each.id === id);
    if (sign) sign.count = (sign.count ?? 0) + value;
    else data.zodiacs.push(make(pb.ZodiacDataSchema, { id, count: value }));
    this.eventManager?.dispatchEvent(EventName.UP_ZODIAC);
    if (isSaveData) PlayerManager.sync();
  }

  /**
   * Exchanges a full chain of firecrackers for a zodiac sign and returns the sign's id. If the request fails, the
   * player can add the last firecracker again to retry.
   */
  async requestExchangeZodiac(): Promise<string | undefined> {
    const data = this.activityData;
    if (!data || data.banger < BANGERS_PER_WHIP) return undefined;
    data.finishCount = 0;
    const before = new Map(data.zodiacs.map(({ id, count }) => [id, count]));
    const request = make(pb.NcExchangeBornPieceSchema, { activityId: this.run });
    const claim = await this.trackClaim(claimFromServer(request, pb.NsExchangeBornPieceSchema, GetType.YearsEve));
    // Reads the record again, because the save may have been replaced during the request.
    const { activityData } = this;
    // Even if the response was lost, the save already contains the sign.
    const drawnSignId = activityData?.zodiacs.find(({ id, count = 0 }) => count > (before.get(id) ?? 0))?.id;
    if (!activityData || drawnSignId === undefined) {
      showClaimFailure(claim, 'card_request_refused');
      if (activityData && activityData.banger >= BANGERS_PER_WHIP) activityData.finishCount = BANGERS_PER_WHIP - 1;
      return undefined;
    }
    activityData.bangerFinishCount++;
    const { bangerFinishCount: zodiac_num, banger: cracker_num } = activityData;
    trackEvent('zodiac_gain', { zodiac_num, zodiac_id: drawnSignId, cracker_num });
    return drawnSignId;
  }

  /** Exchanges all signs of a group, or the signs in `pieceIds` if `groupId` is ''. */
  async exchangeRewardByGroup(groupId: string, pieceIds: readonly string[]): Promise<ClaimResult['outcome']> {
    const offered = ZodiacGroupModel.getModelById(groupId)?.groupId ?? pieceIds;
    if (!offered.length || !offered.every((id) => this.getZodiacCountById(id) > 0)) return 'refused';
    this.unlockGroup(groupId);
    const signCount = this.getAllZodiacValue();
    const request = make(pb.NcReceiveBornRewardSchema, { activityId: this.run, groupId, pieceIds: [...pieceIds] });
    const { outcome } = await this.trackClaim(claimFromServer(request, pb.NsReceiveBornRewardSchema, GetType.YearsEve));
    // Even if the response was lost, the signs are already gone from the save.
    if (this.getAllZodiacValue() >= signCount) return outcome;
    trackEvent('pray_reward', { group_id: groupId || '0' });
    if (!groupId) trackEvent('pray_ordinary', { zodiac_ids: pieceIds });
    return 'granted';
  }

  protected override onPlayable(): void {
    this.timerManager?.cancel(this.reminderTimer);
    this.reminderTimer = this.timerManager?.loopCall(1, 1, () => this.checkReminder()) ?? 0;
  }

  /** The event is also played on platforms without payment. */
  protected override get needsShop(): boolean {
    return false;
  }

  /** Signs can still be exchanged after play has ended. */
  protected override get leavesAt(): RunEnd {
    return 'endOfShow';
  }

  /** Does not end the event run during a claim, because the server may be granting rewards for some of the signs. */
  override $updateRun(): void {
    if (!this.runningClaims) super.$updateRun();
  }

  /** Grants the rewards for signs that the player has not exchanged. */
  protected override leaveRun(): readonly pb.RewardItem[] {
    const data = this.activityData;
    if (!data) return [];
    const signs = data.zodiacs.flatMap(({ id = '', count = 0 }) => Array<string>(count).fill(id));
    data.zodiacs = [];
    return this.grantGifts(signs);
  }

  protected override get themeKey(): string {
    return `year_eve_theme_changed${this.run}`;
  }

  private checkReminder(): void {
    if (this.isPlayable) remindOfWhip();
    else this.timerManager?.cancel(this.reminderTimer);
  }

  /**
   * Counts a running claim, and checks afterwards if the event run has ended. Needs no error handling, because claims
   * never reject.
   */
  private async trackClaim<Answer>(claim: Promise<Answer>): Promise<Answer> {
    this.runningClaims++;
    const answer = await claim;
    this.runningClaims--;
    this.$updateRun();
    return answer;
  }

  private grantGifts(signs: readonly string[]): readonly pb.RewardItem[] {
    const gifts = signs.length ? giftsFor(signs) : [];
    FunctionsUtils.takePbRewards(gifts, GetType.YearsEve);
    return gifts;
  }

  private get run(): string {
    return String(this.activity?.id ?? '');
  }

  private get enterKey(): string {
    return `year_eve_first_enter_board_view${this.run}`;
  }
}

saveModel('yearsEveData', () => new YearsEveData());

const rules = () => Entry.getController('YearsEveController');
registerRewardHandler(pb.EnRewardType.REWARD_TYPE_ZODIAC, {
  canGrant: () => rules()?.canTake() ?? false,
  grant: ({ itemId, amount }) => rules()?.addZodiacById(itemId, { value: amount }),
});

declare module '#data/UserDataModel' {
  interface SaveModels {
    yearsEveData: YearsEveData;
  }
}

declare module '#framework/hooks/EventPayloads' {
  interface EventPayloads {
    [EventName.UP_BRANGER]: EarnedBanger | undefined;
  }
}
