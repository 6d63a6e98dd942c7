/*
 * Tests the entrance columns and the large button with the real layer on a headless stage. Fake
 * entrances are registered once, when the module loads, and read the shared variables `open`,
 * `over`, `large` and `gifts` at each call, so a test steers them by changing these. Taps are
 * recorded in `tapped`. A typical test sets `ActivityManager.data`, calls `enter()`, changes the
 * state with `show()` or `pass()` and then inspects the nodes.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { isPlayerBusy } from '#board/boardMoments';
import { RedDotManager } from '#common/redDots/RedDotManager';
import { RedDotType } from '#common/redDots/RedDotType';
import { atlases } from '#content/art/atlases';
import mainView from '#content/prefabs/gameassets/-views/main/main_view';
import gain from '#content/prefabs/gameassets/-views/status/add_res_animation';
import butterfly from '#content/prefabs/gameassets/-views/status/bf_animation';
import prop from '#content/prefabs/gameassets/-views/status/get_prop_animation';
import statusBar from '#content/prefabs/gameassets/-views/status/status_bar_view';
import templates from '#content/prefabs/remote/-activity/entrybuttons-j/prefab/btn_list';
import layerTemplate from '#content/prefabs/remote/-activity/entrybuttons-j/prefab/gift_pack_layer';
import { SpriteAtlas, SpriteFrame } from '#engine/assets/assets';
import { Button } from '#engine/components/Button';
import { Label } from '#engine/components/Label';
import { Opacity } from '#engine/components/Opacity';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import { ZERO } from '#engine/math';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { ClientActivityType, ClientButtonType, EventName } from '#framework/constants/GameEnum';
import { EventManager } from '#framework/hooks/EventManager';
import { TickManager } from '#framework/time/TickManager';
import '#framework/views/ViewAnimators';
import { ViewManager } from '#framework/views/ViewManager';
import { Stage } from '#hosts/headless/Stage';
import { PlatformBase } from '#platform/PlatformBase';
import { PlatformManager } from '#platform/PlatformManager';
import { EnActivityType } from '#schema/pb';
import '#shell/drawer/DrawerView';
import { GiftPacks } from '#shell/main/GiftPacks';
import '#shell/main/MainView';
import { MainViewController } from '#shell/main/MainViewController';
import { ActivityManager } from '../ActivityManager';
import { registerCenterEvent } from './center/centerEvents';
import { registerEntrance } from './Entrance';
import { GiftPackLayer } from './GiftPackLayer';

/**
 * Clock time at the start of each test, in seconds. Event times are given as offsets from it.
 */
const START = 1_800_000_000;
const HOUR = 3600;
const FOLDER = 'remote/-activity/entrybuttons-j/prefab/';
const { ACTIVITY_TYPE_SIGN_IN: SIGN_IN, ACTIVITY_TYPE_CHEF: CHEF, ACTIVITY_TYPE_LOVER: LOVER } = EnActivityType;
/**
 * The offsets follow the life of an event: shown, open, closed, gone. `run(SIGN_IN, 60, 2 * HOUR,
 * 30 * HOUR, 40 * HOUR)` is online from the first minute to hour 40, but can be played only from
 * hour 2 to hour 30.
 */
const run = (type: EnActivityType, show: number, begin: number, end: number, hide: number) => ({
  activityId: String(type),
  type,
  startShowTime: START + show,
  startTime: START + begin,
  endTime: START + end,
  endShowTime: START + hide,
});

/**
 * Features with an entrance in the left column, in this order. The first two are static entrances, the others are
 * dynamic.
 */
const LEFT = ['PIGGY_BANK', 'SKY_LIMIT_GIFT', 'LEVEL_GIFT', 'TAP_ENTER_GROUP', 'POWER_GIFT', 'SHORT_VIDEO'] as const;
/**
 * Names of the entrances that may show. Besides the names in `LEFT`, single tests use keys of
 * their own, such as "gifts" and "more".
 */
