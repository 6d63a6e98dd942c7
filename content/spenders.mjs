#!/usr/bin/env node
// People play the same 30 days: one pays nothing, one buys a month card, one buys whatever is offered.
// Besides the store they have what passes, rankings and cards give to everybody.
// The bot of simulate.mjs plays for them; here they collect, watch, buy and fill up their energy.
//   npx tsx content/spenders.mjs     --days 30 --players 4 --seed 1; a minute of work. Ends with 1 when somebody is too fast
import { readFileSync } from 'node:fs';
import { list, readTables } from './loadTables.ts';
import { Player, START_OF_SESSIONS } from './simulate.mjs';

const arg = (name, other) => {
  const i = process.argv.indexOf(`--${name}`);
  return i < 0 ? other : Number(process.argv[i + 1]) || other;
};
const DAYS = arg('days', 30);
const PLAYERS = arg('players', 4);
const SEED = arg('seed', 1);
/** How much faster than without anything of it: about a quarter, when one plays until the energy is gone. */
const FREE_AT_MOST = 1.3;
const STORE_AT_MOST = 1.1;
/** How much faster than who pays nothing. */
const PAYING_AT_MOST = 1.8;

const t = readTables();
const number = (row, column) => Number(row?.[column]) || 0;
const row = (name, id) => t[name].find((each) => each.id === String(id));
const pack = (id) => number(row('packs', id), 'unlockprice');
const slots = t.warehouses.filter((each) => each.beginLock === '0' && each.unlockType === '2');
const chain = list(t.unlimitedGiftPayLayers[0].giftIds).map((id) => row('unlimitedGifts', id));

const rowsOfPasses = JSON.parse(readFileSync(new URL('passes.json', import.meta.url), 'utf8'));
/**
 * Passes, as far as simulatePasses.mjs and simulateCards.mjs say that one comes: points for the energy that is played,
 * the level from which they are open, the days until the next one begins; what opens the paid tracks, if one buys it.
 */
const passes = [
  { name: 'MainPassCard', points: 0.153, level: 10, days: 14 },
  { name: 'MainLineBpPassCard', points: 0.33, level: 10, days: 28 },
  { name: 'CardBattlepass', points: 0.052, level: 18, days: 28 },
].map(({ name, ...season }) => {
  const { levels, sells } = rowsOfPasses[name];
  return { ...season, table: levels, card: sells.both ?? sells.high ?? sells.middle };
});
/** Full groups of cards: four in a season, all towards its end, and one of the house's album every five days. */
const seasonGroups = t.seasonCardGroups.filter((each) => each.matchId === t.seasonCardGroups[0].matchId).slice(0, 4);
const PLACE = 3;

const all = {
  store: true,
  events: true,
  videos: 5,
  boxes: 6,
  refill: 40,
  cards: ['170003', '170005', '170020'],
  packs: true,
  bag: '1090066',
};
const free = { store: true, events: true, videos: 2, boxes: 3, refill: 15 };
/**
 * What each of them does: minutes of each of the five sessions, videos and boxes a day, refills while one costs no more
 * diamonds than `refill`. `beside`: whom they are compared with.
 */
const people = {
  'board alone': { minutes: 8, videos: 0, boxes: 0, refill: 0 },
  'free store': { minutes: 8, ...free, events: false, beside: 'board alone', most: STORE_AT_MOST },
  free: { minutes: 8, ...free, beside: 'board alone', most: FREE_AT_MOST },
  'board alone, no energy left': { minutes: 12, videos: 0, boxes: 0, refill: 15 },
  'free, no energy left': { minutes: 12, ...free, beside: 'board alone, no energy left', most: FREE_AT_MOST },
  'month card': { minutes: 10, ...free, refill: 25, cards: ['170003'], beside: 'free' },
  everything: { minutes: 13, ...all, beside: 'free' },
  'free, long evenings': { minutes: 20, ...free, videos: 5, boxes: 6, refill: 40 },
  'everything, long evenings': { minutes: 20, ...all, beside: 'free, long evenings' },
};

