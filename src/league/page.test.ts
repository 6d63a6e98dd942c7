/*
 * Runs the page of the league on a stage without a screen and checks what the player sees after
 * taps, failures and changes of time. `answer` plays the server, and its state is in `region`,
 * `grade` and `place`, which a test may change at any time. `beforeResponse` delays or rejects
 * single responses. Each test starts from a new stage; most then call `open`, tap tabs and compare
 * the names in the rows, which tell the list they come from.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { ClientConfigManager } from '#config/ClientConfigManager';
import avatar from '#content/prefabs/remote/-tabrank/main/prefab/avatar';
import row from '#content/prefabs/remote/-tabrank/main/prefab/tab_rank_item';
import page from '#content/prefabs/remote/-tabrank/main/prefab/tab_rank_view';
import choice from '#content/prefabs/remote/-tabrank/main/prefab/tab_region_item';
import tip from '#content/prefabs/remote/-tabrank/main/prefab/tip/tab_rank_tip_view';
import { PlayerManager } from '#data/PlayerManager';
import { ScrollView } from '#engine/components/ScrollView';
import { engine } from '#engine/Engine';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { TickManager } from '#framework/time/TickManager';
import { Stage } from '#hosts/headless/Stage';
import { NetworkManager } from '#net/NetworkManager';
import { make } from '#schema/codec';
import {
  EnMid,
  EnRankType,
  type NcGetActivityRank,
  NsGetActivityRankGroupSchema,
  NsGetActivityRankSchema,
  NsGetRankTitleSchema,
} from '#schema/pb';
import { readConfig } from '#tools/schema/packConfig';
import '#framework/views/ViewAnimators';
import './TabRankTipView';
import { TabRankRewardViewController } from './TabRankRewardViewController';
import { TabRankTipViewController } from './TabRankTipViewController';
import './TabRankView';
import { TabRankViewController } from './TabRankViewController';

/** Unix time in seconds, on a Wednesday. */
const NOW = Date.UTC(2026, 0, 7, 4) / 1000;
const DAY = 86_400;
const UID = 'me';
const FOLDER = 'remote/-tabrank/main/prefab';

let stage: Stage;
let league: TabRankViewController;
let region: number;
let grade: number;
let place: number;
/**
 * Called for each request. The response arrives when the returned promise resolves. `type` is the type of the requested
 * list, or -1 for other requests.
 */
let beforeResponse: (type: number) => Promise<unknown>;

/**
 * Only the first page has places, twelve of them; later pages are empty, so lists end there. The
 * nickname holds type and day, such as "2:-1" for type 2 and last week. Only the player's own row
 * has a title.
 */
function answer(mid: EnMid, body: unknown): object {
  if (mid === EnMid.MID_NC_GET_RANK_TITLE) return make(NsGetRankTitleSchema);
  if (mid !== EnMid.MID_NC_GET_ACTIVITY_RANK)
    return make(NsGetActivityRankGroupSchema, { grade, lastGrade: 1, provinceId: region });
  const { rankType, rankDay, pageRankId } = body as NcGetActivityRank;
  const places = Array.from({ length: pageRankId ? 0 : 12 }, (_, i) => ({
    rankId: i + 1,
    value: 500 - i,
    nickName: `${rankType}:${rankDay}`,
    userId: i + 1 === place ? UID : String(i),
    ...(i + 1 === place && { title: { rankTitleId: '1_0' } }),
  }));
  return make(NsGetActivityRankSchema, { rankList: places, selfRank: place, selfValue: 501 - place });
}

const tables = readConfig(['content/tables']);

// The clock, the player's id and the replaced `POST` must be ready before `onGameStart`, the first
// call into the league.
beforeEach(async () => {
  stage = new Stage();
  ClientConfigManager.override(tables);
  TickManager.syncTimestamp(NOW);
  stage.entry.addManager(PlayerManager).userData.playerData.userId = UID;
  // All four kinds of items share one prefab.
  const choices = ['honor', 'region', 'select_city', 'select_province'].map(
    (kind) => [`tab_${kind}_item`, choice] as const,
  );
  // The window with the explanation is missing here. Tests that need it add its prefab before they
  // open the page.
  const templates = [...choices, ['avatar', avatar], ['tab_rank_item', row], ['tab_rank_view', page]] as const;
  for (const [name, draft] of templates) stage.prefab(`${FOLDER}/${name}`, draft);
  [region, grade, place] = [0, 2, 4];
  beforeResponse = () => Promise.resolve();
  vi.spyOn(NetworkManager.session, 'POST').mockImplementation((mid, body) => {
    // The content is made only when the response is read, so it follows the values that `region`,
    // `grade` and `place` have at that time.
    const request = { response: { takeResponsePart: () => ({ isSuccess: true, content: answer(mid, body) }) } };
    const type = (body as Partial<NcGetActivityRank> | undefined)?.rankType ?? -1;
    return { sendAsync: () => beforeResponse(type).then(() => request) } as never;
  });
  league = stage.controller(TabRankViewController);
  league.onGameStart();
});

