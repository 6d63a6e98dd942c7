import type { RunEnd } from '#activity/Activity';
import { BaseActivityController } from '#activity/BaseActivityController';
import { EnergyPurse } from '#activity/kit/EnergyPurse';
import { energySpentOn } from '#activity/kit/energySpentOn';
import { gridsWithTopItem, type MiniBoardRules } from '#activity/kit/miniBoard';
import type { YuanXiaoMiniBoardData } from '#board/data/YuanXiaoMiniBoardData';
import { YXBoardSize } from '#board/grid/BoardSizes';
import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import type { BornResult } from '#board/rules/BornResult';
import { packNumber } from '#config/packNumber';
import { GetType } from '#data/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { saveModel } from '#data/UserDataModel';
import type { Point } from '#engine/math';
import { controller } from '#framework/decorators';
import { Entry } from '#framework/Entry';
import { EventName } from '#framework/GameEnum';
import { GameUtils } from '#framework/GameUtils';
import { ResourceType, UseType } from '#framework/ResourceDefine';
import { trackEvent } from '#framework/trackEvent';
import { EnActivityType, type RewardItem } from '#schema/pb';
import { DumplingMilestones } from './DumplingMilestones';
import { YuanXiaoData } from './YuanXiaoData';

/** A dumpling as it is made, and the one that is handed in. */
export const NEW_DUMPLING = '2200001';
export const FINISHED_DUMPLING = '2200004';
/** Dough that the first production brings, so that somebody can begin. */
const FIRST_DOUGH = 3;

/**
 * The rules of the dumplings: energy spent on the main board brings dough, three pieces make a dumpling, and the best one
 * of their own board is counted. The count climbs a ladder, whose highest rung the player turns into energy when he likes.
 */
@controller('YuanXiaoController')
export class YuanXiaoController extends BaseActivityController implements MiniBoardRules {
  readonly activityType = EnActivityType.ACTIVITY_TYPE_YUAN_XIAO;
  readonly boardSize = YXBoardSize;
  readonly topItemId = FINISHED_DUMPLING;
  readonly milestones = new DumplingMilestones(() => this.record);
  /** Testers have each production bring dough. */
  mustBornDumplingFlag = false;
  private readonly doughEnergy = new EnergyPurse(() => this.record, {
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

  /** Dough for one dumpling. */
  get price(): number {
    return packNumber('dumplingDough');
  }

  /** Whoever has had dough finds the board; in later runs, too. */
  get hasHadDough(): boolean {
    return (this.record?.accumulateStuffOutputScore ?? 0) > 0;
  }

  override get isParticipated(): boolean {
    return this.record?.participate ?? false;
  }

  /** Play is over, and there is energy to fetch. */
  get hasUnclaimedEnergy(): boolean {
    return this.isRecordOfRun && this.reward > 0;
  }

  /** Energy for the dumplings that are finished. */
  get reward(): number {
    const lying = gridsWithTopItem(this.record?.board, FINISHED_DUMPLING).length;
    return this.milestones.reached(this.milestones.made + lying).at(-1)?.rewardCount ?? 0;
  }

  protected override get purses(): readonly ResourceType[] {
    return [ResourceType.TangYuan];
  }

  /** On the day after play there is only energy to fetch. */
  protected override get spendsUntil(): RunEnd {
    return 'endOfPlay';
  }

  /** A new run begins on a new board. Who knows the dumplings is not invited again. */
  override clearOldActivityData(): void {
    const { participate = false, accumulateStuffOutputScore = 0 } = this.record ?? {};
    this.record?.startAfresh({ activityId: String(this.activity?.id), participate, accumulateStuffOutputScore });
    this.doughEnergy.drawTarget();
  }

  /** Something was produced on a board. */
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

  /** Makes a dumpling that is about to come onto its board. Nothing when there is too little dough. */
  takeNext(): string | undefined {
    return this.takeDough(this.price, UseType.Activity) ? NEW_DUMPLING : undefined;
  }

  /** A finished dumpling leaves its board and is counted; the ladder pays later. */
  handIn(grid: GameBoardGrid): readonly RewardItem[] {
    const { record } = this;
    if (!record || grid.item?.itemId !== FINISHED_DUMPLING) return [];
    trackEvent('final_dumpling_made', { final_dumpling_num: record.dumplingMadeScore, dumpling_num: this.dough });
    grid.item.stopPlaying();
    grid.clearItem();
    record.dumplingMadeScore++;
    return [];
  }

  /** Turns the highest rung into energy, and takes it off the count. Nothing when none is reached. */
  exchange(): readonly RewardItem[] {
    const { top, made } = this.milestones;
    if (!top) return [];
    trackEvent('dumpling_bonus_receive', {
      bonus_point: this.milestones.reached(made).length - 1,
      final_dumpling_num: made,
      dumpling_num: this.dough,
    });
    const rewards = this.milestones.claimRungs([top], GetType.YuanXiao);
    PlayerManager.sync();
    return rewards;
  }

  /** After play: the highest rung is paid, once, and the count is over. */
  settle(): readonly RewardItem[] {
    const { record } = this;
    if (!record) return [];
    for (const grid of gridsWithTopItem(record.board, FINISHED_DUMPLING)) this.handIn(grid);
    const rewards = this.exchange();
    record.dumplingMadeScore = 0;
    return rewards;
  }

  /** `from` is where dough was earned; without it the counters only show what is there. */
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

declare module '#framework/Controllers' {
  interface Controllers {
    YuanXiaoController: YuanXiaoController;
  }
}