class Guest extends Player {
  constructor(seed, habits) {
    super(seed, false);
    this.habits = habits;
    this.coins = 0;
    this.paid = 0;
    this.income = {};
    this.claimed = new Set();
    this.bank = { level: 1, value: 0 };
    this.bought = 0;
    this.watched = 0;
    this.further = 0;
  }

  // ---- what comes in, written down by its source
  gain(source, type, amount) {
    const name = { 1: 'energy', 2: 'diamonds', 3: 'coins' }[type];
    if (!name) return;
    this[name] += amount;
    this.income[source] ??= { energy: 0, diamonds: 0, coins: 0 };
    this.income[source][name] += amount;
  }
  take(source, id) {
    const bundle = row('propss', id);
    for (let k = 1; k <= 5 && bundle[`itemtype${k}`]; k++) {
      const [what, amount] = [bundle[`item${k}`], number(bundle, `itemnum${k}`)];
      if (bundle[`itemtype${k}`] === '1') this.gain(source, what, amount);
      if (bundle[`itemtype${k}`] === '2') for (let i = 0; i < amount; i++) this.receive(what);
    }
  }
  buy(source, price, bundle) {
    this.paid += price;
    this.take(source, bundle);
  }
  /** Clocks hurry baskets along; the bot waits for none, and has no use for them. It opens cards at once. */
  receive(id) {
    const item = row('mergeItems', id);
    if (!['10', '11', '16'].includes(item.isCreator) && item.useRestype !== '103') super.receive(id);
  }
  once(key) {
    if (this.claimed.has(key)) return false;
    return Boolean(this.claimed.add(key));
  }

  // ---- what everybody gets beside the store
  prizes(day) {
    const played = total(this, 'energy');
    for (const { table, points, level, days, card } of passes) {
      if (day % days === 0) this.begun = { ...this.begun, [table]: played };
      if (this.level < level) continue;
      const season = Math.floor(day / days);
      const reached = (played - (this.begun[table] ?? 0)) * points;
      const steps = t[table].filter((each) => each.pointLoop !== '1' && number(each, 'bpPoint') <= reached);
      for (const each of steps.filter(({ id }) => this.once(`${id} ${season}`))) {
        this.take('passes', each.normalGift);
        if (!this.habits.packs) continue;
        if (this.once(`${card} ${season}`)) this.paid += number(row('hotsells', card), 'price');
        for (const id of [each.xiaokelaoGift, each.kelaoGift]) if (id !== '0') this.take('paid passes', id);
      }
    }
    if (this.level >= 10 && day % 7 === 0 && day) {
      const grade = Math.min(10, day / 7);
      const prize = t.rankRewards.find((each) => number(each, 'grade') === grade && number(each, 'numberMax') >= PLACE);
      this.take('rankings', prize.reward);
    }
    if (this.level >= 10 && day % 14 === 13)
      this.take('rankings', t.activityRankRewards.filter((each) => each.rankType === '6')[PLACE - 1].propsId);
    if (this.level < 18) return;
    const season = seasonGroups[(day % 28) - 24];
    if (season) this.take('cards', season.rewardProp);
    const house = day % 5 === 0 && t.mainCardGroups.find((each) => this.once(each.id));
    if (house) this.take('cards', house.rewardProp);
  }

