import { create } from '@bufbuild/protobuf';
import type { RunEnd } from '#activity/Activity';
import { BaseActivityController } from '#activity/BaseActivityController';
import { recordExpired, remainingBought } from '#activity/boughtTools';
import { RewardHistory } from '#activity/kit/pages/RewardHistory';
import { drawByWeight } from '#activity/kit/rules/drawByWeight';
import { EnergyCounter, randomAround } from '#activity/kit/rules/EnergyCounter';
import { energySpentOn } from '#activity/kit/rules/energySpentOn';
import type { BornResult } from '#board/rules/BornResult';
import { createReward } from '#common/rewards/bundles';
import { energyWorthOf } from '#common/rewards/eventGoods';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import type { GoddessDayModel } from '#config/generated/models';
import { type PackName, packNumber } from '#config/packNumber';
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { saveModel } from '#data/UserDataModel';
import type { Point } from '#engine/math';
import { controller } from '#framework/classes/decorators';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType, UseType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { TickManager } from '#framework/time/TickManager';
import { TipsManager } from '#framework/views/TipsManager';
import {
  EnActivityType,
  EnRewardType,
  type GoddessRewardList,
  GoddessRewardListSchema,
  type RewardItem,
} from '#schema/pb';
import { JackpotType, type Ring, SpecialType } from './GoddessDayArg';
import { GoddessDayData } from './GoddessDayData';
import { type GuidedSpin, guidedField } from './guidedField';
import { Rings } from './Rings';
import { Treasures } from './Treasures';

/** The result of a spin. */
export interface Spin {
  readonly field: GoddessDayModel;
  readonly ring: Ring;
  /** Ids of the fields that could be won, in their order on the ring. */
  readonly open: readonly string[];
  /** Number of shells after paying for the spin. Shells that this spin has won are not included. */
  readonly shells: number;
  /** Rewards that were already granted. Empty if the field leads to the next ring, or gives a conch or a coral. */
  readonly rewards: readonly RewardItem[];
  /** True if the rings have new fields after this spin. */
  readonly hasNewRings: boolean;
}

const PRICES: Readonly<Record<Ring, PackName>> = {
  [JackpotType.Normal]: 'outerRingShells',
  [JackpotType.Middle]: 'middleRingShells',
  [JackpotType.In]: 'innerRingShells',
};
const GIFTS_PER_DAY = 1;
const MAX_RESULTS = 20;
/** After this many messages in a row, the game no longer tells the player that they can't earn more shells. */
const MAX_FULL_MESSAGES = 5;

/**
 * The rules of the wheel. Energy spent on the main board gives shells, and each spin costs shells.
 * Some fields lead to the next inner ring, which has better rewards. Conches and corals are collected for large prizes.
 */
@controller('GoddessDayController')
export class GoddessDayController extends BaseActivityController {
  readonly activityType = EnActivityType.ACTIVITY_TYPE_GODDESS_DAY;
  readonly rings = new Rings(() => this.record);
  readonly treasures = new Treasures(() => this.record);
  readonly latestRewards = new RewardHistory<GoddessRewardList>({
    entries: () => this.record?.results ?? [],
    write: (results) => this.record && Object.assign(this.record, { results }),
    most: MAX_RESULTS,
  });
  private readonly energyCounter = new EnergyCounter(() => this.record, {
    score: 'shellScore',
    target: 'shellTragetScore',
    price: () => randomAround(packNumber('shellEnergy'), packNumber('shellEnergySpread')),
  });
  private fullMessageCount = 0;
  /** True if the player has earned a shell since the game was started. */
  private hasEarned = false;

  get record(): GoddessDayData | undefined {
    return PlayerManager.instance?.userData.goddessDayData;
  }

  get shells(): number {
    return PlayerManager.instance?.userResData.getResourceByType(ResourceType.Shell) ?? 0;
  }