const open = new Set<string>();
/**
 * Names of the entrances that report that they are over, which affects their place in the column.
 */
const over = new Set<string>();
/**
 * Names of tapped entrances and events, in the order of the taps.
 */
const tapped: string[] = [];
for (const name of LEFT) {
  registerEntrance(ClientButtonType[name], {
    canShow: () => open.has(name),
    onClick: () => tapped.push(name),
    // 26 hours are 1 day and 2 hours, so the two time labels must read "1 2". The other entrances
    // have no countdown.
    countDown: () => (name === 'LEVEL_GIFT' ? 26 * HOUR : 0),
    isOver: () => over.has(name),
    redDot: name === 'POWER_GIFT' ? RedDotType.GiftBoxs : RedDotType.None,
  });
}
let gifts = 0;
// Only POWER_GIFT uses this red dot type, so `gifts` switches the dot of exactly one entrance in
// the left column.
RedDotManager.setCondition(RedDotType.GiftBoxs, () => gifts > 0);
registerEntrance(ClientActivityType.SIGN_IN, {
  // `events` is a constant declared further down, so this callback must not run before the module
  // has loaded completely.
  canShow: () => events()?.isActivityOnline(SIGN_IN) ?? false,
  onClick: () => tapped.push('SIGN_IN'),
});
const large = new Set<EnActivityType>();
for (const type of [CHEF, LOVER]) {
  // Indexing the numeric enum with its value gives the name, so `tapped` receives
  // "ACTIVITY_TYPE_CHEF", for example.
  registerCenterEvent(type, { isVisible: () => large.has(type), onClick: () => tapped.push(EnActivityType[type]) });
}

let stage: Stage;
let layer: GiftPackLayer;
const events = () => stage.entry.getManager(ActivityManager);

beforeEach(async () => {
  stage = new Stage();
  // Without a fixed clock, countdowns and event phases would depend on when the tests run.
  TickManager.syncTimestamp(START);
  for (const [name, draft] of Object.entries(templates)) stage.prefab(FOLDER + name, draft);
  stage.prefab(`${FOLDER}gift_pack_layer`, layerTemplate);
  const assets = stage.entry.getManager(AssetsManager);
  // Atlases without frames are enough for most tests. Those that examine pictures or loading
  // replace this function before they call `enter()`.
  if (assets) assets.loadAtlasAsync = async (path) => new SpriteAtlas(path, new Map()).addRef();
  // The registrations last for the whole file, so anything left in these variables would make
  // entrances appear in the next test.
  open.clear();
  over.clear();
  large.clear();
  tapped.length = 0;
  gifts = 0;
  ActivityManager.data = [];
});

const SIZE = { width: 8, height: 8 };
const SHAPE = { ...SIZE, x: 0, y: 0, trimX: 0, trimY: 0, fullWidth: 8, fullHeight: 8, resolution: 1 };
/**
 * A frame without an image, for tests that compare only the name of the picture.
 */
const frameNamed = (name: string) => new SpriteFrame(name, { ...SIZE, image: undefined }, SHAPE);

/**
 * Adds the manager here and not in `beforeEach`, so that a test can fill `ActivityManager.data`
 * first. The short wait at the end lets the loads finish.
 */
async function enter(): Promise<void> {
  stage.entry.addManager(ActivityManager);
  const prefab = await stage.entry.getManager(AssetsManager)?.loadPrefabAsync(`${FOLDER}gift_pack_layer`);
  if (!prefab) throw new Error('The stage has no assets.');
  const node = instantiate(prefab);
  engine.root.addChild(node);
  layer = node.getComponent(GiftPackLayer) as GiftPackLayer;
  await stage.seconds(0.1);
}

/**
 * Fails with the name of the missing node, which is easier to trace than an error about undefined.
 */
const need = (node: Node | undefined, name: string): Node => {
  const found = node?.find(name);
  if (!found) throw new Error(`There is no "${name}".`);
  return found;
};
const left = (name: string) => need(layer.left_btn_list, name);
/**
 * The active children of one part of a column, one for each visible entrance. A hidden column
 * gives an empty list, since its children can still be active themselves.
 */
