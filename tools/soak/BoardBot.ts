import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import { BoxProduceItem } from '#board/items/BoxProduceItem';
import { BoxItemState, DragResult, ItemType, PropItemType } from '#board/items/ItemDefine';
import { ItemHelper } from '#board/items/ItemHelper';
import { ProduceItem } from '#board/items/ProduceItem';
import { MergeItemModel } from '#config/generated/models';
import { BoardType } from '#framework/constants/BoardType';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { randomElement } from '#framework/utils/lists';
import type { BoardScreen } from '#hosts/headless/BoardScreen';
import type { RoomViewController } from '#rooms/RoomViewController';
import { PlusPowerViewController } from '#store/energy/PlusPowerViewController';
import { TIMED_KINDS } from '#tasks/bar/timedOrders';
import type { BaseTask, TaskReward } from '#tasks/orders/BaseTask';
import { TaskRewardType } from '#tasks/TaskInterface';
import type { TaskManager } from '#tasks/TaskManager';
import { BoardActions } from './BoardActions';
import { costOf, type OrderPlan, planOrders } from './planOrders';

/** With fewer free cells than this, the bot also merges items that no order needs. */
const FEW_FREE_CELLS = 14;
/** Chance that `act` stores an item in the warehouse or takes one out, although there is no reason. */
const TIDY_CHANCE = 0.02;
/** The bot waits for producers that recover within this time. */
const SOON_SECONDS = 60;
/** With less energy than this, the bot uses items that give energy. */
const LOW_ENERGY = 60;
const IMPORTANT_REWARDS = [TaskRewardType.RewardStar, TaskRewardType.RosePassItem, TaskRewardType.PetPassValue];
/** With 2, the bot uses a universal item of level 3 on items up to level 6. */
const UNIVERSAL_LEVELS = 2;

const lineOf = (id: string | undefined) => MergeItemModel.getModelById(id ?? '')?.ownchain;
const kindOf = ({ item }: GameBoardGrid) => item?.itemConfig?.isCreator;
const levelOf = ({ item }: GameBoardGrid) => item?.itemConfig?.lv ?? 0;
const canProduce = ({ item }: GameBoardGrid, line: string | undefined) =>
  item?.itemConfig?.createData.some((drop) => lineOf(drop.split('_')[0]) === line) ?? false;

/** Plays the main board like a casual player who pays attention to the orders. */
export class BoardBot extends BoardActions {
  constructor(
    screen: BoardScreen,
    private readonly orders: TaskManager,
    rooms: RoomViewController,
    private readonly random: () => number,
    /** True if the bot refills the energy when it is used up. */
    private readonly hasEndlessEnergy = false,
  ) {
    super(screen, rooms);
  }

  /** Makes one move. If there is nothing to do, waits. */
  async act(): Promise<void> {
    if (this.random() < TIDY_CHANCE && (await this.tidyUp())) return;
    if (await this.step()) return;
    if (this.hasEndlessEnergy && this.power <= 0) this.screen.save.resData.setResourceByType(ResourceType.Power, 100);
    await this.checked('waiting', [], () => this.leaveAndReturn(30));
  }

  /** Makes one move. Returns false if there is nothing to do. */
  async step(): Promise<boolean> {
    const plan = this.plan();
    if (plan.ready && (await this.handIn(plan.ready))) return true;
    const [next] = this.rooms.nextCanBuildRoomObjectIds();
    if (next && (await this.build(next))) return true;
    return (
      (await this.mergeBest(plan)) ||
      (await this.open(plan)) ||
      (await this.produceFor(plan)) ||
      (await this.freeCell(plan)) ||
      (await this.findEnergy())
    );
  }

  private async tidyUp(): Promise<boolean> {
    if (this.screen.warehouse.isFull() && this.freeCells > 0) {
      await this.unpack();
      return true;
    }
    const cells = this.freeItems.filter((grid) => kindOf(grid) === ItemType.Merge);
    const cell = randomElement(cells, this.random);
    return cell !== undefined && this.store(cell);
  }

  private get freeCells(): number {
    return this.board.gameBoard.validGridCount;
  }

