import type { RunEnd } from '#activity/Activity';
import { BaseActivityController } from '#activity/BaseActivityController';
import { gridsWithTopItem, type MiniBoardRules } from '#activity/kit/board/miniBoard';
import { EnergyCounter } from '#activity/kit/rules/EnergyCounter';
import { energySpentOn } from '#activity/kit/rules/energySpentOn';
import type { YuanXiaoMiniBoardData } from '#board/data/YuanXiaoMiniBoardData';
import { YXBoardSize } from '#board/grid/BoardSizes';
import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import type { BornResult } from '#board/rules/BornResult';
import { packNumber } from '#config/packNumber';
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { saveModel } from '#data/UserDataModel';
import type { Point } from '#engine/math';
import { controller } from '#framework/classes/decorators';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType, UseType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { GameUtils } from '#framework/utils/GameUtils';
import { EnActivityType, type RewardItem } from '#schema/pb';
import { DumplingMilestones } from './DumplingMilestones';
import { YuanXiaoData } from './YuanXiaoData';

/** ID of the item for a new dumpling. Merging such items leads to `FINISHED_DUMPLING`. */
export const NEW_DUMPLING = '2200001';
export const FINISHED_DUMPLING = '2200004';
/** Amount of dough that the player gets the first time they spend energy in this event. */
const FIRST_DOUGH = 3;

/**
 * Rules of the dumpling event. Players get dough for the energy that they spend on the main board. They make dumplings
 * from the dough, and merge them on a separate board. Finished dumplings can be exchanged for energy.
 */
@controller('YuanXiaoController')
export class YuanXiaoController extends BaseActivityController implements MiniBoardRules {
  readonly activityType = EnActivityType.ACTIVITY_TYPE_YUAN_XIAO;
  readonly boardSize = YXBoardSize;
  readonly topItemId = FINISHED_DUMPLING;
  readonly milestones = new DumplingMilestones(() => this.record);
  /** For testers: true if any amount of spent energy gives dough. */
  mustBornDumplingFlag = false;
  private readonly doughEnergy = new EnergyCounter(() => this.record, {
    score: 'stuffOutputScore',
    target: 'stuffTragetScore',
    price() {
      const [mean, spread] = [packNumber('doughEnergy'), packNumber('doughEnergySpread')];
      return GameUtils.randomInt(mean - spread, mean + spread + 1);
    },
  });

  get record(): YuanXiaoData | undefined {
    return PlayerManager.instance?.userData.yuanXiaoData;
  }

  get boardData(): YuanXiaoMiniBoardData | undefined {
    return this.record?.board;
  }

  get dough(): number {
    return PlayerManager.instance?.userResData.getResourceByType(ResourceType.TangYuan) ?? 0;
  }

  /** Amount of dough for one dumpling. */
  get price(): number {
    return packNumber('dumplingDough');
  }

  /** True if the player has ever earned dough on the main board, also in an earlier event run. */
  get hasHadDough(): boolean {
    return (this.record?.accumulateStuffOutputScore ?? 0) > 0;
  }

  override get isParticipated(): boolean {
    return this.record?.participate ?? false;
  }

  /** True if there is unclaimed energy from this event run. */
  get hasUnclaimedEnergy(): boolean {
    return this.isRecordOfRun && this.reward > 0;
  }

  /** Energy for the highest milestone that is reached. Finished dumplings that are still on the board count, too. */
  get reward(): number {
    const finishedOnBoard = gridsWithTopItem(this.record?.board, FINISHED_DUMPLING).length;
    return this.milestones.reached(this.milestones.madeCount + finishedOnBoard).at(-1)?.rewardCount ?? 0;
  }

  protected override get currencies(): readonly ResourceType[] {
    return [ResourceType.TangYuan];
  }

  /** After play has ended, dough can no longer be used, but energy can still be claimed. */
  protected override get spendsUntil(): RunEnd {
    return 'endOfPlay';
  }