const standing = (name: string, column = layer.left_btn_list) =>
  column?.activeInHierarchy ? need(column, name).children.filter(({ active }) => active) : [];
/**
 * Clicks the component directly, so this does not prove that a touch would reach the button. Tests
 * about touches ask `engine.touches` instead.
 */
const tap = async (node: Node): Promise<void> => {
  node.getComponent(Button)?.click();
  await stage.seconds(0.5);
};
/**
 * Replaces the whole set of open entrances, so `show()` without names hides those in `LEFT`. Tests
 * of the large button use that form just to trigger an update.
 */
const show = async (...names: (typeof LEFT)[number][]): Promise<void> => {
  open.clear();
  for (const name of names) open.add(name);
  stage.entry.getManager(EventManager)?.dispatchEvent(EventName.UPDATE_BUTTONS);
  await stage.seconds(0.1);
};
/**
 * Joins both labels with a space. If only one unit is shown, the second label is empty and the
 * result ends with the space, as in "1 ".
 */
const timeOf = (text: Node | undefined) =>
  ['time_1', 'time_2'].map((name) => need(text, name).getComponent(Label)?.text).join(' ');

/** Sets the clock forward by `seconds`, then runs the game for about two seconds. */
async function pass(seconds: number): Promise<void> {
  // The jump alone changes no nodes. The frames that run afterwards give the timers a chance to
  // react to the new time.
  TickManager.syncTimestamp(TickManager.timestamp + seconds);
  await stage.seconds(2.1);
}

it('shows the entrances of a cup as soon as the cup starts', async () => {
  await enter();
  // Changes the set without `show()`, which would send UPDATE_BUTTONS. Only the cup event can make
  // the entrance appear here.
  open.add(LEFT[0]);
  stage.entry.getManager(EventManager)?.dispatchEvent(EventName.CUP_ACTIVITY_OPEN_STATUS_CHANGE, { cupId: '1' });
  await stage.seconds(0.1);
  expect(standing('btn_text')).toHaveLength(1);
});

it.each([
  ['the skeleton of an entrance, and does not load its flat picture', true, undefined, 1],
  ['the flat picture of an entrance on platforms without skeletons there', false, 'icon_client_btn_2011', 2],
])('shows %s', async (_, areSkeletonsEnabled, picture, atlasCount) => {
  PlatformManager.instance.setup();
  // Replaces the method on the base prototype, so that it applies to the platform object that
  // `setup()` has chosen.
  vi.spyOn(PlatformBase.prototype, 'enableBtnSpine').mockReturnValue(areSkeletonsEnabled);
  // A set, because the test counts different atlases and not the number of loads.
  const paths = new Set<string>();
  const assets = stage.entry.getManager(AssetsManager) ?? expect.fail();
  assets.loadAtlasAsync = async (path) => {
    paths.add(path);
    // Uses the frame names of the real atlas content, so a picture that is missing there cannot be
    // found here either.
    const frames = Object.keys(atlases[path]?.frames ?? {}).map((name) => [name, frameNamed(name)] as const);
    return new SpriteAtlas(path, new Map(frames)).addRef();
  };
  await enter();
  await show('PIGGY_BANK');
  const entrance = (name: string) => standing(name)[0];
  expect(need(entrance('btn_content'), 'image').getComponent(Sprite)?.spriteFrame?.name).toBe(picture);
  // With skeletons, one atlas is enough. The flat picture brings a second one, which must not be
  // downloaded for nothing.
  expect([need(entrance('btn_other'), 'spine').active, paths.size]).toEqual([areSkeletonsEnabled, atlasCount]);
});