  private plan(): OrderPlan {
    const stored = this.screen.warehouse.allWareObjects.flatMap(({ itemData }) => itemData?.itemId ?? []);
    const lying = this.freeItems.flatMap(({ item }) => item?.itemId ?? []);
    return planOrders(this.orders.getAllDoingTasks(BoardType.MAIN), [...lying, ...stored]);
  }

  /** Makes the most useful merge: preferably of producers, items under ice, or items that orders need. */
  private async mergeBest({ spare, unfilled }: OrderPlan): Promise<boolean> {
    const wanted = new Map<string | undefined, number>();
    for (const id of unfilled.flatMap(({ missing }) => missing)) {
      const row = MergeItemModel.getModelById(id);
      wanted.set(row?.ownchain, Math.max(wanted.get(row?.ownchain) ?? 0, row?.lv ?? 0));
    }
    const { freeItems } = this;
    let best: { score: number; from: GameBoardGrid; to: GameBoardGrid } | undefined;
    const consider = (score: number, from: GameBoardGrid, to: GameBoardGrid | undefined) => {
      if (to && score > (best?.score ?? 0)) best = { score, from, to };
    };
    const sealed = this.board.gameBoard.boardGrids.filter(({ isSealed }) => isSealed);
    for (const from of freeItems) {
      const level = levelOf(from);
      const plain = kindOf(from) === ItemType.Merge;
      const spareCount = plain ? (spare.get(from.item?.itemId ?? '') ?? 0) : 2;
      if (spareCount < 1) continue;
      consider(90 - level, from, this.twinOf(from, sealed));
      if (spareCount < 2) continue;
      const needed = (wanted.get(from.item?.itemConfig?.ownchain) ?? 0) > level;
      const tidyUp = this.freeCells < FEW_FREE_CELLS || this.power < 1 || !plain;
      const score = from.item instanceof ProduceItem ? 95 : needed ? 80 - level : tidyUp ? 60 - level : 0;
      if (score) consider(score, from, this.twinOf(from, freeItems));
    }
    if (!best) return false;
    await this.merge(best.from, best.to);
    return true;
  }

  private twinOf(from: GameBoardGrid, among: readonly GameBoardGrid[]): GameBoardGrid | undefined {
    return among.find(
      (to) =>
        to !== from &&
        to.item?.itemId === from.item?.itemId &&
        this.board.rules.drag.predictDragResult(from, to) === DragResult.Merge,
    );
  }

  /** Puts a received item on the board, or uses or opens an item there. */
  private async open({ spare, unfilled }: OrderPlan): Promise<boolean> {
    const { freeItems, freeCells } = this;
    if (freeCells > 3 && (await this.receive())) return true;
    const isNeeded = ({ item }: GameBoardGrid) => {
      const type = item?.itemConfig?.useRestype;
      // Two merged roses are worth three single roses. So the bot merges roses before it uses them, unless there are
      // few free cells.
      if (type === ResourceType.Rose) return item?.isTopOfTheLine || freeCells < FEW_FREE_CELLS;
      return type !== ResourceType.Power || this.power < LOW_ENERGY || freeCells < 4;
    };
    const gift = freeItems.find((grid) => grid.isResource && isNeeded(grid));
    if (gift && (await this.use(gift))) return true;
    const parcel = freeItems.find((grid) => kindOf(grid) === ItemType.DisappearProduce && this.canTap(grid));
    if (parcel && freeCells > 5 && (await this.produce(parcel))) return true;
    const missing = unfilled.flatMap((lack) => lack.missing);
    const chest = freeItems.find((grid) => kindOf(grid) === ItemType.CustomBox);
    if (chest && (await this.choose(chest, missing))) return true;
    const box = freeItems.find(({ item }) => item instanceof BoxProduceItem);
    if (box && (await this.unlock(box))) return true;
    const isOpen = box?.item instanceof BoxProduceItem && box.item.unlockState === BoxItemState.Unlock;
    if (box && isOpen && freeCells > 6 && (await this.produce(box))) return true;
    return this.applyUniversal(spare);
  }