  // ---- the day
  morning(day) {
    const { store, events, cards = [], packs, boxes, bag } = this.habits;
    this.bought = 0;
    this.watched = 0;
    if (events) this.prizes(day);
    if (!store) return;
    if (day % 14 < 7) this.take('sign-in', 231037 + (day % 7));
    for (let i = 0; i < boxes; i++) {
      const pool = t.giftBoxss.filter(
        (each) => number(each, 'type') === [1, 2, 1, 3, 1, 2][i % 6] && number(each, 'unlockValue') <= this.level,
      );
      this.take('videos', pool[Math.floor(this.random() * pool.length)].chestItem);
    }
    if (day === 0 || day % 30 === 0)
      for (const id of cards) if (id !== '170020') this.paid += number(row('hotsells', id), 'price');
    if (cards.includes('170003')) this.take('month card', row('hotsells', '170003').dailyprops);
    if (cards.includes('170020') && day % 7 === 0) {
      this.paid += number(row('hotsells', '170020'), 'price');
      this.fullEnergy = 120;
      this.energyEvery = 60;
    }
    if (bag && day % 30 === 3) {
      this.paid += number(row('shops', bag), 'price');
      this.gain('diamonds bought', 2, number(row('shops', bag), 'itemsnum'));
    }
    if (day % 14 === 8) this.stall(packs);
    if (packs) this.shopping(day);
    if (day % 7 === 6 && packs) this.smash();
  }
  /** The packs of the day, the week and the month, and those that come with a level. */
  shopping(day) {
    const often = { 2: 1e9, 3: 1, 4: 7, 5: 30 };
    for (const each of t.gifts.filter((gift) => gift.actType === '1' && gift.id !== '180018')) {
      const period = Math.floor(day / often[each.type]);
      if (each.Triggertype === '1' && this.level < number(each, 'TriggeNum')) continue;
      if (this.once(`${each.id} ${period}`)) this.buy('packs', number(each, 'price'), each.props);
    }
    if (day % 7 === 2 && this.level >= 8) {
      const best = t.weekCycleGifts.at(-1);
      this.buy('packs', number(best, 'realAmount'), best.props);
    }
  }
  /** The stall's chain as far as one goes without paying, or once through. */
  stall(pays) {
    if (this.level < pack(30065)) return;
    for (const each of chain) {
      const money = each.moneyType === '5' ? number(each, 'price') : 0;
      if (money && !pays) return;
      this.buy('stall', money, each.orderGift);
    }
  }
  smash() {
    const level = row('banks', t.banks[this.bank.level - 1].id);
    if (this.bank.value < number(level, 'buyScore')) return;
    this.paid += number(level, 'price');
    this.gain('piggy bank', 2, this.bank.value);
    this.bank = { level: Math.min(t.banks.length, this.bank.level + 1), value: 0 };
  }
  funds() {
    if (!this.habits.packs || this.level < pack(30064)) return;
    if (this.once('fund')) this.paid += number(row('hotsells', '170012'), 'price');
    for (const each of t.growFunds.slice(1))
      if (this.level >= number(each, 'growLevel') && this.once(`fund ${each.id}`)) this.take('fund', each.growGift);
  }
  /** Coins buy what the shelf has for energy; diamonds first buy room in the warehouse. */
  spend() {
    const snack = row('shops', '1090003');
    for (let i = 0; i < 2 && this.coins >= number(snack, 'price'); i++) {
      this.coins -= number(snack, 'price');
      this.receive(snack.items);
    }
    const slot = slots[this.slots.length - 4];
    if (slot && this.diamonds >= number(slot, 'unlockprice') && this.level >= 5) {
      this.diamonds -= number(slot, 'unlockprice');
      this.slots.push(null);
    }
    for (const each of this.habits.packs ? t.shops : []) {
      const left = this.diamonds - number(each, 'price');
      if (!['2', '4'].includes(each.type) || left < 0 || !this.once(`${each.id} ${Math.floor(this.now / 86400)}`))
        continue;
      this.diamonds = left;
      this.receive(each.items);
    }
  }

  // ---- energy
  step() {
    return super.step() || this.refill();
  }
  refill() {
    if (this.energy >= 1 || !this.free().length) return false;
    const video = row('shops', '1090114');
    if (this.watched < Math.min(this.habits.videos, number(video, 'limitNum'))) {
      this.watched++;
      this.gain('videos', 1, number(video, 'itemsnum'));
      if (!this.habits.cards?.includes('170005')) this.pass(30);
      return true;
    }
    const price = pack(30005 + Math.min(5, this.bought));
    if (price > this.habits.refill || this.diamonds < price) return false;
    this.diamonds -= price;
    this.energy += number(row('shops', '1090113'), 'itemsnum');
    this.bought++;
    this.refills = (this.refills ?? 0) + 1;
    return true;
  }
  handIn(order) {
    super.handIn(order);
    if (this.level < pack(30084)) return;
    const level = t.banks[this.bank.level - 1];
    const gain = Math.max(1, Math.floor((number(order.row, 'rewardMagicnum') / number(level, 'rate')) * 10));
    this.bank.value = Math.min(number(level, 'limitScore'), this.bank.value + gain);
  }

