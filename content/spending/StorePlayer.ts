import { ItemType, PropItemType } from '#board/items/ItemDefine';
import { energyPrices } from '#config/packNumber';
import { PropType } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { savingsFor } from '#store/bank/savings';
import { is, number, type Row, type TableName } from '../loadTables';
import { goodsOf } from '../rules/bundles';
import type { Order } from '../simulation/Orders';
import { type Plan, Player } from '../simulation/Player';
import { itemOf, pack, tables } from '../simulation/world';
import type { Habits } from './people';

/** Ids in the table `shops`: 100 energy for diamonds, and energy for a video. */
const [FULL_ENERGY, VIDEO_ENERGY] = ['1090113', '1090114'];
/** Id of the special card with which the player gets the rewards of videos without watching them. */
const VIDEO_SKIP_CARD = '170005';
const VIDEO_SECONDS = 30;
/** Price in stars of a piece of furniture in rooms that have no table rows yet. */
const FUTURE_PIECE_PRICE = 120;

const NAMES = {
  [ResourceType.Power]: 'energy',
  [ResourceType.Diamond]: 'diamonds',
  [ResourceType.Coin]: 'coins',
} as const;
export const PURSE = Object.values(NAMES);
type Purse = Record<(typeof PURSE)[number], number>;

export function rowOf<Table extends TableName>(table: Table, id: string | number): Row<Table> {
  const rows: readonly Row<Table>[] = tables[table];
  const found = rows.find((row) => row.id === String(id));
  if (!found) throw new Error(`"${table}" has no row ${id}.`);
  return found;
}

/** A simulated player who can also use the store, watch videos and buy energy. */
export class StorePlayer extends Player {
  coins = 0;
  /** Yuan spent so far. */
  paid = 0;
  /** Energy, diamonds and coins that the player has received through `gain`, by their source. */
  readonly income: Record<string, Purse> = {};
  /** Energy refills bought today. */
  refillsToday = 0;
  videosToday = 0;
  /** Items that the store sells for diamonds today. */
  goodsOfDay: readonly Row<'shops'>[] = [];
  /** Energy refills bought on all days. */
  refills = 0;
  private readonly claimed = new Set<string>();
  private bank = { level: 1, diamonds: 0 };

  constructor(
    seed: number,
    readonly habits: Habits,
  ) {
    super(seed);
  }

  total(what: 'energy' | 'stars'): number {
    return this.levelStats.reduce((sum, stats) => sum + stats[what], 0);
  }

  gain(source: string, type: ResourceType | string, amount: number): void {
    const name = NAMES[Number(type) as keyof typeof NAMES];
    if (!name) return;
    this[name] += amount;
    const purse = this.income[source] ?? { energy: 0, diamonds: 0, coins: 0 };
    purse[name] += amount;
    this.income[source] = purse;
  }

  take(source: string, id: string): void {
    for (const { type, id: what, count } of goodsOf(rowOf('propss', id))) {
      if (is(type, PropType.RESOURCE)) this.gain(source, what, number(count));
      if (is(type, PropType.ITEM)) for (let i = 0; i < number(count); i++) this.receive(what);
    }
  }

  buy(source: string, price: number, bundle: string): void {
    this.paid += price;
    this.take(source, bundle);
  }

  /** Returns true at the first call with this key, and false afterwards. */
  once(key: string): boolean {
    const isFirst = !this.claimed.has(key);
    this.claimed.add(key);
    return isFirst;
  }

  /** Ignores items that simulated players do not use, such as boosters and card boxes. */
  override receive(id: string): void {
    const { isCreator, useRestype } = itemOf(id);
    const isUseless = is(isCreator, ItemType.MainCardBox, ItemType.MatchCardBox, ItemType.Consume);
    if (!isUseless && !is(useRestype, PropItemType.Booster)) super.receive(id);
  }

  override step(): boolean {
    return super.step() || this.refill();
  }

  private refill(): boolean {
    if (this.energy >= 1 || !this.board.emptyCells.length) return false;
    const video = rowOf('shops', VIDEO_ENERGY);
    if (this.videosToday < Math.min(this.habits.videos, number(video.limitNum))) {
      this.videosToday++;
      this.gain('videos', ResourceType.Power, number(video.itemsnum));
      if (!this.habits.cards?.includes(VIDEO_SKIP_CARD)) this.spendTime(VIDEO_SECONDS);
      return true;
    }
    const dearest = energyPrices.board.length - 1;
    const price = number(rowOf('packs', energyPrices.board[Math.min(dearest, this.refillsToday)] ?? '').unlockprice);
    if (price > this.habits.refill || this.diamonds < price) return false;
    this.diamonds -= price;
    this.energy += number(rowOf('shops', FULL_ENERGY).itemsnum);
    this.refillsToday++;
    this.refills++;
    return true;
  }

  private get bankRow(): Row<'banks'> {
    return rowOf('banks', tables.banks[this.bank.level - 1]?.id ?? '');
  }

  override handIn(order: Order): void {
    super.handIn(order);
    if (this.level < pack('bankLevel')) return;
    const gain = savingsFor(order.stars, { rate: number(this.bankRow.rate) });
    this.bank.diamonds = Math.min(number(this.bankRow.limitScore), this.bank.diamonds + gain);
  }

  smashBank(): void {
    const { level, diamonds } = this.bank;
    if (diamonds < number(this.bankRow.buyScore)) return;
    this.paid += number(this.bankRow.price);
    this.gain('piggy bank', ResourceType.Diamond, diamonds);
    this.bank = { level: Math.min(tables.banks.length, level + 1), diamonds: 0 };
  }

  override get plan(): Plan | undefined {
    return super.plan ?? (this.house.room ? undefined : { price: FUTURE_PIECE_PRICE });
  }

  override build(plan: Plan): void {
    if (plan.row) {
      super.build(plan);
      return;
    }
    this.stars -= plan.price;
    this.experience += plan.price;
    this.act('build');
    this.levelUp();
    this.orders.fill();
  }
}
