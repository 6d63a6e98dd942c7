import { ItemState } from '#board/items/ItemDefine';
import { PropType } from '#framework/constants/GameEnum';
import {
  MAX_POWER,
  RE_ONE_POWER_MINUTE,
  ResourceType,
  WEEKLYPASS_MAX_POWER,
  WEEKLYPASS_RE_ONE_POWER_MINUTE,
} from '#framework/constants/ResourceDefine';
import { is, list, number, type Row } from '../loadTables';
import { goodsOf } from '../rules/bundles';
import { Board, type FullCell } from './Board';
import { House } from './House';
import { nextStep } from './habits/nextStep';
import type { LevelStats } from './LevelStats';
import { type Order, Orders } from './Orders';
import { itemOf, pack, tables, texts } from './world';

/** Hours of the day at which the five daily sessions start. */
export const START_OF_SESSIONS = [8, 12.5, 16, 19.5, 22.5];
const HOUR = 3600;
const DAY = 24 * HOUR;
/** Seconds for each action. `slownessAfter` makes them longer. */
const ACTION_SECONDS = { tap: 0.8, merge: 1.8, order: 4.5, build: 11, take: 1.5, use: 1.2, sell: 2.5 };
/** Returns the factor by which actions take longer. It is higher for new players, because they read and look around. */
const slownessAfter = (played: number): number => 1.2 + 0.9 * Math.exp(-played / 600);
/** Seconds after which the order bar is checked for new quick and smart orders. */
const ORDER_CHECK_SECONDS = 120;
/** Seconds that a player looks at a finished room. */
const ROOM_FINISHED_SECONDS = 15;

/** The next purchase of furniture. `price` is in stars. */
export interface Plan {
  readonly price: number;
  readonly row?: Row<'scenes'>;
}

/** Simulates a player of the main game: board, orders and rooms. */
export class Player {
  now = 8 * HOUR;
  /** Seconds spent playing, without the time between sessions. */
  played = 0;
  level = 1;
  experience = 0;
  stars = 0;
  diamonds = pack('startingDiamonds');
  energy = MAX_POWER;
  hasWeeklyPass = false;
  hasFreeEnergy = true;
  /** How often the board was full and the player could do nothing although there was energy. */
  stuck = 0;
  readonly received: { readonly id: string; count: number }[] = [];
  readonly seen = new Set<string>();
  /** The open warehouse slots, each with the id of the stored item. Slots for VIPs are left out. */
  readonly slots: (string | undefined)[] = tables.warehouses
    .filter(({ beginLock, unlockType }) => beginLock === '1' && !is(unlockType, ResourceType.Coin))
    .map(() => undefined);
  readonly house = new House();
  readonly orders = new Orders(this);
  readonly board = new Board(this);
  readonly levelStats: LevelStats[] = [];
  readonly rooms: { readonly name: string; readonly played: number; readonly now: number }[] = [];
  readonly handedIn: Record<string, number> = {};
  private energySince = this.now;
  private day = -1;

  constructor(
    private seed: number,
    private readonly log = false,
    readonly isCareless = false,
  ) {
    this.startLevelStats();
  }

  random(): number {
    this.seed = (1103515245 * this.seed + 12345) % 2147483648;
    return this.seed / 2147483648;
  }

  say(...words: readonly unknown[]): void {
    if (this.log) console.log(`${(this.played / 60).toFixed(1).padStart(6)} min`, ...words);
  }

  private startLevelStats(): void {
    const open = this.board.cells.filter(({ item }) => !item || item.state === ItemState.Normal).length;
    const none = { energy: 0, orders: 0, stars: 0, free: [], waitedSeconds: 0, full: 0, sold: 0 };
    this.levelStats.push({ level: this.level, open, from: this.now, played: this.played, ...none });
  }

  get fullEnergy(): number {
    return this.hasWeeklyPass ? WEEKLYPASS_MAX_POWER : MAX_POWER;
  }

  /** Seconds until one energy is refilled. */
  get secondsPerEnergy(): number {
    return 60 * (this.hasWeeklyPass ? WEEKLYPASS_RE_ONE_POWER_MINUTE : RE_ONE_POWER_MINUTE);
  }

  get stats(): LevelStats {
    return this.levelStats.at(-1) as LevelStats;
  }

  see(id: string): void {
    this.seen.add(id);
  }

  /** Adds an item to the received items. The latest one is first. */
  receive(id: string): void {
    const at = this.received.findIndex((each) => each.id === id);
    const [gift = { id, count: 0 }] = at < 0 ? [] : this.received.splice(at, 1);
    gift.count++;
    this.received.unshift(gift);
    this.see(id);
  }

  gainStars(count: number): void {
    this.stars += count;
    this.stats.stars += count;
  }

  get asked(): readonly string[] {
    return this.orders.asked;
  }

  get stock(): ReadonlyMap<string, number> {
    const stock = new Map<string, number>();
    const add = (id: string) => stock.set(id, (stock.get(id) ?? 0) + 1);
    for (const { item } of this.board.cells) if (item?.isOpen) add(item.id);
    for (const id of this.slots) if (id) add(id);
    return stock;
  }

