/*
 * Runs the leaderboard and the choice of a garden with their real prefabs against a simulated
 * server. Before each test, the shared variables are reset and a new game gets the prefabs and the
 * two controllers. The function `answer` reads these variables at each request, so a test can
 * change the server's behaviour while a window is open. Time passes only as the tests ask for it
 * through the stage.
 */
import type { Message } from '@bufbuild/protobuf';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import card from '#content/prefabs/remote/-passCard/-mainPassCard/groupSelect/prefab/rank_group_card';
import choice from '#content/prefabs/remote/-passCard/-mainPassCard/groupSelect/prefab/snow_select_group_view';
import row from '#content/prefabs/remote/-passCard/-mainPassCard/rank/prefab/snow_rank_item';
import page from '#content/prefabs/remote/-passCard/-mainPassCard/rank/prefab/snow_rank_view';
import { SpriteAtlas } from '#engine/assets/assets';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { List } from '#framework/widgets/List';
import { make } from '#schema/codec';
import {
  EnActivityType as Event,
  type NcSelectActivityRankGroup,
  NsDefaultActivityRankGroupSchema,
  NsGetActivityRankGroupSchema,
  NsGetActivityRankSchema,
} from '#schema/pb';
import { openRanking, type Reply } from '../testing/openRanking';
import { GardenPool } from './GardenPool';
import { SnowRankViewController } from './SnowRankViewController';
import { SnowSelectGroupViewController } from './SnowSelectGroupViewController';
import './SnowRankView';
import './SnowSelectGroupView';

const ROSE = Event.ACTIVITY_TYPE_MAIN_PASS_CARD;
const FOLDER = 'remote/-passCard/-mainPassCard';

let game: ReturnType<typeof openRanking>;
let board: SnowRankViewController;
let gardens: SnowSelectGroupViewController;
let accepts: boolean;
let wishes: number[];
let places: number;

/**
 * Plays the server. The result undefined stands for a request that fails.
 */
function answer(request?: Message): Reply {
  switch (request?.$typeName) {
    case 'NcGetActivityRank': {
      const rankList = Array.from({ length: places }, (_, i) => ({ rankId: i + 1, nickName: `${i + 1}` }));
      return make(NsGetActivityRankSchema, { rankList });
    }
    case 'NcGetActivityRankGroup':
      return make(NsGetActivityRankGroupSchema, { dayRankGroup: 3 });
    case 'NcDefaultActivityRankGroup':
      return make(NsDefaultActivityRankGroupSchema, { group: 5 });
    case 'NcSelectActivityRankGroup':
      // The wish is recorded before the decision, so refused choices are listed, too.
      wishes.push((request as NcSelectActivityRankGroup).group);
      return accepts ? make(NsGetActivityRankGroupSchema) : undefined;
    default:
      return undefined;
  }
}

beforeEach(() => {
  // The array of wishes must be a new one, otherwise the choices of an earlier test would remain
  // in it.
  [accepts, wishes, places] = [true, [], 10];
  game = openRanking(answer);
  for (const [name, draft] of Object.entries({ snow_rank_item: row, snow_rank_view: page })) {
    game.stage.prefab(`${FOLDER}/rank/prefab/${name}`, draft);
  }
  game.stage.prefab(`${FOLDER}/groupSelect/prefab/rank_group_card`, card);
  game.stage.prefab(`${FOLDER}/groupSelect/prefab/snow_select_group_view`, choice);
  const assets = game.stage.entry.getManager(AssetsManager);
  // Empty atlases replace the real ones, so the views open without image files.
  if (assets) assets.loadAtlasAsync = async (path) => new SpriteAtlas(path, new Map()).addRef();
  board = game.stage.controller(SnowRankViewController);
  gardens = game.stage.controller(SnowSelectGroupViewController);
});
afterEach(() => vi.restoreAllMocks());

// Each row holds the number of players, the expected rows of the list and the expected places on
// the podium. Of 10 players, 3 stand on the podium and 7 are in the list. With 2 players the list
// is empty, and the node for an empty list must be visible.
test.each([
  [10, 7, 3],
  [2, 0, 2],
])('shows %i players in %i rows and on %i places of the podium', async (count, below, above) => {
  places = count;
  await board.tryShowRankView(ROSE);
  await game.stage.seconds(1);
  const view = board.getView();
  const onSteps = (['rank_1', 'rank_2', 'rank_3'] as const).filter(
    (name) => view?.getNodeWithName(name)?.child('name')?.active,
  );
  expect([view?.getComponentWithName('list', List)?.numItems, onSteps.length]).toEqual([below, above]);
  expect(view?.getNodeWithName('mai_nomail')?.active).toBe(below === 0);
});

test('opens no leaderboard for a pass without a skin, and keeps the current one when the groups of another pass are loaded', async () => {
  await board.tryShowRankView(ROSE);
  // Only loads the groups of the other pass. The open leaderboard must still belong to the first
  // one.
  await board.requestRankGroup(Event.ACTIVITY_TYPE_PET);
  expect([board.curOpenActivityType, board.isViewVisible]).toEqual([ROSE, true]);
  board.hideView();
  await board.tryShowRankView(Event.ACTIVITY_TYPE_PET);
  expect(board.isViewVisible).toBe(false);
});

test('lets the player choose a garden again if the server has refused it', async () => {
  await gardens.showRankSelectView(ROSE);
  await game.stage.seconds(1);
  const isSeen = (name: 'btn_container' | 'result_text') => gardens.getView()?.getNodeWithName(name)?.active;
  const confirm = async () => {
    gardens.getView()?.getNodeWithName('sure_btn')?.emit('click');
    // Two seconds are longer than the 1.5 seconds in which the chosen card moves, so the result
    // text is visible afterwards.
    await game.stage.seconds(2);
  };
  accepts = false;
  await confirm();
  expect([isSeen('btn_container'), isSeen('result_text')]).toEqual([true, false]);
  accepts = true;
  await confirm();
  // Garden 5 is sent twice: the server proposed it for the middle card, and the refusal did not
  // change the selection.
  expect([isSeen('btn_container'), isSeen('result_text'), wishes]).toEqual([false, true, [5, 5]]);
  // The day group 3 comes from the earlier response about the groups. Storing the garden must not
  // remove it.
  expect(board.rankGroupData).toMatchObject({ totalRankGroup: 1, totalRankSubgroup: 5, dayRankGroup: 3 });
});

test('proposes all gardens before one is repeated, and never the same one twice at a time', () => {
  const pool = new GardenPool();
  // Garden 5 counts as used, so the draws add 2 + 3 + 3 + 3 = 11 others, which makes 12 different
  // gardens.
  const first = [5, ...pool.draw(2, 5), ...pool.draw(3), ...pool.draw(3), ...pool.draw(3)];
  expect(new Set(first).size).toBe(12);
  // All gardens have been used by now, so repeats between draws are unavoidable, but not within
  // one draw of three.
  for (let turn = 0; turn < 50; turn++) expect(new Set(pool.draw(3)).size).toBe(3);
});
