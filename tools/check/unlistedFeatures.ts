import { readFileSync } from 'node:fs';
import { basename, dirname, join } from 'node:path';
import * as columns from '#activity/entrances/columns';
import { entranceOf, entranceTypes } from '#activity/entrances/Entrance';
import { EntranceButtonFactory } from '#activity/entrances/EntranceButtonFactory';
import * as flows from '#activity/popups/flows';
import { popupNames } from '#activity/popups/Popup';
import { atlases } from '#content/art/atlases';
import { ClientActivityType, ClientButtonType } from '#framework/constants/GameEnum';
import { GameUtils } from '#framework/utils/GameUtils';
import { entranceRows, trailingRows } from '#tasks/bar/sideCellRows';
import { filesIn, root, type SourceFile } from './imports';

/**
 * Returns an error for each automatic window, entrance and order bar cell that is not in the list that decides its
 * position. Also checks that entrances have their pictures, that event windows have their prefabs, that each feature.ts
 * names the record of its event, and that src/events/README.md names each event.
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
    ...findMissingPictures(),
    ...findUndocumentedEvents(files),
    ...findUnnamedRecords(files),
    ...findIncompleteWindows(files),
  ];
}

const ENTRANCE_PICTURES = 'remote/-activity/entrybuttons-j/icon/button_icon';
const FLAT_PICTURES = 'remote/-activity/entrybuttons-j/icon/flat_icon';

/**
 * Returns an error for each missing picture of an entrance. Animated entrances need one, too, because apps show no
 * skeletons there. Leaves out pictures whose names depend on the state of the game.
 */
function findMissingPictures(): string[] {
  const known = new Set([ENTRANCE_PICTURES, FLAT_PICTURES].flatMap((path) => Object.keys(atlases[path]?.frames ?? {})));
  const neededPictures = Object.values(columns)
    .flat()
    .flatMap((row) => {
      const entrance = entranceOf(row.clientActivityType ?? row.clientButtonType ?? 0);
      const data = EntranceButtonFactory.getEntranceBtnData(row);
      if (!entrance || !data) return [];
      const changes = entrance.icon && entrance.figure;
      return [changes ? '' : data.getIconName(), entrance.title ? '' : data.getTitleName(), data.getBtnBgName()];
    });
  return [...new Set(neededPictures)]
    .filter((name) => name && !known.has(name))
    .map(
      (name) =>
        `An entrance needs the picture ${name}. Add it to content/art/storeAtlases.ts, or a figure to looks.ts and content/anim.`,
    );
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

/** Returns an error for each `notedRecord` that the feature.ts of its event does not name. */
const findUnnamedRecords = (files: ReadonlyMap<string, SourceFile>): string[] =>
  [...files].flatMap(([file, { text }]) => {
    const feature = `${dirname(file)}/feature.ts`;
    return [...text.matchAll(/^(?:export )?const .*\bnotedRecord\('(\w+)'/gm)]
      .map(([, name]) => `eventRecords.${name}`)
      .filter((record) => !new RegExp(`\\b${record}\\b`).test(files.get(feature)?.text ?? ''))
      .map((record) => `${feature}: "record" must return ${record}, or players who are away lose their last rewards.`);
  });

/** Returns an error for each event window without a prefab, and for each one that is declared but not registered. */
function findIncompleteWindows(files: ReadonlyMap<string, SourceFile>): string[] {
  const prefabs = new Set(filesIn('content/prefabs').map((file) => basename(file, '.ts')));
  return [...files].flatMap(([file, { text }]) => {
    const namesIn = (pattern: RegExp) => [...text.matchAll(pattern)].map(([, name = '']) => name);
    const registered = namesIn(/^register(?:OpeningPage|HelpWindow)\('(\w+)'/gm);
    const declared = namesIn(/^ +(\w+)Controller: (?:OpeningPage|HelpWindow)Controller;/gm);
    return [
      ...registered
        .map((name) => ({ name, prefab: GameUtils.camelCaseToUnderScore(name) }))
        .filter(({ prefab }) => !prefabs.has(prefab))
        .map(({ name, prefab }) => `${file}: ${name} needs a prefab ${prefab}.ts in content/prefabs.`),
      ...declared
        .filter((name) => !registered.includes(name))
        .map((name) => `${file}: ${name} never opens, because it is declared but not registered.`),
    ];
  });
}