  /** Uses a universal item on the best suitable item that no order needs. */
  private async applyUniversal(spare: ReadonlyMap<string, number>): Promise<boolean> {
    const { freeItems } = this;
    const universal = freeItems.find(({ item }) => Number(item?.itemConfig?.useRestype) === PropItemType.Universal);
    if (!universal || kindOf(universal) !== ItemType.Prop) return false;
    const targets = freeItems.filter(
      (to) =>
        kindOf(to) === ItemType.Merge &&
        levelOf(to) <= UNIVERSAL_LEVELS * levelOf(universal) &&
        (spare.get(to.item?.itemId ?? '') ?? 0) > 0 &&
        this.board.rules.drag.predictDragResult(universal, to) === DragResult.Universal,
    );
    const [target] = targets.sort((a, b) => levelOf(b) - levelOf(a));
    if (target) await this.apply(universal, target);
    return target !== undefined;
  }

  private canTap({ item }: GameBoardGrid): boolean {
    if (!(item instanceof ProduceItem) || this.power < (item.itemConfig?.energyUse ?? 0)) return false;
    return item.canProduce || ItemHelper.checkFreeProduce(item.itemId ?? '');
  }

  /** Taps a producer several times, if possible for an order. */
  private async produceFor({ unfilled }: OrderPlan): Promise<boolean> {
    const { freeItems, freeCells } = this;
    if (freeCells < 1) return false;
    const producers = freeItems.filter((grid) => kindOf(grid) === ItemType.TapProduce && this.canTap(grid));
    producers.sort((a, b) => levelOf(b) - levelOf(a));
    // Orders of timed rounds come first.
    const cost = ({ missingCost, order }: OrderPlan['unfilled'][number]) =>
      TIMED_KINDS.includes(order.taskType) ? 0 : missingCost / Math.max(1, this.rewardOf(order));
    for (const { missing } of [...unfilled].sort((a, b) => cost(a) - cost(b))) {
      for (const id of missing) {
        const producer = producers.find((grid) => canProduce(grid, lineOf(id)));
        if (producer) return this.produceSeveral(producer, Math.min(costOf(id), 4 + Math.floor(this.random() * 9)));
      }
    }
    const [any] = producers;
    return any !== undefined && freeCells > 6 && this.produceSeveral(any, 6);
  }

  /** Returns the sum of the order's most important rewards, such as stars. */
  private rewardOf({ rewardItems }: BaseTask): number {
    const isCounted = ({ type }: TaskReward) =>
      IMPORTANT_REWARDS.includes(type) && this.orders.rewardCondition(type, BoardType.MAIN);
    return rewardItems.filter(isCounted).reduce((sum, { count }) => sum + count, 0);
  }

  private async produceSeveral(producer: GameBoardGrid, times: number): Promise<boolean> {
    let given = 0;
    while (given < times && this.canTap(producer) && (given === 0 || this.freeCells > 2)) {
      if (!(await this.produce(producer))) break;
      given++;
    }
    return given > 0;
  }

  /** Frees a cell: stores a good item that no order needs, or sells a cheap one. */
  private async freeCell({ spare }: OrderPlan): Promise<boolean> {
    if (this.freeCells >= 2) return false;
    const plain = this.freeItems.filter((grid) => kindOf(grid) === ItemType.Merge);
    const worth = ({ item }: GameBoardGrid) => costOf(item?.itemId);
    plain.sort((a, b) => worth(a) - worth(b));
    const junk = plain.filter(({ item }) => (spare.get(item?.itemId ?? '') ?? 0) > 0);
    const best = junk.at(-1);
    if (best && (await this.store(best))) return true;
    const least = junk[0] ?? plain[0];
    return least !== undefined && this.sell(least);
  }

  /** Claims the first energy refill, which is free, or waits for a producer that recovers soon. */
  private async findEnergy(): Promise<boolean> {
    const refill = Entry.getController(PlusPowerViewController);
    if (this.power < 1) return refill?.isFirstFree === true && refill.buy(undefined);
    const isSoon = ({ item }: GameBoardGrid) =>
      item instanceof ProduceItem && item.curRoundCdTime > 0 && item.curRoundCdTime < SOON_SECONDS;
    if (!this.freeItems.some(isSoon)) return false;
    await this.wait(10);
    return true;
  }
}