it("shows an event's entrance while it is online, with its title and countdown", async () => {
  ActivityManager.data = [run(SIGN_IN, 60, 2 * HOUR, 30 * HOUR, 40 * HOUR)];
  await enter();
  const texts = () => standing('btn_text', layer.right_btn_list);
  // The result keeps the order of this array, not that of the nodes, so the expected lists below
  // must use the same order.
  const marks = () => ['open_soon', 'activity_over', 'time_container'].filter((name) => need(texts()[0], name).active);
  expect(texts()).toHaveLength(0);
  await pass(60);
  // About 1 hour and 59 minutes remain until the opening. Below one day only the full hours are
  // shown, so the second label stays empty.
  expect([marks(), timeOf(texts()[0])]).toEqual([['open_soon', 'time_container'], '1 ']);
  await pass(2 * HOUR);
  // The event is open now and counts to its end: a little under 28 hours remain, which is 1 day
  // and 3 hours.
  expect([marks(), timeOf(texts()[0])]).toEqual([['time_container'], '1 3']);
  // The title must be visible, so that players know which event the time belongs to.
  expect(need(standing('btn_content', layer.right_btn_list)[0], 'tittle').active).toBe(true);
  // Hour 32 lies after the end at hour 30 but before the event disappears at hour 40, so the
  // entrance stays and is marked as over.
  await pass(30 * HOUR);
  expect(marks()).toEqual(['activity_over']);
  await pass(10 * HOUR);
  expect(texts()).toHaveLength(0);
});

it('shows the end of its own gift pack, not that of another event run of the same type', async () => {
  const GIFTS = EnActivityType.ACTIVITY_TYPE_GIFTPACK_ONE;
  registerEntrance(ClientActivityType.THREE_GIFT_PACK_ONE, {
    canShow: () => open.has('gifts'),
    onClick: () => true,
    // 26.5 hours appear as "1 2", because the half hour is dropped.
    countDown: () => 26.5 * HOUR,
  });
  open.add('gifts');
  // The first event run of this type is over, but still online.
  ActivityManager.data = [run(GIFTS, -HOUR, -HOUR, -60, HOUR), run(GIFTS, 0, 0, 26 * HOUR, 26 * HOUR)];
  await enter();
  const [text] = standing('btn_text');
  expect([need(text, 'activity_over').active, timeOf(text)]).toEqual([false, '1 2']);
});

it('shows an entrance only when all its pictures are loaded, and gets no touches before', async () => {
  let arrive = () => {};
  const late = new Promise<void>((resolve) => {
    arrive = resolve;
  });
  const assets = stage.entry.getManager(AssetsManager) ?? expect.fail();
  let tries = 0;
  assets.loadAtlasAsync = async (path) => {
    // The first download fails, so the entrance can appear only if the load is tried again. Later
    // downloads wait until the test calls `arrive()`.
    if (tries++ === 0) throw new Error('offline');
    await late;
    return new SpriteAtlas(path, new Map()).addRef();
  };
  await enter();
  await show('LEVEL_GIFT');
  const solid = () =>
    [...['btn_icon_bg', 'btn_content', 'btn_text'].map((name) => standing(name)[0]), left('click_btn')].map(
      (node) => node?.getComponent(Opacity)?.opacity,
    );
  // Asks the engine which node would get a touch at this place, because an opacity of 0 alone does
  // not prove that a button ignores touches.
  const hears = () =>
    [standing('btn_content')[0], left('click_btn')].map(
      (node) => engine.touches.topNodeAt(node?.worldPosition ?? ZERO)?.getComponent(Button) !== undefined,
    );
  stage.host.clock.forward(1000);
  await stage.seconds(12);
  // Two tries are the failed one and the one that is still waiting. More would mean that a pending
  // download is requested again.
  expect([tries, ...solid(), ...hears()]).toEqual([2, 0, 0, 0, 0, false, false]);
  arrive();
  await stage.seconds(0.5);
  expect([...solid(), ...hears()]).toEqual([255, 255, 255, 255, true, true]);
});