  /** Resets the record for the current event run, but keeps whether the player has ever taken part and earned dough. */
  override clearOldActivityData(): void {
    const { participate = false, accumulateStuffOutputScore = 0 } = this.record ?? {};
    this.record?.startAfresh({ activityId: String(this.activity?.id), participate, accumulateStuffOutputScore });
    this.doughEnergy.drawTarget();
  }

  /** Counts the energy that a producer has spent, and can give the player dough for it. */
  earnDough(result: BornResult, at: Point): void {
    const { record } = this;
    const energy = this.isPlayable ? energySpentOn(result) : 0;
    if (!energy || !record) return;
    const isFirst = !this.hasHadDough;
    if (isFirst) {
      record.accumulateStuffOutputScore = energy;
      record.stuffOutputScore += energy;
      this.doughEnergy.drawTarget();
    } else if (!this.doughEnergy.addEnergy(energy, this.mustBornDumplingFlag)) return;
    const gain = { getType: GetType.YuanXiao, price: 0, isNotShowAnimation: true };
    PlayerManager.instance?.userResData.addResource(ResourceType.TangYuan, isFirst ? FIRST_DOUGH : 1, gain);
    const pass = Entry.getController('YuanxiaoPassViewController');
    pass?.addPoints(1);
    this.dispatchDoughChange(at);
    pass?.announce(1, at);
  }

  /** Uses dough for a new dumpling and returns its ID, or undefined if there is not enough dough. */
  takeNext(): string | undefined {
    return this.takeDough(this.price, UseType.Activity) ? NEW_DUMPLING : undefined;
  }

  /**
   * Removes a finished dumpling from the board and counts it. Returns no reward, because the player claims the energy
   * later.
   */
  handIn(grid: GameBoardGrid): readonly RewardItem[] {
    const { record } = this;
    if (!record || grid.item?.itemId !== FINISHED_DUMPLING) return [];
    trackEvent('final_dumpling_made', { final_dumpling_num: record.dumplingMadeScore, dumpling_num: this.dough });
    grid.discardItem();
    record.dumplingMadeScore++;
    return [];
  }

  /**
   * Exchanges finished dumplings for the energy of the highest reached milestone. Returns an empty list if no milestone
   * is reached.
   */
  exchange(): readonly RewardItem[] {
    const { lastReached, madeCount } = this.milestones;
    if (!lastReached) return [];
    trackEvent('dumpling_bonus_receive', {
      bonus_point: this.milestones.reached(madeCount).length - 1,
      final_dumpling_num: madeCount,
      dumpling_num: this.dough,
    });
    const rewards = this.milestones.claimRewards([lastReached], GetType.YuanXiao);
    PlayerManager.sync();
    return rewards;
  }

  /**
   * Hands in all finished dumplings, grants the energy for the highest reached milestone, and sets the number of
   * finished dumplings to 0.
   */
  settle(): readonly RewardItem[] {
    const { record } = this;
    if (!record) return [];
    for (const grid of gridsWithTopItem(record.board, FINISHED_DUMPLING)) this.handIn(grid);
    const rewards = this.exchange();
    record.dumplingMadeScore = 0;
    return rewards;
  }

  /** Updates the displayed amount of dough. With `from`, animates new dough from this world position. */
  dispatchDoughChange(from?: Point): void {
    this.eventManager?.dispatchEvent(EventName.UP_STUFF_VALUE, {
      isShowAnimation: from !== undefined,
      value: this.dough,
      worldPoint: from,
    });
  }

  protected override get leavesAt(): RunEnd {
    return 'endOfShow';
  }

  protected override leaveRun(): readonly RewardItem[] {
    return this.settle();
  }

  private takeDough(count: number, use: UseType): boolean {
    const isTaken = PlayerManager.instance?.userResData.minusResource(ResourceType.TangYuan, count, use) ?? false;
    if (isTaken) this.dispatchDoughChange();
    return isTaken;
  }
}

saveModel('yuanXiaoData', () => new YuanXiaoData());

declare module '#data/UserDataModel' {
  interface SaveModels {
    yuanXiaoData: YuanXiaoData;
  }
}