  /** True if the player can't earn more shells on the board. Shells that are won or bought are still added. */
  get isFull(): boolean {
    return this.shells >= packNumber('maxShells');
  }

  get ring(): Ring {
    const { curTier = JackpotType.Normal } = this.record ?? {};
    return curTier === JackpotType.Middle || curTier === JackpotType.In ? curTier : JackpotType.Normal;
  }

  priceOf(ring: Ring): number {
    return packNumber(PRICES[ring]);
  }

  /** True if the player has seen the tutorial that leads to the wheel. */
  get knowsWheel(): boolean {
    return this.record?.isCheckedFirstGuide ?? false;
  }

  unlockWheel(): void {
    if (this.record) this.record.isCheckedFirstGuide = true;
    PlayerManager.sync();
  }

  /** True if the player knows the wheel, and their remaining shells were not exchanged yet. */
  get isUnsettled(): boolean {
    return this.knowsWheel && this.record?.closedEndView === false;
  }

  protected override get currencies(): readonly ResourceType[] {
    return [ResourceType.Shell];
  }

  /** Starts a new event run. The player gets shells for two spins on the outer ring and one on the middle ring. */
  override clearOldActivityData(): void {
    this.record?.beginRun(String(this.activity?.id));
    this.addShells(this.initialShells);
    this.energyCounter.drawTarget();
  }

  protected override onPlayable(): void {
    this.rings.refresh(this.ring);
  }

  /** Counts the energy that a production on the main board has cost, and gives a shell when it is enough. */
  earnShell(result: BornResult, at: Point): void {
    const energy = this.isPlayable ? energySpentOn(result) : 0;
    if (!energy) return;
    if (this.isFull) {
      if (this.fullMessageCount++ < MAX_FULL_MESSAGES) TipsManager.instance?.show('shell_is_full');
      return;
    }
    this.fullMessageCount = 0;
    // The first production gives a shell immediately if the player does not know the wheel. This starts the tutorial.
    if (!this.energyCounter.addEnergy(energy, !this.knowsWheel && !this.hasEarned)) return;
    this.hasEarned = true;
    this.addShells(1);
    const pass = Entry.getController('GoddessDayPassViewController');
    pass?.addPoints(1);
    this.dispatchShellChange(at);
    pass?.announce(1, at);
  }

  /**
   * Spins the wheel once and grants the result. If the player has too few shells, shows a message and returns
   * undefined.
   */
  spin(guided?: GuidedSpin): Spin | undefined {
    const { ring } = this;
    const open = this.isPlayable ? this.rings.openFieldsOn(ring) : [];
    const field = guidedField(guided, this.rings.fieldsOf(ring)) ?? drawByWeight(open, ({ weight }) => weight);
    if (!open.length || !field) return undefined;
    if (!this.takeShells(this.priceOf(ring), UseType.Activity)) {
      TipsManager.instance?.show('shell_not_enough');
      return undefined;
    }
    const { shells } = this;
    const rewards = this.saveResult(field);
    const hasNewRings = this.rings.refresh(this.ring);
    this.dispatchShellChange();
    PlayerManager.sync();
    return { field, ring, open: open.map(({ id }) => id), shells, rewards, hasNewRings };
  }

  /** Grants a large prize if the player has collected enough for it. Otherwise returns undefined. */
  exchange(): readonly RewardItem[] | undefined {
    const largeReward = this.treasures.exchange();
    if (largeReward) PlayerManager.sync();
    return largeReward;
  }

  /** Number of shells for watching a video. */
  get giftSize(): number {
    return packNumber('shellsForVideo');
  }

  get hasGift(): boolean {
    return (this.record?.videoAdNumber ?? GIFTS_PER_DAY) < GIFTS_PER_DAY;
  }

  renewGift(): void {
    if (this.record) this.record.videoAdNumber = 0;
  }

