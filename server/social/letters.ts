import { readFileSync } from 'node:fs';
import { dayNumber, GameDate, startOfDay } from '#framework/time/GameDate';
import { EnActivityType } from '#schema/pb';
import type { Account } from '../accounts/Account';
import type { GameTables } from '../GameTables';
import { readPart } from '../save/readPart';
import type { World } from '../World';
import { isKeptAt, type Mail, type MailDraft, mailOf } from './Mail';

/** A letter of content/mails.json. */
interface Letter extends MailDraft {
  readonly id: string;
}

const letters = JSON.parse(readFileSync(new URL('../../content/mails.json', import.meta.url), 'utf8')) as Letter[];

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

const WEEK_DAYS = 7;
const AWAY_DAYS = 14;

/**
 * Conditions of automatic letters. Each function returns a name for the occasion if the letter is due. A player gets
 * one letter for each name.
 */
const occasions: Readonly<Record<string, (visit: Visit) => string | false>> = {
  ...Object.fromEntries(
    letters.flatMap(({ id }) => {
      const rooms = /^lamp(\d+)$/.exec(id)?.[1];
      return rooms ? [[id, (visit: Visit) => finishedRooms(visit) === Number(rooms) && id]] : [];
    }),
  ),
  // Not at level 1, because the red dot of the mail would distract from the tutorial.
  welcome: ({ account }) => levelOf(account) > 1 && 'welcome',
  thanks: ({ account, today }) => today - dayNumber(account.created) >= WEEK_DAYS - 1 && 'thanks',
  back({ account: { social }, today }) {
    return social.lastLook > 0 && today - dayNumber(social.lastLook) >= AWAY_DAYS && `back:${today}`;
  },
  birthday: ({ account, now, today }) => isBirthday(account.created, now) && `birthday:${today}`,
  maintenance({ account, world, now }) {
    const { lastPause } = world;
    return lastPause > account.created && lastPause + WEEK_DAYS * 86_400 > now && `maintenance:${lastPause}`;
  },
  season({ account, world, now }) {
    const season = world.events.find(({ type }) => type === EnActivityType.ACTIVITY_TYPE_MAIN_PASS_CARD);
    const isNew = season && season.startTime <= now && now < season.startTime + WEEK_DAYS * 86_400;
    return isNew === true && levelOf(account) >= SEASON_LEVEL && `season:${season?.activityId}`;
  },
};

/** Lowest level for the letter about a new season. */
const SEASON_LEVEL = 10;

/** Called when the game asks for the mails. Adds the letters that are due. */
export function withLetters(account: Account, world: World, tables: GameTables): Account {
  const now = world.clock.now();
  const today = dayNumber(now);
  const { social } = account;
  const due = letters.flatMap(({ id }) => {
    const name = occasions[id]?.({ account, world, tables, now, today });
    return name && !social.letters.includes(name) ? [{ id, name }] : [];
  });
  if (due.length === 0 && dayNumber(social.lastLook) === today) return account;
  const written = due.map(({ id }) => letterOf(id, now, tables));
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

function isBirthday(created: number, now: number): boolean {
  const [first, today] = [new GameDate(created), new GameDate(now)];
  // For a player who came on 29 February, `Date.UTC` returns 1 March in years without this day.
  const day = Date.UTC(today.year, first.month, first.day) / 86_400_000;
  return today.year > first.year && day === dayNumber(now);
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
