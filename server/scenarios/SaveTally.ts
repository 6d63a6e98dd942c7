import { GetType } from '#data/enums/GetType';
import { TaskState } from '#data/enums/TaskState';
import { TaskType } from '#data/enums/TaskType';
import type { UserDataModel } from '#data/UserDataModel';
import { ResourceType } from '#framework/constants/ResourceDefine';
import type { RandomGenerator } from '#framework/utils/RandomGenerator';

const { Coin, Diamond } = ResourceType;
const ITEMS = ['10001', '10002', '10011'];

export interface Belongings {
  readonly amounts: Readonly<Record<string, number>>;
  readonly orders: readonly string[];
  readonly objects: readonly string[];
}

/** Makes random changes to a save and keeps its own count of what the save must contain. */
export class SaveTally {
  private readonly amounts = new Map<string, number>();
  private readonly orders = new Set<string>();
  private readonly objects = new Set<string>();
  private moves = 0;
  endCounting: (() => void) | undefined;

  constructor(private readonly random: RandomGenerator) {}

  /** Counts the coins and diamonds that the save contains at the start. */
  begin(save: UserDataModel): void {
    for (const type of [Coin, Diamond]) this.count(String(type), save.resData.getResourceByType(type));
  }

  makeRandomChange(save: UserDataModel): void {
    this.moves += 1;
    const kinds = [this.earn, this.earn, this.spend, this.win, this.place, this.order, this.build];
    kinds[this.below(kinds.length)]?.call(this, save);
  }

  /** Counts diamonds that the server has added to the save. */
  receive(diamonds: number): void {
    this.count(String(Diamond), diamonds);
  }

  /**
   * Calls `run` and counts how it changes the amounts in the save. If `endCounting` is called before `run` has ended,
   * counting stops then. Diamonds that the server adds are left out.
   */
  async countOtherChanges(save: UserDataModel, run: () => Promise<void>, served: () => number): Promise<void> {
    const before = SaveTally.read(save).amounts;
    const servedBefore = served();
    this.endCounting = () => {
      this.endCounting = undefined;
      this.count(String(Diamond), servedBefore - served());
      const after = SaveTally.read(save).amounts;
      for (const key of new Set([...Object.keys(before), ...Object.keys(after)])) {
        this.count(key, (after[key] ?? 0) - (before[key] ?? 0));
      }
    };
    await run();
    this.endCounting?.();
  }

  /** Returns the expected content of the save, in the same form as `read`. */
  expected(): Belongings {
    const amounts = Object.fromEntries([...this.amounts].filter(([, amount]) => amount > 0).sort());
    return { amounts, orders: [...this.orders].sort(), objects: [...this.objects].sort() };
  }

  /** Returns the amounts, completed orders and furniture in a save. */
  static read(save: UserDataModel): Belongings {
    const resources = [Coin, Diamond].map((type): [string, number] => [
      String(type),
      save.resData.getResourceByType(type),
    ]);
    const items = save.unclaimedData.unclaimedItemData.datas.map(({ itemId, count }): [string, number] => [
      itemId,
      count,
    ]);
    return {
      amounts: Object.fromEntries([...resources, ...items].filter(([, amount]) => amount > 0).sort()),
      orders: save.taskData.getCompletedTasks(TaskType.MainTask).sort(),
      objects: save.sceneData.allBuiltObjectIds.sort(),
    };
  }

  private below(limit: number): number {
    return Math.floor(this.random.random() * limit);
  }

  private count(key: string, change: number): void {
    this.amounts.set(key, (this.amounts.get(key) ?? 0) + change);
  }

  private earn(save: UserDataModel): void {
    const type = this.below(2) ? Coin : Diamond;
    const amount = 1 + this.below(9);
    save.resData.addResource(type, amount, GetType.Task);
    this.count(String(type), amount);
  }

  private spend(save: UserDataModel): void {
    const amount = 1 + this.below(12);
    const held = this.amounts.get(String(Coin)) ?? 0;
    const paid = save.resData.minusResource(Coin, amount);
    if (paid !== held >= amount) throw new Error(`${amount} of ${held} coins: the save says ${paid}.`);
    if (paid) this.count(String(Coin), -amount);
  }

  private win(save: UserDataModel): void {
    const item = ITEMS[this.below(ITEMS.length)] ?? '';
    save.unclaimedData.addItem(item, GetType.Task);
    this.count(item, 1);
  }

  private place(save: UserDataModel): void {
    const item = ITEMS[this.below(ITEMS.length)] ?? '';
    if (save.unclaimedData.unclaimedItemData.takeItemWithId(item)) this.count(item, -1);
  }

  private order(save: UserDataModel): void {
    const id = `order-${this.moves}`;
    save.taskData.updateTaskState(id, TaskType.MainTask, TaskState.CompleteTask, true);
    this.orders.add(id);
  }

  private build(save: UserDataModel): void {
    const id = `object-${this.moves}`;
    save.sceneData.buildObject(id);
    this.objects.add(id);
  }
}
