import type { ResourceType } from '#framework/ResourceDefine';
import { make } from '#schema/codec';
import { BoardItemSchema, UserBoardDataSchema, UserPlayerDataSchema } from '#schema/pb';
import { Part, SaveChange } from '#server/save/SaveChange';
import type { SaveParts } from '#server/save/saveParts';
import { sourceFiles } from '#tools/check/imports';
import { fillAlbums } from './fillAlbums';

/** What somebody who tries things out wants to begin with. */
export interface SaveOptions {
  readonly level: number;
  /** No guide interrupts any more, also those of later features. */
  readonly guidesDone: boolean;
  readonly resources: ReadonlyMap<ResourceType, number>;
  readonly items: readonly string[];
  /** So many boxes of cards were opened, half of them of the season. */
  readonly cards: number;
}

/** Behind everybody who has played for a while. */
const FIRST_TUTORIALS = ['RookieChecker', 'RookieGuideChecker', 'FirstCompleteTaskChecker', 'FirstBuildRoomChecker'];
const DAY = 86_400;
/** More than any store holds: it takes what fits. */
const MANY_PRODUCTS = 1_000_000;

/** The save with everything that was wished for. `now` in seconds. */
export function prepareSave(
  save: SaveParts,
  { guidesDone, resources, items, cards }: Omit<SaveOptions, 'level'>,
  now: number,
): SaveParts {
  // The server would refuse the gains of a whole life at once.
  const parts = new Map([...save].filter(([part]) => part !== Part.Gains));
  const change = new SaveChange(parts);
  const player = change.open(Part.Player, UserPlayerDataSchema);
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
  // Who was away for longer is welcomed back.
  ownResources.loginTime = now - DAY;
  const { resMap, powerRecoverDatas } = ownResources;
  for (const [type, amount] of resources) {
    change.addResource(type, amount - (resMap.find((each) => each.type === type)?.value ?? 0));
    // Else it would fill up for all the time since the save was made.
    for (const recovery of powerRecoverDatas) if (recovery.type === type) recovery.refreshTime = now;
  }

  const { grids } = change.open(Part.Board, UserBoardDataSchema);
  for (const id of items) {
    const free = grids.find(({ item }) => !item?.id);
    if (free) free.item = make(BoardItemSchema, { id, produceCount: MANY_PRODUCTS, hasRecovered: true });
    else change.addItem(id, 1);
  }
  if (cards) fillAlbums(change, cards, guidesDone);
  return new Map([...parts, ...change.changed()]);
}

/** Features register their guides as they load, which none of them does here. */
function tutorialNames(): readonly string[] {
  const code = [...sourceFiles('src').values()].map(({ text }) => text).join('\n');
  return [...code.matchAll(/^registerGuide\(\s*'(\w+)'/gm)].map(([, name = '']) => name);
}
