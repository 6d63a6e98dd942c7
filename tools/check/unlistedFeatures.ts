import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import * as columns from '#activity/entrances/columns';
import { entranceTypes } from '#activity/entrances/Entrance';
import * as flows from '#activity/popups/flows';
import { popupNames } from '#activity/popups/Popup';
import { ClientActivityType, ClientButtonType } from '#framework/constants/GameEnum';
import { entranceRows, trailingRows } from '#tasks/bar/sideCellRows';
import { root, type SourceFile } from './imports';

/**
 * Returns an error for each automatic window, entrance and order bar cell that is not in the list that decides its
 * position. Also checks that src/events/README.md names each event.
 */
export async function findUnlistedFeatures(files: ReadonlyMap<string, SourceFile>): Promise<string[]> {
  for (const [file, { text }] of files) {
    const registers = /^\s*register[A-Z]\w*\(/m.test(text);
    if (registers && file.startsWith('src/') && !file.startsWith('src/hosts/')) await import(`../../${file}`);
  }
  const { levelOffers, levelUp, gameStart, ...lists } = flows;
  const listedWindows = [
    ...Object.values(lists).flat(),
    ...levelOffers,
    ...levelUp(),
    ...[true, false].flatMap((isDue) => gameStart(() => isDue)),
  ].map((name) => name.split(':')[0]);
  const listedEntrances = Object.values(columns)
    .flat()
    .map(({ clientActivityType, clientButtonType }) => clientActivityType ?? clientButtonType);
  return [
    ...popupNames()
      .filter((name) => !listedWindows.includes(name))
      .map((name) => `${name} never opens, because it is missing in src/activity/popups/flows.ts.`),
    ...entranceTypes()
      .filter((type) => !listedEntrances.includes(type))
      .map((type) => ClientActivityType[type] ?? ClientButtonType[type] ?? type)
      .map(
        (name) => `The entrance ${name} is never visible, because it is missing in src/activity/entrances/columns.ts.`,
      ),
    ...[...entranceRows.namesWithoutPosition, ...trailingRows.namesWithoutPosition].map(
      (name) => `${name} is never visible in the order bar, because it is missing in src/tasks/bar/sideCellRows.ts.`,
    ),
    ...findUndocumentedEvents(files),
  ];
}

const EVENTS_README = 'src/events/README.md';

/** Returns an error for each event whose folder is not named in src/events/README.md. */
function findUndocumentedEvents(files: ReadonlyMap<string, SourceFile>): string[] {
  const text = readFileSync(join(root, EVENTS_README), 'utf8');
  const folders = [...files.keys()].flatMap((file) => /^src\/events\/(\w+)\/feature\.ts$/.exec(file)?.[1] ?? []);
  return folders
    .filter((name) => !new RegExp(`\\b${name}\\b`).test(text))
    .map((name) => `${EVENTS_README} does not name the folder ${name}.`);
}