it('gives a touch on the switch for double energy to the switch, not to the store card below it', async () => {
  await enter();
  const flying = { add_res_animation: gain, bf_animation: butterfly, get_prop_animation: prop };
  for (const [name, draft] of Object.entries(flying)) stage.prefab(`gameassets/-views/status/${name}`, draft);
  stage.prefab('status', statusBar);
  const prefab = await stage.entry.getManager(AssetsManager)?.loadPrefabAsync('status');
  const bar = instantiate(prefab ?? expect.fail());
  engine.root.addChild(bar);
  await stage.seconds(0.1);
  const coin = need(bar, 'double_bet');
  // Both nodes must be active, otherwise the touch could not be disputed between them.
  for (const shown of [coin, need(layer.node, 'cardLayer')]) shown.active = true;
  const meant = (node: Node) => engine.touches.nodesAt(node.worldPosition).map(({ name }) => name);
  // Proves that the card button can be touched at all. Without this check, the last expectation
  // would also hold for a button that never gets touches.
  expect(meant(need(layer.node, 'vipButton'))).toContain('vipButton');
  expect(meant(coin)).toContain('double_bet');
  expect(meant(coin)).not.toContain('vipButton');
});

it('folds to the static entrances and the first dynamic one, with a red dot for hidden ones', async () => {
  await enter();
  await show('PIGGY_BANK', 'LEVEL_GIFT', 'POWER_GIFT', 'SHORT_VIDEO');
  expect(standing('btn_content')).toHaveLength(4);
  gifts = 1;
  await tap(left('click_btn'));
  // PIGGY_BANK is static and LEVEL_GIFT is the first dynamic entrance, so these two remain.
  // POWER_GIFT is hidden and has a red dot, which the fold button must show in its place.
  expect(standing('btn_content')).toHaveLength(2);
  expect([left('red').active, left('list_direction').scaleY]).toEqual([true, 1]);
  await tap(standing('btn_content')[1] as Node);
  expect(tapped).toEqual(['LEVEL_GIFT']);
  // LEVEL_GIFT has 26 hours left, so its labels must still be right after the column has been
  // folded.
  expect(timeOf(standing('btn_text')[1])).toBe('1 2');

  // If nothing can be folded, the button that folds the column must disappear, so that it does not block touches.
  await show('PIGGY_BANK', 'LEVEL_GIFT');
  expect([left('click_btn').active, left('red').activeInHierarchy]).toEqual([false, false]);
});

it('cannot be folded if the static entrances already fill the column, and shows all entrances then', async () => {
  for (const type of [ClientActivityType.LITTLE_SHOP, ClientActivityType.THREE_GIFT_PACK_ONE])
    registerEntrance(type, { canShow: () => open.has('more'), onClick: () => true, countDown: () => 0 });
  const { ACTIVITY_TYPE_LITTLESHOP: SHOP, ACTIVITY_TYPE_GIFTPACK_ONE: GIFTS } = EnActivityType;
  // These two entrances are events, so their activities are put online as well. Both stay hidden
  // until "more" is open.
  ActivityManager.data = [SHOP, GIFTS].map((type) => run(type, 0, 0, HOUR, HOUR));
  await enter();
  await show('PIGGY_BANK', 'SKY_LIMIT_GIFT', 'LEVEL_GIFT', 'POWER_GIFT');
  await tap(left('click_btn'));
  const seen = () => [left('click_btn').active, standing('btn_content').length];
  // Folded, the column keeps PIGGY_BANK, SKY_LIMIT_GIFT and LEVEL_GIFT; only POWER_GIFT is hidden.
  expect(seen()).toEqual([true, 3]);
  // Added directly, because `show()` would clear the four entrances that are already open.
  open.add('more');
  stage.entry.getManager(EventManager)?.dispatchEvent(EventName.UPDATE_BUTTONS);
  await stage.seconds(0.1);
  // Four static and two dynamic entrances make six. The column was folded before, so the hidden
  // entrance must come back when the fold button disappears.
  expect(seen()).toEqual([false, 6]);
});