const view = () => league.getView();
/**
 * A node counts as active only if its parents are active too. A missing node counts as inactive.
 */
const isActive = (name: string) => view()?.node?.find(name)?.activeInHierarchy ?? false;
/**
 * Tab 0 shows lists of type 2, tab 1 of type 0 and tab 2 of type 5. The pause gives the response
 * time to reach the rows.
 */
const tap = async (tab: number) => {
  view()?.node?.find('today_tab_bg')?.children[tab]?.emit('click');
  await stage.seconds(0.3);
};
/**
 * Returns each name once. As all rows of a list have the same name, one entry means that no rows
 * of another list are mixed in.
 */
const names = () => {
  const rows =
    view()
      ?.getNodeWithName('list')
      ?.children.filter(({ active }) => active) ?? [];
  return [
    ...new Set(
      rows.map(
        (each) => (each.find('name')?.components.find((part) => 'text' in part) as { text?: string } | undefined)?.text,
      ),
    ),
  ];
};
async function open(): Promise<void> {
  league.viewManager?.showView(league);
  await stage.seconds(1.5);
}

it('knows the title that others see from the list of players', async () => {
  await league.requestHonor();
  // The response with the titles is empty, so the title can come only from the player's row in the
  // weekly list.
  expect(league.CurSelectedHonor).toBeUndefined();
  await league.requestRankData(EnRankType.RANK_TYPE_WEEK);
  expect(league.CurSelectedHonor?.rankTitleId).toBe('1_0');
});

it('opens with the weekly list, and then accepts touches', async () => {
  await open();
  expect([names(), isActive('mask'), isActive('loading')]).toEqual([['2:0'], false, false]);
});

it('shows the own row only once if the player is in first place, also on tall phones', async () => {
  place = 1;
  // The size is set before the page opens, so that it is laid out for the tall screen from the
  // start.
  engine.screen.info = { ...stage.host.screen, window: { width: 750, height: 1624 } };
  await open();
  expect([isActive('rank_item_myself_up'), isActive('rank_item_myself_down')]).toEqual([false, false]);
});

it('keeps touches on the own row from the rows behind it, but scrolls the list if the player drags there', async () => {
  place = 12;
  await open();
  const own = view()?.node?.find('rank_item_myself_down') ?? expect.fail();
  const { y, top, center } = own.worldBounds;
  // Positions in the player's own row, in front of the chests of the rows behind it.
  const places = Array.from({ length: 9 }, (_, i) => ({ x: center.x + 290, y: y + ((top - y) * (i + 0.5)) / 9 }));
  const meant = places.map((place) => engine.touches.topNodeAt(place)?.path ?? '');
  // Keeps only the paths outside the own row, so a failure names the nodes that took the touch. A
  // place without any node gives an empty path and fails too.
  expect(meant.filter((path) => !path.startsWith(own.path))).toEqual([]);
  const drag = (higher: number) => {
    const location = { x: center.x, y: center.y + higher };
    return { id: 1, location, screen: location };
  };
  engine.touches.start(drag(0));
  // The finger moves up by 100 in total, and the list must follow by more than 50.
  for (const higher of [20, 60, 100]) engine.touches.move(drag(higher));
  expect(view()?.getComponentWithName('scroll_view', ScrollView)?.offset.y).toBeGreaterThan(50);
});

it('shows new players the explanation before the results of last week', async () => {
  stage.prefab(`${FOLDER}/tip/tab_rank_tip_view`, tip);
  const rules = stage.controller(TabRankTipViewController);
  const rewards = stage.controller(TabRankRewardViewController);
  // An unclaimed record, so that there are results to show. `settle` is replaced, which keeps
  // their window closed and counts the calls.
  rewards.rankBalance = [{ sRecordId: 'week', rank: 3, score: 9, propsId: '', activityParam: '' } as never];
  const settle = vi.spyOn(rewards, 'settle').mockResolvedValue();
  await open();
  expect([rules.isViewVisible, settle.mock.calls.length]).toEqual([true, 0]);
  const button = rules.getView()?.getNodeWithName('step_5') ?? expect.fail();
  await stage.seconds(4);
  // A real touch at the position of the node, not an emitted click, so it also fails if something
  // in front takes the touch.
  const finger = { id: 1, location: button.worldPosition, screen: button.worldPosition };
  engine.touches.start(finger);
  await stage.frames(3);
  engine.touches.end(finger);
  await stage.seconds(1.5);
  // Closing the explanation starts the results, once, and unlocks the page.
  expect([settle.mock.calls.length, isActive('mask')]).toEqual([1, false]);
});