  takeGift(): readonly RewardItem[] {
    const { record } = this;
    if (!record || !this.hasGift) return [];
    record.videoAdNumber++;
    const rewards = [createReward(EnRewardType.REWARD_TYPE_SHELL, '', this.giftSize)];
    FunctionsUtils.takeAndSyncPbRewards(rewards, GetType.GoddessDay);
    return rewards;
  }

  /** Energy for the shells that are left after the event. Bought shells give more. */
  get energyForShells(): number {
    const bought = remainingBought(ResourceType.Shell);
    return energyWorthOf(ResourceType.Shell, bought) + (this.shells - bought) * packNumber('energyPerShell');
  }

  /**
   * Called after the event. Grants the large prizes for which the player has collected enough, and exchanges the
   * remaining shells for energy. Shells that arrive later are exchanged by the next call.
   */
  settle(): readonly RewardItem[] {
    const { record, energyForShells } = this;
    if (!record) return [];
    record.closedEndView = true;
    const rewards: RewardItem[] = [];
    for (let prize = this.exchange(); prize; prize = this.exchange()) rewards.push(...prize);
    if (!energyForShells) return rewards;
    const energy = createReward(EnRewardType.REWARD_TYPE_POWER, String(ResourceType.Power), energyForShells);
    recordExpired(ResourceType.Shell, this.shells - remainingBought(ResourceType.Shell));
    this.takeShells(this.shells, UseType.ClearActivityData);
    FunctionsUtils.takeAndSyncPbRewards([energy], GetType.GoddessDayEnd);
    return [...rewards, energy];
  }

  protected override get leavesAt(): RunEnd {
    return 'endOfShow';
  }

  protected override leaveRun(): readonly RewardItem[] {
    // Players who do not know the wheel and have only the first free shells get nothing for them. Bought shells are
    // always exchanged.
    const hasPlayed = this.knowsWheel || this.latestRewards.entries.length > 0 || this.shells > this.initialShells;
    return hasPlayed ? this.settle() : [];
  }

  /** Saves the won field and its effect on the next spin, and returns the granted rewards. */
  private saveResult(field: GoddessDayModel): readonly RewardItem[] {
    const { record, ring } = this;
    if (!record) return [];
    const { id, special } = field;
    this.latestRewards.add(create(GoddessRewardListSchema, { id, time: TickManager.timestamp }));
    this.rings.startCooldown(field);
    const isInward = special === SpecialType.NextCircle;
    record.curTier = isInward ? Math.min(ring + 1, JackpotType.In) : JackpotType.Normal;
    if (special === SpecialType.Conch || special === SpecialType.Coral) this.treasures.add(special);
    if (special !== SpecialType.None) return [];
    const rewards = FunctionsUtils.convertConfigPropsToPbDatas(field.reward);
    if (!rewards.length) Logger.error(`抽中的奖励没有配置: ${id}`);
    FunctionsUtils.takePbRewards(rewards, GetType.GoddessDay);
    return rewards;
  }

  private get initialShells(): number {
    return 2 * this.priceOf(JackpotType.Normal) + this.priceOf(JackpotType.Middle);
  }

  private addShells(count: number): void {
    PlayerManager.instance?.userResData.addResource(ResourceType.Shell, count, {
      getType: GetType.GoddessDay,
      price: 0,
    });
  }

  private takeShells(count: number, use: UseType): boolean {
    return PlayerManager.instance?.userResData.minusResource(ResourceType.Shell, count, use) ?? false;
  }

  /**
   * Informs the views about the number of shells. `from` is the world position where a shell was earned. Without it,
   * there is no animation.
   */
  dispatchShellChange(from?: Point): void {
    this.eventManager?.dispatchEvent(EventName.UP_SHELL_VALUE, {
      isShowAnimation: from !== undefined,
      value: this.shells,
      worldPoint: from,
    });
  }
}

saveModel('goddessDayData', () => new GoddessDayData());

declare module '#data/UserDataModel' {
  interface SaveModels {
    goddessDayData: GoddessDayData;
  }
}
