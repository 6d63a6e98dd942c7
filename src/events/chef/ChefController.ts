import { BoardController } from '#board/registry/BoardController';
import { registerBoard } from '#board/registry/otherBoards';
import { createReward } from '#common/rewards/bundles';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { ChefLimitedRewardModel, ChefLimitedTaskModel, ChefMergeItemModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { GetType } from '#data/enums/GetType';
import { TaskType } from '#data/enums/TaskType';
import { PlayerManager } from '#data/PlayerManager';
import type { UserResDataModel } from '#data/parts/UserResDataModel';
import { saveModel } from '#data/UserDataModel';
import { controller } from '#framework/classes/decorators';
import { BoardType } from '#framework/constants/BoardType';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { EnActivityType, EnRewardType, type RewardItem } from '#schema/pb';
import type {} from '#shell/status/StatusBarViewController';
import { TaskRewardType } from '#tasks/TaskInterface';
import { TimedEventController } from '../looporder/TimedEventController';
import { ChefData, type ChefLimitedTaskData } from './ChefData';
import { PowerExchange } from './PowerExchange';

const POWER = ResourceType.ChefPower;
/** Power of the kitchen at the start of an event run. */
const START_POWER = 100;
const WITHOUT_ANIMATION = { isNotShowAnimation: true } as const;

/**
 * The rules of the cooking contest. For spent energy, the player gets power for a kitchen, and cooks dishes there for
 * the kitchen's own orders. Power that is left at the end can be exchanged for stars.
 */
@controller('ChefController')
export class ChefController extends TimedEventController {
  readonly activityType = EnActivityType.ACTIVITY_TYPE_CHEF;
  readonly roundSettings = {
    board: BoardType.CHEF,
    kind: TaskType.ChefLimitedTask,
    points: TaskRewardType.ChefPassValue,
    milestones: () => ChefLimitedRewardModel.modelsArray,
    helperSkin: 'cook',
    reportValues: { paid: 1, byItself: 1, byTap: 2 },
  };
  readonly exchange = new PowerExchange(() => this.userChefData);

  get userChefData(): ChefData | undefined {
    return PlayerManager.instance?.userData.chefData;
  }

  get record(): ChefData | undefined {
    return this.userChefData;
  }

  get loopRecord(): ChefLimitedTaskData | undefined {
    return this.userChefData?.timedRuns;
  }

  override get displayLevel(): number {
    return packNumber('chefShowLevel');
  }

  override get playLevel(): number {
    return packNumber('chefLevel');
  }

  override get isParticipated(): boolean {
    return this.userChefData?.participatedIn ?? false;
  }

  get chefPowerCount(): number {
    return this.resources?.getResourceByType(POWER) ?? 0;
  }

  /**
   * True if the contest's button on the main screen can be visible. After the event, it can stay until the player has
   * seen the results.
   */
  canShowBoard(): boolean {
    return this.isButtonShow(() => this.isParticipated && this.userChefData?.hadSettle === false);
  }

  /** Called when the player enters the kitchen. From then on, spent energy gives power. */
  join(): void {
    const { userChefData: record } = this;
    if (!record || record.participatedIn || !this.isPlayable) return;
    record.participatedIn = true;
    PlayerManager.sync();
  }

  /**
   * Called when the player has spent energy. Counts it, and gives the player power for the kitchen each time enough
   * energy was spent.
   */
  onPowerConsume(energy: number): void {
    if (!this.isPlayable || !this.isParticipated) return;
    for (const { mainBoardPower, deputyBoardPower } of this.exchange.spend(energy)) {
      this.resources?.addResource(POWER, deputyBoardPower, WITHOUT_ANIMATION);
      Entry.getController('StatusBarViewController')?.upResNoAnimationByType(POWER);
      trackEvent('maintili_change_period', { period_level: mainBoardPower });
    }
  }

  /** Called when the player receives an item for the kitchen. Adds it to the received items of the kitchen. */
  takeItem(itemId: string, count: number): boolean {
    if (!this.isRecordOfRun) return false;
    this.userChefData?.unclaimedItemData.addItem(itemId, count);
    return true;
  }

  /**
   * True if timed orders are unlocked. They are unlocked by certain orders of the kitchen: see `inforMainTask` in the
   * table of timed orders.
   */
  hadChefLimitedTaskUnlock(): boolean {
    if (!this.isActivityOpen) return false;
    const orders = PlayerManager.instance?.userData.taskData;
    return (
      this.run.isStarted ||
      ChefLimitedTaskModel.modelsArray.some(
        ({ inforMainTask: order }) =>
          order !== '' && orders?.getNormalTaskData().checkTaskComplete(order, TaskType.ChefTask),
      )
    );
  }

  /** Unlocks timed orders if the player has finished the required order. */
  tryStartLoadTask(): void {
    if (this.run.isStarted || !this.hadChefLimitedTaskUnlock()) return;
    this.run.startWaiting();
    this.eventManager?.dispatchEvent(EventName.CHEF_LIMITED_TASK_UNLOCK);
  }

  cantPopup(): boolean {
    return this.run.isOpen && BoardController.isInChefBoard();
  }

  /** If the power that was left at the end of the event was already counted, adds `power` to it. */
  countLatePower(power: number): void {
    if (!this.userChefData?.hadPowerConvert || this.isPlayable) return;
    this.unexchangedPower += power;
    PlayerManager.sync();
  }

  /** Power that can still be exchanged for stars, also from an earlier event run. */
  get unexchangedPower(): number {
    return this.resources?.notes.kitchenEnergy ?? 0;
  }

  private set unexchangedPower(power: number) {
    if (this.resources) this.resources.notes.kitchenEnergy = power;
  }

  /** Number of stars for the power that was left at the end. */
  get unclaimedStars(): number {
    return Math.ceil(this.unexchangedPower / packNumber('chefEnergyPerStar'));
  }

  /** Grants the stars for the power that was left. */
  claimStars(): readonly RewardItem[] {
    const { unclaimedStars } = this;
    if (!unclaimedStars) return [];
    const stars = [createReward(EnRewardType.REWARD_TYPE_STAR, '', unclaimedStars)];
    this.unexchangedPower = 0;
    FunctionsUtils.takeAndSyncPbRewards(stars, GetType.None);
    return stars;
  }

  /** Resets the data for a new event run. Power that was left in the last one is kept until its stars are claimed. */
  override clearOldActivityData(): void {
    const { userChefData: record, resources } = this;
    record?.startAfresh({ activityId: String(this.activity?.id) });
    Entry.getManager('TaskManager')?.clearChefTask();
    this.exchange.begin();
    resources?.minusResource(POWER, this.chefPowerCount);
    resources?.addResource(POWER, START_POWER, WITHOUT_ANIMATION);
    const discovered = PlayerManager.instance?.userData.statisticData.mergeItemIdSet;
    for (const { id } of ChefMergeItemModel.modelsArray) discovered?.delete(id);
    PlayerManager.sync();
  }

  protected override onPlayable(): void {
    super.onPlayable();
    this.exchange.begin();
  }

  protected override leaveRun(): readonly RewardItem[] {
    const { userChefData: record } = this;
    if (record?.participatedIn && !record.hadPowerConvert) {
      record.hadPowerConvert = true;
      this.unexchangedPower += this.chefPowerCount;
    }
    return super.leaveRun();
  }

  private get resources(): UserResDataModel | undefined {
    return PlayerManager.instance?.userResData;
  }
}

saveModel('chefData', () => new ChefData());

declare module '#data/UserDataModel' {
  interface SaveModels {
    chefData: ChefData;
  }
}

const rules = () => Entry.getController(ChefController);
const kitchen = () => Entry.getController('ChefBoardViewController');

registerBoard(BoardType.CHEF, {
  screen: kitchen,
  window: kitchen,
  data: () => rules()?.userChefData?.boardData,
  received: () => PlayerManager.instance?.userData.chefData?.unclaimedItemData,
  countBubble() {
    const record = rules()?.userChefData;
    if (record) record.bubbleTimes += 1;
  },
  isDoubleBetOpen: () => rules()?.levelCanPlay === true && rules()?.hadChefLimitedTaskUnlock() === true,
  energyShop: () => Entry.getController('ChefPowerViewController'),
  explain: (itemId) => Entry.getController('ChefDescViewController')?.showView(itemId),
});