it('does not open the explanation if the player leaves while it is being loaded', async () => {
  stage.prefab(`${FOLDER}/tip/tab_rank_tip_view`, tip);
  const rules = stage.controller(TabRankTipViewController);
  const load = vi.spyOn(stage.entry.getManager(AssetsManager) ?? expect.fail(), 'loadPrefabAsync');
  league.viewManager?.showView(league);
  // Waits for the moment at which the prefab has been requested but the window is not open yet.
  while (!load.mock.calls.some(([path]) => path.endsWith('tab_rank_tip_view'))) await stage.frames();
  league.viewManager?.windowRequests.cancelAll();
  league.viewManager?.hideViewForViewController(league);
  await stage.seconds(2);
  // `isFirstShow` stays true, so the explanation is not lost for the next visit.
  expect([rules.isViewVisible, rules.isFirstShow]).toEqual([false, true]);
});

it('does not show a late list under another tab', async () => {
  await open();
  // Does nothing until the request of type 0 is sent, so `release` may be called only after the
  // first tap on tab 1.
  let release = (): void => {};
  beforeResponse = (type) =>
    type === 0
      ? new Promise<void>((done) => {
          release = done;
        })
      : Promise.resolve();
  await tap(1);
  expect(isActive('loading')).toBe(true);
  await tap(0);
  release();
  await stage.seconds(0.3);
  expect([names(), isActive('loading')]).toEqual([['2:0'], false]);
  // A new request for this list would wait forever, so the rows must come from the late response,
  // which was kept although its tab was closed.
  await tap(1);
  expect(names()).toEqual(['0:0']);
});

it('stays usable if a request fails, and sends it again at the next tap', async () => {
  await open();
  beforeResponse = () => Promise.reject(new Error('no line'));
  await tap(1);
  // The failed list has no rows, but neither the loading sign nor the mask stays on the page.
  expect([names(), isActive('loading'), isActive('mask')]).toEqual([[], false, false]);
  beforeResponse = () => Promise.resolve();
  await tap(1);
  expect(names()).toEqual(['0:0']);
});

it('first asks for a region, and keeps the panel open if the server refuses the choice', async () => {
  await open();
  await tap(2);
  expect(isActive('selectRegionPanel')).toBe(true);
  beforeResponse = () => Promise.reject(new Error('refused'));
  expect(await league.requestChangeRegionInfo(11, 0)).toBe(false);
  beforeResponse = () => Promise.resolve();
  // The panel is checked first, as array items are evaluated from left to right; the accepted
  // request would close it.
  expect([isActive('selectRegionPanel'), await league.requestChangeRegionInfo(11, 0)]).toEqual([true, true]);
  await tap(0);
  await tap(2);
  // `region` is still 0 on the server's side, so the page must remember the accepted choice
  // itself.
  expect([isActive('selectRegionPanel'), names()]).toEqual([false, ['5:0']]);
});

it('accepts a region if only the response to the choice was lost', async () => {
  await open();
  region = 11;
  // Rejects only the first request, the choice itself. As `region` is already 11, asking the
  // server again shows that the choice was stored.
  beforeResponse = vi.fn().mockResolvedValue(undefined).mockRejectedValueOnce(new Error('lost'));
  expect([await league.requestChangeRegionInfo(11, 0), league.ProvinceId]).toEqual([true, 11]);
});

it('shows the results on Monday, then the new week with its new grade', async () => {
  await open();
  expect(league.CurStage).toBe(2);
  grade = 3;
  // `NOW` is Wednesday, 12:00 in UTC+8. Five days later minus 11 hours is Monday, 01:00, within
  // the five hours of the results; minus 6 hours is 06:00, after them.
  TickManager.syncTimestamp(NOW + 5 * DAY - 11 * 3600);
  await stage.seconds(1.5);
  // Day -1 is last week, and grade 1 is the `lastGrade` from `answer`, not the new grade 3. The
  // page is not opened again, so it must notice the change of time by itself.
  expect([names(), view()?.grade, league.CurStage]).toEqual([['2:-1'], 1, 3]);
  TickManager.syncTimestamp(NOW + 5 * DAY - 6 * 3600);
  await stage.seconds(1.5);
  expect([names(), view()?.grade]).toEqual([['2:0'], 3]);
});