  spendTime(seconds: number, isPlaying = true): void {
    this.now += seconds;
    if (isPlaying) this.played += seconds;
    if (this.energy < this.fullEnergy) {
      const ready = Math.floor((this.now - this.energySince) / this.secondsPerEnergy);
      if (ready > 0) {
        this.energy = Math.min(this.fullEnergy, this.energy + ready);
        this.energySince += ready * this.secondsPerEnergy;
      }
    } else this.energySince = this.now;
    const day = Math.floor(this.now / DAY);
    this.board.update(day !== this.day);
    this.day = day;
    this.orders.removeExpired();
  }

  act(what: keyof typeof ACTION_SECONDS): void {
    this.spendTime(ACTION_SECONDS[what] * slownessAfter(this.played));
  }

  canProduce({ item }: FullCell): boolean {
    return item.produces && item.store > 0 && this.energy >= item.energy;
  }

  produce(cell: FullCell): void {
    const { energy } = cell.item;
    if (!this.board.emptyCells.length) return;
    if (energy && this.energy >= this.fullEnergy) this.energySince = this.now;
    this.energy -= energy;
    this.stats.energy += energy;
    this.board.produce(cell);
    this.act('tap');
  }

  merge(from: FullCell, to: FullCell): void {
    const frees = to.item.state === ItemState.Sealed;
    const { id } = this.board.merge(from, to);
    this.act('merge');
    if (frees) this.say('opens a cell:', nameOf(id));
  }

  handIn(order: Order): void {
    for (const id of order.wanted) {
      const cell = this.board.movableCells.find(({ item }) => item.id === id);
      if (cell) {
        this.board.clear(cell);
        this.board.dropFruit(cell);
      } else this.slots[this.slots.indexOf(id)] = undefined;
    }
    this.gainStars(order.stars);
    this.stats.orders++;
    this.handedIn[order.kind] = (this.handedIn[order.kind] ?? 0) + 1;
    for (const id of order.gifts) this.receive(id);
    this.orders.finish(order);
    this.act('order');
    this.say('order', order.id, order.wanted.map(nameOf).join('+'), `+${order.stars}★`);
    this.orders.fill(order);
  }

  get plan(): Plan | undefined {
    const row = this.house.next;
    return row && { row, price: number(row.unlockMagicnum) };
  }

  build({ row, price }: Plan): void {
    if (!row) return;
    const reward = this.house.build(row.id);
    this.stars -= price;
    this.experience += number(row.xpreward);
    this.act('build');
    if (reward) this.reward(reward);
    this.say('builds', texts[row.buildName], `-${price}★`);
    this.levelUp();
    if (this.house.isFull) this.leaveRoom();
    this.orders.fill();
  }

  private leaveRoom(): void {
    const name = texts[this.house.room?.areaName ?? ''] ?? '';
    this.rooms.push({ name, played: this.played, now: this.now });
    this.say('ROOM DONE', name);
    this.house.enterNextRoom();
    this.spendTime(ROOM_FINISHED_SECONDS);
  }

  private reward(id: string): void {
    const bundle = tables.propss.find((row) => row.id === id);
    if (!bundle) this.receive(id);
    for (const { type, id: what, count } of goodsOf(bundle)) {
      if (is(type, PropType.ITEM)) for (let i = 0; i < number(count); i++) this.receive(what);
      if (!is(type, PropType.RESOURCE)) continue;
      if (is(what, ResourceType.Power)) this.energy += number(count);
      if (is(what, ResourceType.Diamond)) this.diamonds += number(count);
      if (is(what, ResourceType.Star)) this.stars += number(count);
    }
  }

  levelUp(): void {
    const rowNow = () => tables.levels[Math.min(this.level, tables.levels.length) - 1];
    for (let row = rowNow(); row && this.experience >= number(row.needxp); row = rowNow()) {
      this.experience -= number(row.needxp);
      this.level++;
      for (const id of list(row.reward)) this.receive(id);
      this.stats.to = this.now;
      this.stats.playedTo = this.played;
      this.startLevelStats();
      this.act('take');
      this.say('LEVEL', this.level, 'free cells', this.board.emptyCells.length);
    }
  }

  /** Does the next action. Returns false if there is nothing left to do. */
  step(): boolean {
    return nextStep(this);
  }

  /** Plays until the time is over or nothing is left to do. Returns true if the time was over first. */
  session(minutes: number): boolean {
    const end = this.now + minutes * 60;
    this.spendTime(0);
    this.orders.fill();
    while (this.now < end) {
      if (this.now - this.orders.askedAt >= ORDER_CHECK_SECONDS) this.orders.addTimedOrders();
      if (this.step()) continue;
      this.orders.fill();
      if (!this.step()) break;
    }
    return this.now >= end;
  }

  /** Plays several days, with five sessions of `minutes` a day. */
  live(days: number, minutes: number): this {
    for (let day = 0; day < days; day++)
      for (const hour of START_OF_SESSIONS) {
        const start = day * DAY + hour * HOUR;
        if (start > this.now) this.spendTime(start - this.now, false);
        this.session(minutes);
      }
    return this;
  }
}

function nameOf(id: string): string {
  const { name, isCreator, lv } = itemOf(id);
  return (texts[name] ?? id) + (isCreator === '0' ? '' : lv);
}
