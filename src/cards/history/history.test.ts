/*
 * Tests the history pages on a simulated card event, with server answers and atlas loading under
 * the control of the test. The first test calls the controller directly, the second opens both
 * pages and counts pictures in their node trees, and the third checks what returns when the
 * history page goes away. The imports without names run the modules for their side effects, such
 * as the `registerClass` decorators of the two views.
 */
import { expect, test, vi } from 'vitest';
import { ActivityManager } from '#activity/ActivityManager';
import { openEvent } from '#activity/testing/openEvent';
import groupParts from '#content/prefabs/remote/-card/cardmain/prefab/layers';
import groupsPage from '#content/prefabs/remote/-card/history/prefab/card_group_history_view';
import seasonsPage from '#content/prefabs/remote/-card/history/prefab/card_history_view';
import rowParts from '#content/prefabs/remote/-card/history/prefab/rows';
import { PlayerManager } from '#data/PlayerManager';
import { SpriteAtlas, SpriteFrame } from '#engine/assets/assets';
import { Sprite } from '#engine/components/Sprite';
import type { Node } from '#engine/Node';
import { AssetsManager } from '#framework/assets/AssetsManager';
import '#framework/views/ViewAnimators';
import { NetworkManager } from '#net/NetworkManager';
import { CardFunctionViewController } from '../album/CardFunctionViewController';
import { CardViewController } from '../album/CardViewController';
import { CardController } from '../CardController';
import '../UserCardDataModel';
import './CardGroupHistoryView';
import { CardGroupHistoryViewController } from './CardGroupHistoryViewController';
import './CardHistoryView';
import { CardHistoryViewController } from './CardHistoryViewController';

test('lists the newest past season first, finds the atlas of its cover, and repeats a failed request at the next opening', async () => {
  const { stage, rules } = openEvent(CardController);
  // With season s0003 as the running one, s0001 and s0002 become the past seasons that the
  // assertions below expect.
  ActivityManager.data = ActivityManager.data?.map((run) => ({ ...run, activityParam: 's0003' }));
  stage.entry.getManager(ActivityManager)?.onInit();
  rules.setupCurMatchData();
  const history = stage.controller(CardHistoryViewController);
  expect(history.historyMatchDatas.map(({ matchId }) => matchId)).toEqual(['s0002', 's0001']);
  // Both seasons fit into row 0. Row 1 lies behind the end of the list, and its slice is empty
  // instead of failing.
  expect([history.cellMatchDatas(0).length, history.cellMatchDatas(1).length]).toEqual([2, 0]);
  // Atlases are numbered from the lowest id, against the order of the page: s0001 and s0002 have
  // the indexes 0 and 1, and both give 0 when divided by 3 and rounded down.
  expect(history.historyMatchDatas.map((season) => history.getMatchCellIndex(season))).toEqual([0, 0]);

  const list = [{ matchId: 's0001', hadJoin: true, isSettle: true, cardGroupDatas: [] }];
  const answer = { takeResponsePart: () => ({ isSuccess: true, content: { list } }) };
  // Only the first request fails. It leaves the remembered season ids empty, so the second opening
  // asks again. That one succeeds and stores the ids, and the third opening returns early, which
  // makes two calls in total.
  const sendAsync = vi.fn().mockRejectedValueOnce(new Error('offline')).mockResolvedValue({ response: answer });
  vi.spyOn(NetworkManager.session, 'POST').mockReturnValue({ sendAsync } as never);
  // Without a successful upload the controller returns before it sends anything.
  vi.spyOn(PlayerManager, 'upload').mockResolvedValue(true);
  for (let opening = 0; opening < 3; opening++) await history.requestCardHistoryDatas();
  expect([sendAsync.mock.calls.length, rules.getMatchData('s0001')?.isSettled]).toEqual([2, true]);
});

/** Counts the visible pictures in all nodes called `name`. */
function countPictures(page: Node | undefined, name: string): number {
  // An inactive node ends the search for its whole subtree, so parts hidden by a reused row don't
  // count.
  if (!page?.active) return 0;
  // The `icon` child must be active and have a sprite frame. A cover that is still loading
  // therefore counts as 0.
  const own = page.name === name && page.find('icon')?.active && page.find('icon')?.getComponent(Sprite)?.spriteFrame;
  return page.children.reduce((sum, child) => sum + countPictures(child, name), own ? 1 : 0);
}

test('replaces the placeholders of seasons and groups when the covers are loaded', async () => {
  const { stage, rules } = openEvent(CardController);
  const assets = stage.entry.getManager(AssetsManager) ?? expect.fail();
  const whole = { x: 0, y: 0, width: 9, height: 9, resolution: 1, trimX: 0, trimY: 0, fullWidth: 9, fullHeight: 9 };
  const frame = new SpriteFrame('cover', { width: 9, height: 9, image: undefined }, whole, 'cover');
  // Answers every name with the same frame, so the test doesn't depend on the names of the covers.
  const covers = { get: () => frame, values: () => [] } as unknown as Map<string, SpriteFrame>;
  let finishLoad = (): void => {};
  // Keeps each load pending until the test calls `finishLoad`, so that the page can be examined
  // before its covers arrive. Only the latest load can be finished this way.
  assets.loadAtlasAsync = (path) =>
    new Promise((resolve) => {
      finishLoad = () => resolve(new SpriteAtlas(path, covers).addRef());
    });
  for (const [folder, parts] of [
    ['cardmain', groupParts],
    ['history', rowParts],
  ] as const) {
    const made = Object.entries(parts).reverse();
    for (const [name, part] of made) stage.prefab(`remote/-card/${folder}/prefab/${name}`, part);
  }
  stage.prefab('remote/-card/history/prefab/card_history_view', seasonsPage);
  stage.prefab('remote/-card/history/prefab/card_group_history_view', groupsPage);

  const season = rules.getMatchData('s0001') ?? expect.fail();
  // Each entry has a controller, the argument of `showView`, the node name of the covers and the
  // expected number of pictures. The groups page gets a single season, so it shows one cover for
  // each group.
  for (const [type, arg, name, count] of [
    [CardHistoryViewController, undefined, 'match_group_icon', rules.getHistoryDatas().length],
    [CardGroupHistoryViewController, [season], 'card_group_icon', season.groupDatas.length],
  ] as const) {
    const pages = stage.controller<CardHistoryViewController | CardGroupHistoryViewController>(type);
    pages.showView(arg);
    await stage.seconds(1);
    const seen = () => [name, `${name}_default`].map((each) => countPictures(pages.getView()?.node, each));
    // The load is still pending here, so only placeholders are visible.
    expect(seen()).toEqual([0, count]);
    finishLoad();
    await stage.seconds(0.1);
    expect(seen()).toEqual([count, 0]);
  }
});

test.each([true, false])(
  'shows the album page again after its history only if it is still the current page: %s',
  async (isFocused) => {
    const { stage } = openEvent(CardController);
    const album = stage.controller(CardViewController);
    const entrances = stage.controller(CardFunctionViewController);
    album.isFocused = isFocused;
    // The replaced methods do nothing, so the test counts the calls without opening the album
    // page.
    const back = [vi.spyOn(album, 'setViewVisible'), vi.spyOn(entrances, 'showView')].map((each) =>
      each.mockImplementation(() => {}),
    );
    stage.controller(CardHistoryViewController).viewWillDisappear();
    expect(back.map(({ mock }) => mock.calls.length)).toEqual(isFocused ? [1, 1] : [0, 0]);
  },
);