it('updates the red dot of an entrance that appears again', async () => {
  await enter();
  const dot = () => need(standing('btn_content')[0], 'red_dot').active;
  const seen: boolean[] = [];
  for (const waiting of [0, 1]) {
    // The value changes while the entrance is hidden, so the dot is right only if it is read again
    // when the entrance appears.
    gifts = waiting;
    await show('POWER_GIFT');
    seen.push(dot());
    await show();
  }
  expect(seen).toEqual([false, true]);
});

it('sorts events that are over to the end, unless they have a red dot', async () => {
  await enter();
  over.add('LEVEL_GIFT').add('POWER_GIFT');
  // Both gifts are over. With a red dot, POWER_GIFT keeps its place before SHORT_VIDEO; without
  // it, SHORT_VIDEO comes first. Tapping the first entrance records who leads in each round.
  for (const waiting of [1, 0]) {
    gifts = waiting;
    await show('LEVEL_GIFT', 'POWER_GIFT', 'SHORT_VIDEO');
    await tap(standing('btn_content')[0] as Node);
  }
  expect(tapped).toEqual(['POWER_GIFT', 'SHORT_VIDEO']);
});

it('limits the height of the column and scrolls further entrances', async () => {
  await enter();
  await show(...LEFT);
  const column = layer.left_btn_list as Node;
  const whole = column.height;
  await show('PIGGY_BANK', 'SKY_LIMIT_GIFT', 'LEVEL_GIFT', 'TAP_ENTER_GROUP');
  // Without a limit, two more entrances would add 2 × 138 = 276 to the height. The column grows by
  // only 60, and the rest has to be scrolled.
  expect(whole - column.height).toBe(60);
  await show(...LEFT);
  expect([column.height, left('content').height]).toEqual([whole, 6 * 138]);
});

it('stays hidden while `isAway` is true, even if an event starts', async () => {
  ActivityManager.data = [run(CHEF, 0, 0, HOUR, HOUR)];
  await enter();
  layer.isKeptHidden = true;
  // The event becomes visible only after the layer was told to stay hidden, so the update that
  // follows must respect the flag.
  large.add(CHEF);
  await show('PIGGY_BANK');
  expect([layer.left_btn_list?.active, layer.center_button?.active]).toEqual([false, false]);
  layer.isKeptHidden = false;
  await show('PIGGY_BANK');
  expect([layer.left_btn_list?.active, layer.center_button?.active]).toEqual([true, true]);
});

it('stays hidden if it was hidden while it was loading', async () => {
  stage.entry.addManager(ActivityManager);
  const assets = stage.entry.getManager(AssetsManager);
  if (assets) assets.isLocalAsset = () => true;
  open.add('PIGGY_BANK');
  const packs = new GiftPacks();
  // Called before the layer exists, so the request must be remembered until loading is done.
  packs.hideColumns();
  await packs.load(engine.root, undefined);
  const column = packs.layer?.left_btn_list;
  expect(column?.active).toBe(false);
  // The result lists the columns that are shown again. Only the left one has an entrance in this
  // test.
  expect(packs.showColumns()).toEqual([column]);
});

it('appears completely if the first download of each file fails', async () => {
  stage.entry.addManager(ActivityManager);
  const assets = stage.entry.getManager(AssetsManager) ?? expect.fail();
  assets.isLocalAsset = () => true;
  const offline = new Error('offline');
  // Rejects only the first call. Later calls reach the real method, so a second try succeeds.
  vi.spyOn(assets, 'loadPrefabAsync').mockRejectedValueOnce(offline);
  vi.spyOn(assets, 'loadSpineAsync').mockRejectedValueOnce(offline);
  open.add('PIGGY_BANK');
  const packs = new GiftPacks();
  // Not awaited, because the load depends on the clock that the loop below moves forward. Waiting
  // here would block the test.
  void packs.load(engine.root, undefined);
  // One round for each of the two failed files: the frames let the pending work run, then the
  // clock moves on for the next try.
  for (let second = 0; second < 2; second++) {
    await stage.frames();
    stage.host.clock.forward(1000);
  }
  await stage.frames();
  const figures = packs.layer?.left_btn_list?.getComponentsInChildren(Skeleton) ?? [];
  // Counts only visible skeletons that have their data, so an entrance whose figure did not arrive
  // would give 0.
  expect(figures.filter(({ node, data }) => node.activeInHierarchy && data)).toHaveLength(1);
});

