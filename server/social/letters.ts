import { isSameRun } from '#content/calendar';
import { type Condition, type Letter, letters } from '#content/mails';
import { dayNumber, GameDate, startOfDay } from '#framework/time/GameDate';
import type { Account } from '../accounts/Account';
import type { GameTables } from '../GameTables';
import { readPart } from '../save/readPart';
import type { World } from '../World';
import { isKeptAt, type Mail, mailOf } from './Mail';

export const findLetter = (id: string): Letter | undefined => letters.find((each) => each.id === id);

export function letterOf(id: string, now: number, tables: GameTables): Mail {
  const letter = findLetter(id);
  if (!letter) throw new Error(`Unknown letter "${id}". Known are ${letters.map((each) => each.id).join(', ')}`);
  return mailOf(letter, now, tables);
}

interface Visit {
  readonly account: Account;
  readonly world: World;
  readonly tables: GameTables;
  readonly now: number;
  /** Number of the current day, as `dayNumber` returns it. */
  readonly today: number;
}

const DAY = 86_400;
const WEEK = 7 * DAY;

/**
 * Checks the conditions of automatic letters. Each function returns undefined if its condition does not hold. A player
 * gets a letter once for each different result.
 */
const conditions: Readonly<Record<Condition, (visit: Visit, value: number) => string | number | undefined>> = {
  level: ({ account }, level) => (levelOf(account) >= level ? '' : undefined),
  day: ({ account, today }, day) => (today - dayNumber(account.created) >= day - 1 ? '' : undefined),
  rooms: (visit, rooms) => (finishedRooms(visit) === rooms ? '' : undefined),
  event: ({ world, now }, event) =>
    world.events.find(({ type, activityId, startTime }) => {
      const isMeant = type === event || isSameRun(activityId, String(event));
      return isMeant && startTime <= now && now < startTime + WEEK;
    })?.activityId,
  daysAway({ account: { social }, today }, days) {
    return social.lastLook > 0 && today - dayNumber(social.lastLook) >= days ? today : undefined;
  },
  daysSincePause({ account, world: { lastPause }, now }, days) {
    return lastPause > account.created && lastPause + days * DAY > now ? lastPause : undefined;
  },
  years: ({ account, now, today }, years) => (yearsAt(account.created, now) >= years ? today : undefined),
};

/** Returns a name for the occasion if the letter is due. A player gets one letter for each name. */
function occasionOf({ id, when }: Letter, visit: Visit): string | undefined {
  const found = Object.entries(when ?? {}).map(([name, value]) => conditions[name as Condition](visit, value));
  if (!found.length || found.includes(undefined)) return undefined;
  return [id, ...found.filter((each) => each !== '')].join(':');
}

/** Called when the game asks for the mails. Adds the letters that are due. */
export function withLetters(account: Account, world: World, tables: GameTables): Account {
  const now = world.clock.now();
  const today = dayNumber(now);
  const { social } = account;
  const due = letters.flatMap((letter) => {
    const name = occasionOf(letter, { account, world, tables, now, today });
    return name && !social.letters.includes(name) ? [{ letter, name }] : [];
  });
  if (due.length === 0 && dayNumber(social.lastLook) === today) return account;
  const written = due.map(({ letter }) => mailOf(letter, now, tables));
  const kept = social.mails.filter((mail) => isKeptAt(now, mail));
  return {
    ...account,
    social: {
      ...social,
      mails: [...kept, ...written],
      letters: [...social.letters, ...due.map(({ name }) => name)],
      lastLook: startOfDay(today),
    },
  };
}

/** Number of years since the player came, if `now` is on the same day of the year. Otherwise 0. */
function yearsAt(created: number, now: number): number {
  const [first, today] = [new GameDate(created), new GameDate(now)];
  // For a player who came on 29 February, `Date.UTC` returns 1 March in years without this day.
  const day = Date.UTC(today.year, first.month, first.day) / 86_400_000;
  return day === dayNumber(now) ? today.year - first.year : 0;
}

/**
 * Number of completed rooms: all rooms before the current one. The last room stays the current room, so it also counts
 * if all its furniture is built.
 */
function finishedRooms({ account, tables }: Visit): number {
  const { id, unlockObjects = [] } = readPart(account.save.parts, 'sceneData');
  const rooms = tables.rows('lockAreas');
  const current = rooms.findIndex((room) => room.id === id);
  const objects = tables.rows('scenes').filter(({ belongArea }) => belongArea === Number(id));
  const isDone = current >= 0 && objects.every((object) => unlockObjects.includes(object.id));
  return Math.max(0, current) + (isDone && current === rooms.length - 1 ? 1 : 0);
}

const levelOf = ({ save }: Account): number => readPart(save.parts, 'playerData').level ?? 1;
