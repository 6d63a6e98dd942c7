import { OPERATION_LOG_PART } from '#data/models/saveParts';
import type { ResourceType } from '#framework/constants/ResourceDefine';
import { make } from '#schema/codec';
import { BoardItemSchema } from '#schema/pb';
import { SaveChange } from '#server/save/SaveChange';
import type { SaveParts } from '#server/save/saveParts';
import { sourceFiles } from '#tools/check/imports';
import { fillAlbums } from './fillAlbums';

/** Options for the save with which a player starts. */
export interface SaveOptions {
  readonly level: number;
  /** True if tutorials of later features are marked as completed, too. */
  readonly guidesDone: boolean;
  readonly resources: ReadonlyMap<ResourceType, number>;
  readonly items: readonly string[];
  /** Number of opened card boxes. */
  readonly cards: number;
}

/** The first tutorials. They are always marked as completed. */
const FIRST_TUTORIALS = ['RookieChecker', 'RookieGuideChecker', 'FirstCompleteTaskChecker', 'FirstBuildRoomChecker'];
const DAY = 86_400;
/** More than any producer can hold, so the producer becomes full. */
const MANY_PRODUCTS = 1_000_000;

/** Returns the save with the changes that the options describe. `now` is a Unix time in seconds. */
export function prepareSave(
  save: SaveParts,
  { guidesDone, resources, items, cards }: Omit<SaveOptions, 'level'>,
  now: number,
): SaveParts {
  // Removes the log of gains, because the server refuses uploads with too many gains.
  const parts = new Map([...save].filter(([part]) => part !== OPERATION_LOG_PART));
  const change = new SaveChange(parts);
  const player = change.open('playerData');
  const guides = guidesDone ? tutorialNames() : [];
  player.finishGuide = [...new Set([...player.finishGuide, ...FIRST_TUTORIALS, ...guides])];
  Object.assign(player, {
    isNew: false,
    noviceCheck: true,
    noviceGuideOver: true,
    watchedStory: true,
    lastLoginTs: now,
  });

  const { resources: ownResources } = change;
  // A player who was away for a longer time would see a welcome window.
  ownResources.loginTime = now - DAY;
  const { resMap, powerRecoverDatas } = ownResources;
  for (const [type, amount] of resources) {
    change.addResource(type, amount - (resMap.find((each) => each.type === type)?.value ?? 0));
    // Otherwise the resource would refill for all the time since the save was created.
    for (const recovery of powerRecoverDatas) if (recovery.type === type) recovery.refreshTime = now;
  }

  const { grids } = change.open('boardData');
  for (const id of items) {
    const free = grids.find(({ item }) => !item?.id);
    if (free) free.item = make(BoardItemSchema, { id, produceCount: MANY_PRODUCTS, hasRecovered: true });
    else change.addItem(id, 1);
  }
  if (cards) fillAlbums(change, cards, guidesDone);
  return new Map([...parts, ...change.changedParts()]);
}

/**
 * Finds the names of tutorials in the source code, because no feature is loaded here. All names end with "Checker" or
 * "Check". The result also has a few other texts with this ending, which have no effect in a save.
 */
function tutorialNames(): readonly string[] {
  const code = [...sourceFiles('src').values()].map(({ text }) => text).join('\n');
  return [...code.matchAll(/'(\w+Check(?:er)?)'/g)].map(([, name = '']) => name);
}