it('stays hidden when the drawer closes, if the buttons were hidden meanwhile', async () => {
  ActivityManager.data = [run(SIGN_IN, 0, 0, HOUR, HOUR)];
  stage.entry.addManager(ActivityManager);
  PlatformManager.instance.setup();
  stage.prefab('gameassets/-views/main/main_view', mainView);
  const assets = stage.entry.getManager(AssetsManager);
  if (assets) assets.isLocalAsset = () => true;
  const main = stage.entry.addController(MainViewController);
  const views = stage.entry.getManager(ViewManager);
  if (views) main.gm_init(views);
  main.showView();
  await stage.seconds(1);
  const column = () => main.getView()?.getGiftPackLayer()?.right_btn_list?.active;
  expect(column()).toBe(true);
  main.openDrawer();
  await stage.seconds(1);
  // While the drawer is open, `isPlayerBusy` must be true, so that no window opens automatically above the drawer.
  expect([column(), isPlayerBusy.ask()]).toEqual([false, true]);
  main.closeDrawer();
  // Called right after the drawer starts to close, so that the end of the closing meets buttons
  // that were hidden in the meantime.
  main.hideUI(true);
  await stage.seconds(1);
  expect(column()).toBe(false);
  main.showUI(true);
  // Checked without waiting, so `showUI(true)` has to show the column at once.
  expect(column()).toBe(true);
});

it('gives the large button to the first visible event, until that event is no longer visible', async () => {
  ActivityManager.data = [run(CHEF, 0, HOUR, 2 * HOUR, 2 * HOUR), run(LOVER, 0, 0, HOUR, 4 * HOUR)];
  large.add(LOVER);
  await enter();
  const button = layer.center_button as Node;
  const time = () => need(button, 'timeLabel').getComponent(Label)?.text;
  // CHEF has the higher priority and is online too, but it is not visible yet, so LOVER gets the
  // button. Its event closes in one hour.
  expect([button.active, time()]).toEqual([true, '1时0分']);
  // CHEF could win by priority now, but LOVER is still visible and must keep the button. The first
  // tap proves this, and the second one shows the change after LOVER is gone.
  large.add(CHEF);
  await show();
  await tap(button);
  large.delete(LOVER);
  await show();
  await tap(button);
  expect(tapped).toEqual(['ACTIVITY_TYPE_LOVER', 'ACTIVITY_TYPE_CHEF']);
});

it('hides the large button until the picture of its next event is loaded', async () => {
  ActivityManager.data = [run(CHEF, 0, 0, HOUR, HOUR), run(LOVER, 0, 0, HOUR, HOUR)];
  large.add(CHEF).add(LOVER);
  await enter();
  const assets = stage.entry.getManager(AssetsManager) ?? expect.fail();
  const { loadSpineAsync } = assets;
  let finishDownload = () => {};
  const download = new Promise<void>((resolve) => (finishDownload = resolve));
  // Delays each further skeleton until the test releases it. `call` is needed because the method
  // was taken off its object and would lose `this`.
  assets.loadSpineAsync = (path) => download.then(() => loadSpineAsync.call(assets, path));
  const isVisible = () => layer.center_button?.active;
  expect(isVisible()).toBe(true);
  // The choice moves from CHEF to LOVER, whose skeleton is still on its way. The button must be
  // hidden until it arrives, so that it does not show the old picture for the new event.
  large.delete(CHEF);
  await show();
  expect(isVisible()).toBe(false);
  finishDownload();
  await stage.seconds(0.1);
  expect(isVisible()).toBe(true);
});
