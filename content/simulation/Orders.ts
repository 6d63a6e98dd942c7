import { TaskType } from '#data/enums/TaskType';
import { MAX_ORDERS } from '#tasks/TaskInterface';
import { is, list, number, type Row } from '../loadTables';
import { LAST_UNREPEATED_ORDERS } from '../rules/orders';
import { levelOf, lineOf, pack, sizeOf, tables } from './world';

export type Kind = 'main' | 'side' | 'small' | 'smart';

export interface Order {
  readonly kind: Kind;
  readonly id: string;
  readonly group: number;
  readonly wanted: readonly string[];
  /** Value of the wanted items, counted in items of level 1. */
  readonly size: number;
  readonly stars: number;
  readonly gifts: readonly string[];
  /**
   * Only for smart orders, which ask for spare items: game time in seconds at which the player first lacked one of the
   * items. The order is removed some time later.
   */
  since?: number;
}

/** An order for which the player lacks items. `size` is the value of the missing items, counted in items of level 1. */
export interface UnfilledOrder {
  readonly order: Order;
  readonly missing: readonly string[];
  readonly size: number;
}

type MainRow = Row<'mainTasks'>;
const ofKind = (type: TaskType): readonly MainRow[] => tables.mainTasks.filter(({ taskType }) => is(taskType, type));
const ROWS = {
  main: ofKind(TaskType.MainTask),
  side: ofKind(TaskType.SublineTask),
  small: ofKind(TaskType.RandomLowlyTask),
};

interface Owner {
  readonly now: number;
  readonly level: number;
  /** Ids of all items that the player has ever seen. */
  readonly seen: ReadonlySet<string>;
  /** Number of items that can be handed in, by item id. They are on the board or in the warehouse. */
  readonly stock: ReadonlyMap<string, number>;
  random(): number;
}

const byId = (one: MainRow, other: MainRow): number => Number(one.id) - Number(other.id);
const sum = (ids: readonly string[]): number => ids.reduce((all, id) => all + sizeOf(id), 0);

/** Simulates the order bar: adds new orders, and compares them with the player's items. */
export class Orders {
  /** Number of times that an order group has started again, for all groups together. */
  rounds = 0;
  askedAt = 0;
  private readonly doing = new Map<string, Order>();
  private readonly done = new Set<string>();
  private mainAt = 0;
  private smartAt = Number.NEGATIVE_INFINITY;

  constructor(private readonly owner: Owner) {}

  get asked(): readonly string[] {
    return [...this.doing.values()].flatMap(({ wanted }) => wanted);
  }

  /** Removes smart orders some time after the player has first lacked an item for them. */
  removeExpired(): void {
    for (const [key, { since }] of this.doing)
      if (since && this.owner.now - since >= pack('smartOrderLife')) this.doing.delete(key);
  }

  /** Adds new orders. `after` is the order that was just handed in, if any. */
  fill(after?: Order): void {
    if (!after || after.kind === 'main') this.fillMain(after?.group);
    if (this.count('side') < MAX_ORDERS.side) {
      const [next] = this.available('side', after).sort(byId);
      if (next) this.accept('side', next);
    }
    this.addTimedOrders(after);
  }

  private fillMain(last: number | undefined): void {
    let freeSlots = pack('maxMainOrders') - this.count('main');
    const groups = [...new Set(ROWS.main.map(({ taskgroup }) => number(taskgroup)))]
      .filter((group) => group > 0)
      .sort((a, b) => a - b);
    const at =
      last === undefined
        ? 0
        : Math.max(
            0,
            groups.findIndex((group) => group > last),
          );
    for (const group of [...groups.slice(at), ...groups.slice(0, at)]) {
      if (freeSlots <= 0) return;
      const isRound = group <= LAST_UNREPEATED_ORDERS.length;
      const rows = ROWS.main.filter(({ taskgroup }) => number(taskgroup) === group);
      if (isRound && rows.some(({ id }) => this.doing.has(`main${id}`))) continue;
      const available = rows.filter((row) => this.isAvailable('main', row)).sort(byId);
      for (const row of available.slice(0, isRound ? 1 : freeSlots)) {
        this.accept('main', row);
        freeSlots--;
      }
    }
  }