  // ---- rooms that are still to be written cost what the last one does
  buildable() {
    return super.buildable() ?? (this.room ? undefined : { further: true, unlockMagicnum: 120 });
  }
  build(object) {
    if (!object.further) return super.build(object);
    this.stars -= object.unlockMagicnum;
    this.xp += object.unlockMagicnum;
    this.further++;
    this.act('build');
    this.levelUp();
    this.nextOrders();
  }

  live(days) {
    for (let day = 0; day < days; day++) {
      for (const [i, hour] of START_OF_SESSIONS.entries()) {
        const start = (day * 24 + hour) * 3600;
        if (start > this.now) this.pass(start - this.now, false);
        if (!i) this.morning(day);
        if (this.habits.store && (i === 0 || i === 2))
          this.gain('free goods', 3, number(row('shops', '1090001'), 'itemsnum'));
        this.session(this.habits.minutes);
        this.funds();
        this.spend();
      }
    }
    return this;
  }
}

const mean = (values) => values.reduce((sum, value) => sum + value, 0) / values.length;
const total = (guest, what) => guest.stat.reduce((sum, level) => sum + level[what], 0);
const groups = Object.entries(people).map(([name, habits]) => ({
  name,
  guests: Array.from({ length: PLAYERS }, (_, i) => new Guest((i + SEED) * 104729, habits).live(DAYS)),
}));
const levelOn = (guest, day) => guest.stat.filter((each) => each.from < (day + 0.33) * 86400).at(-1).level;
const pace = (guests) => mean(guests.map((guest) => total(guest, 'stars')));
const pad = (value, width, digits = 0) => (typeof value === 'number' ? value.toFixed(digits) : value).padStart(width);

const WIDTH = 28;
console.log(`${DAYS} days, mean of ${PLAYERS}\n`);
console.log(
  `${''.padEnd(WIDTH)}yuan  level on day 3   10   20   30  energy/day  refills/day  stars  play min/day  as fast as`,
);
const faults = [];
for (const { name, guests } of groups) {
  const { beside, most = PAYING_AT_MOST } = people[name];
  const ratio = beside ? pace(guests) / pace(groups.find((each) => each.name === beside).guests) : 1;
  if (ratio > most) faults.push(`"${name}" runs away from "${beside}"`);
  console.log(
    name.padEnd(WIDTH) +
      pad(mean(guests.map((guest) => guest.paid)), 4) +
      pad(mean(guests.map((guest) => levelOn(guest, 3))), 16) +
      [10, 20, 30].map((day) => pad(mean(guests.map((guest) => levelOn(guest, day))), 5)).join('') +
      pad(mean(guests.map((guest) => total(guest, 'energy'))) / DAYS, 12) +
      pad(mean(guests.map((guest) => guest.refills ?? 0)) / DAYS, 13, 1) +
      pad(pace(guests), 7) +
      pad(mean(guests.map((guest) => guest.played)) / 60 / DAYS, 14) +
      (beside ? `  ${ratio.toFixed(2)} ${beside}` : ''),
  );
}
console.log('\nA day brings (energy / diamonds / coins)');
for (const { name, guests } of groups.slice(1)) {
  const sources = [...new Set(guests.flatMap((guest) => Object.keys(guest.income)))];
  const day = (source, what) => mean(guests.map((guest) => guest.income[source]?.[what] ?? 0)) / DAYS;
  const told = sources.map(
    (source) => `${source} ${['energy', 'diamonds', 'coins'].map((what) => day(source, what).toFixed(0)).join('/')}`,
  );
  console.log(`  ${name}: ${told.join(', ')}`);
}
console.log(`\n${faults.join('\n') || 'Nobody is left behind.'}`);
process.exitCode = faults.length ? 1 : 0;
