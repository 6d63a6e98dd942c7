/*
 * Turns the text options for a player's progress into a save. `createPlayerSave` checks each text,
 * loads the save of somebody who has played up to the wanted level, and lets `prepareSave` apply
 * the other options to it. Wrong input throws an error that names the option, before any save is
 * loaded.
 */
import { ResourceType } from '#framework/constants/ResourceDefine';
import type { SaveParts } from '#server/save/saveParts';
import { readConfig } from '#tools/schema/packConfig';
import { loadPlayedSave, TABLES } from './cachedSave';
import { prepareSave } from './prepareSave';

/**
 * Options for the player's progress, such as `--level 8 --guides done --stars 40 --diamonds 500 --energy 100 --items
 * 10004,10111 --cards 60`.
 */
export const PLAYER_OPTIONS = {
  level: { type: 'string' },
  guides: { type: 'string' },
  stars: { type: 'string' },
  diamonds: { type: 'string' },
  energy: { type: 'string' },
  items: { type: 'string' },
  cards: { type: 'string' },
} as const;

export type PlayerOptions = { readonly [Name in keyof typeof PLAYER_OPTIONS]?: string | undefined };

const RESOURCES = { stars: ResourceType.Star, diamonds: ResourceType.Diamond, energy: ResourceType.Power } as const;

/**
 * Returns the save that the options describe, or undefined if there are no options. `start` is the time in milliseconds
 * at which the player comes back to the game.
 */
export async function createPlayerSave(options: PlayerOptions, start = Date.now()): Promise<SaveParts | undefined> {
  const { level = '1', guides, items = '', cards = '0' } = options;
  // Looks at `options` itself, because `level`, `items` and `cards` already have their defaults
  // here. So `--level 1` alone still gives a save.
  if (Object.keys(PLAYER_OPTIONS).every((name) => options[name as keyof PlayerOptions] === undefined)) return undefined;
  if (guides !== undefined && guides !== 'done') throw new Error(`--guides must be "done", not "${guides}".`);
  const resources = Object.entries(RESOURCES).flatMap(([name, type]): [ResourceType, number][] => {
    const amount = options[name as keyof typeof RESOURCES];
    // An amount that was left out gets no entry, so the save keeps what it has, while "0" is an
    // entry and sets the resource to zero.
    return amount === undefined ? [] : [[type, wholeNumber(name, amount)]];
  });
  const saveOptions = {
    guidesDone: guides === 'done',
    resources: new Map(resources),
    items: knownItems(items),
    cards: wholeNumber('cards', cards),
  };
  return prepareSave(
    await loadPlayedSave(Math.max(1, wholeNumber('level', level))),
    saveOptions,
    Math.floor(start / 1000),
  );
}

function wholeNumber(name: string, text: string): number {
  // `Number` alone would accept an empty text, "-5" or "1.5".
  if (!/^\d+$/.test(text)) throw new Error(`--${name} must be a whole number, not "${text}".`);
  return Number(text);
}

function knownItems(text: string): string[] {
  // Drops empty pieces, so "10004,,10111" gives two ids. Repeated ids stay, and each gives one
  // more item.
  const ids = text.split(',').filter(Boolean);
  if (ids.length === 0) return [];
  const known = new Set(readConfig([TABLES]).mergeItems.map(({ id }) => id));
  const wrong = ids.find((id) => !known.has(id));
  if (wrong) throw new Error(`--items: mergeItems.tsv has no item "${wrong}".`);
  return ids;
}