  /** Adds quick orders and smart orders. Smart orders ask for items that the player can spare. */
  addTimedOrders(after?: Order): void {
    const { now } = this.owner;
    this.askedAt = now;
    if (this.mainAt && now - this.mainAt >= pack('smallOrderPause')) {
      const pool = this.available('small', after);
      for (let freeSlots = MAX_ORDERS.small - this.count('small'); freeSlots > 0 && pool.length; freeSlots--)
        this.accept('small', this.drawFrom(pool));
    }
    if (after || now - this.smartAt < pack('smartOrderPause')) return;
    this.smartAt = now;
    const { stock } = this.owner;
    const asked = this.asked;
    const spare = (id: string) => (stock.get(id) ?? 0) - asked.filter((each) => each === id).length;
    const pool = tables.smartTasks.filter(
      ({ id, taskItems, unlockCount }) =>
        !this.doing.has(`smart${id}`) && list(taskItems).every((each) => spare(each) >= number(unlockCount)),
    );
    for (let freeSlots = MAX_ORDERS.smart - this.count('smart'); freeSlots > 0 && pool.length; freeSlots--)
      this.accept('smart', this.drawFrom(pool));
  }

  private drawFrom<Each>(pool: Each[]): Each {
    const [drawn] = pool.splice(Math.floor(this.owner.random() * pool.length), 1);
    return drawn as Each;
  }

  private count(kind: Kind): number {
    return [...this.doing.values()].filter((order) => order.kind === kind).length;
  }

  private accept(kind: Kind, row: MainRow | Row<'smartTasks'>): void {
    const wanted = list(row.taskItems);
    this.doing.set(kind + row.id, {
      kind,
      id: row.id,
      group: 'taskgroup' in row ? number(row.taskgroup) : 0,
      wanted,
      size: sum(wanted),
      stars: number(row.rewardMagicnum),
      gifts: list(row.rewardItems),
    });
    if (kind === 'main') this.mainAt = this.owner.now;
  }

  /**
   * Returns the rows of orders that can appear now. With `after`, only rows whose `unlockId` is empty or contains this
   * order.
   */
  private available(kind: 'side' | 'small', after?: Order): MainRow[] {
    const follows = ({ unlockId }: MainRow) => !after || !unlockId || list(unlockId).includes(after.id);
    return ROWS[kind].filter((row) => this.isAvailable(kind, row) && follows(row));
  }

  private isAvailable(kind: Kind, row: MainRow): boolean {
    const { level, seen } = this.owner;
    const hasSeen = (id: string) =>
      seen.has(id) || [...seen].some((each) => lineOf(each) === lineOf(id) && levelOf(each) >= levelOf(id));
    return (
      !this.doing.has(kind + row.id) &&
      !this.done.has(row.id) &&
      level >= number(row.Levelunlockid) &&
      list(row.unlockItems).every((id) => id === '0' || hasSeen(id)) &&
      list(row.unlockId).every((id) => id === '0' || this.done.has(id))
    );
  }

  /** Assigns the player's items to the orders, cheapest order first. `spare` counts the items that no order needs. */
  plan(): { readonly ready?: Order; readonly spare: Map<string, number>; readonly lacks: readonly UnfilledOrder[] } {
    const spare = new Map(this.owner.stock);
    const lacks: UnfilledOrder[] = [];
    let ready: Order | undefined;
    for (const order of [...this.doing.values()].sort((a, b) => a.size - b.size)) {
      const missing = order.wanted.filter((id) => {
        const left = spare.get(id) ?? 0;
        if (left > 0) spare.set(id, left - 1);
        return left <= 0;
      });
      if (!missing.length) {
        ready ??= order;
        continue;
      }
      if (order.kind === 'smart') order.since ??= this.owner.now;
      lacks.push({ order, missing, size: sum(missing) });
    }
    return { ready, spare, lacks };
  }

  finish({ kind, id, group }: Order): void {
    this.doing.delete(kind + id);
    if (kind === 'main' || kind === 'side') this.done.add(id);
    if (kind === 'main') this.restartGroup(group);
  }

  /**
   * If all orders of a group are done, makes its repeated orders available again. Does nothing for groups without
   * repeated orders.
   */
  private restartGroup(group: number): void {
    const lastUnrepeatedPack = LAST_UNREPEATED_ORDERS[group - 1];
    const from = lastUnrepeatedPack ? pack(lastUnrepeatedPack) : 0;
    const rows = ROWS.main.filter(({ taskgroup }) => number(taskgroup) === group);
    if (!from || !rows.every(({ id }) => this.done.has(id))) return;
    for (const { id } of rows) if (Number(id) > from) this.done.delete(id);
    this.rounds++;
  }
}
