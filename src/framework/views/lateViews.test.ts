/*
 * Tests views whose class is registered only after an asynchronous download. `lateScreen` gives
 * each test a fresh controller, a lazy class and a prefab, and the test replaces `download` to
 * decide when the code arrives, or whether it does. Steps of the stage then let the pending loads
 * proceed. `heard` collects in one list the arguments of `onOpen`, the answers to `showView`, the
 * view actions, the tips and the restart request, so one comparison checks both content and order.
 * `beforeEach` resets this shared state, but not `screens`, because names must stay unique across
 * tests.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { node, part } from '#engine/prefab/builder';
import { Stage } from '#hosts/headless/Stage';
import { AssetsManager } from '../assets/AssetsManager';
import { restartNeeded } from '../assets/downloadPart';
import { registerClass, registerLazyClasses } from '../classes/registry';
import { ViewAnimation } from '../constants/FrameworkDefine';
import { eventTracked } from '../hooks/trackEvent';
import { connectPorts } from '../host/ports';
import { BaseView } from './BaseView';
import { BaseViewController } from './BaseViewController';
import { registerPrefabFolders } from './prefabFolders';
import { TipsManager } from './TipsManager';
import { ViewAction, ViewManager } from './ViewManager';
import { ViewOptions } from './ViewOptions';
import './ViewAnimators';

let stage: Stage;
/**
 * The callbacks push to whatever array this variable holds at that moment, so a test can assign a
 * new array to drop earlier entries while callbacks are still pending.
 */
let heard: unknown[];
let requests: number;
/** Simulates the download of the view's code. */
let download: () => Promise<void>;
let isOnline: boolean;
let screens = 0;

/** Creates a controller whose view is downloaded later. Each one gets a new name, because classes stay registered. */
function lateScreen(viewAnimation = ViewAnimation.Default): BaseViewController {
  // 65 is the code of "A", so the names run LateAView, LateBView and so on. The counter yields
  // letters for the first 26 calls, and the template name below relies on capital letters.
  const name = `Late${String.fromCharCode(65 + screens++)}View`;
  class Controller extends BaseViewController {}
  class View extends BaseView {
    override viewPrefabDirectory = () => 'gameassets/late';
    override onOpen = (arg?: unknown) => void heard.push(arg);
  }
  registerClass(`${name}Controller`)(Controller);
  registerLazyClasses({
    [name]: async () => {
      // Counts before the download, so failed attempts are included and `download` can already
      // read the number of its own attempt.
      requests++;
      // Reads `download` only now, so a test may replace it after creating the controller. If it
      // rejects, the class below is not registered.
      await download();
      registerClass(name)(View);
    },
  });
  registerPrefabFolders({ [name]: 'gameassets/late' });
  // Turns the class name into the prefab's name: LateAView becomes "_late_a_view", and `slice`
  // removes the leading underscore.
  const template = name.replace(/[A-Z]/g, (letter) => `_${letter.toLowerCase()}`).slice(1);
  stage.prefab(`gameassets/late/${template}`, node(template, {}, [part(ViewOptions, { viewAnimation })]));
  const controller = stage.controller(Controller);
  // Records each action by its enum name, for example "Show" or "ShowFail", in the same list as
  // the arguments and answers.
  stage.entry
    .getManager(ViewManager)
    ?.observeOnViewAction(controller, (_controller, action) => heard.push(ViewAction[action]));
  return controller;
}

beforeEach(() => {
  stage = new Stage();
  heard = [];
  requests = 0;
  download = async () => {};
  isOnline = true;
  // Reads `isOnline` at each request, so a test can go offline after this setup. Offline, every
  // text request is rejected.
  connectPorts({ text: async (url) => (isOnline ? url : Promise.reject(new Error('offline'))) });
  restartNeeded.attach('CommonViewController', () => heard.push('restart'));
  if (TipsManager.instance) TipsManager.instance.show = (text) => heard.push(text);
});

test('downloads a view once for several calls, and uses the last argument', async () => {
  // A placeholder until `download` is called. Only then does `arrive` become the function that
  // settles the promise, so frames must pass before it is called.
  let arrive = () => {};
  download = () => new Promise((resolve) => (arrive = resolve));
  const controller = lateScreen();
  controller.showView('first', () => heard.push('answered'));
  controller.showView('second', () => heard.push('answered'));
  await stage.frames(3);
  // `isViewVisible` is already true although no view exists yet: it tells what was requested, not
  // what is on the screen.
  expect([heard, controller.getView(), controller.isViewVisible]).toEqual([[], undefined, true]);
  arrive();
  await stage.frames(3);
  // Only the second argument reaches `onOpen`, but both callbacks are answered, and a single
  // request served both calls.
  expect([heard, requests]).toEqual([['second', 'answered', 'answered', 'Show'], 1]);
  expect(controller.getView()?.isActive()).toBe(true);
});

test.each<{ way: string; open: (views: ViewManager, controller: BaseViewController) => unknown; hasCode: boolean }>([
  { way: 'shown', open: (_views, controller) => controller.showView(), hasCode: true },
  { way: 'shown without success', open: (_views, controller) => controller.showView(), hasCode: false },
  {
    way: 'loaded in advance',
    // `holdTemplate` resolves to a function that ends the hold. Calling it at once leaves nothing
    // held, so the prefab can be released at the end of the test.
    open: async (views, controller) => (await views.holdTemplate(controller))(),
    hasCode: true,
  },
])('loads the prefab together with the code of a view that is $way, and releases it', async ({ open, hasCode }) => {
  const assets = stage.entry.getManager(AssetsManager) ?? expect.fail();
  const [loads, releases] = [vi.spyOn(assets, 'loadPrefabAsync'), vi.spyOn(assets, 'releaseAsset')];
  let arrive = () => {};
  // Each call creates a new promise and points `arrive` at it, so the second round of the loop
  // below settles the second request. If the code has arrived, the second `arrive` does nothing,
  // because a settled promise ignores it.
  download = () =>
    new Promise((resolve, reject) => (arrive = () => (hasCode ? resolve() : reject(new Error('The code is lost.')))));
  const controller = lateScreen();
  open(stage.entry.getManager(ViewManager) ?? expect.fail(), controller);
  await stage.frames(3);
  // The code is still pending here, so a load at this point proves that the prefab does not wait
  // for it.
  expect(loads).toHaveBeenCalledOnce();
  // After a failure, the code is requested a second time.
  for (const _ of [1, 2]) {
    arrive();
    await stage.frames(3);
  }
  expect(controller.getView() !== undefined).toBe(hasCode);
  controller.destroyView();
  await stage.frames(3);
  // Compares paths and order: each loaded prefab must be released once, also when the code never
  // arrived.
  expect(releases.mock.calls).toEqual(loads.mock.calls.map(([path]) => [path, 'prefab']));
});

test('reports the start and the end of a prefab download, but not of the code download', async () => {
  const assets = stage.entry.getManager(AssetsManager) ?? expect.fail();
  // Makes the prefab count as remote. The expected events below contain its path only, so an event
  // for the code would fail the test.
  vi.spyOn(assets, 'isLocalAsset').mockReturnValue(false);
  vi.spyOn(assets, 'isRemoteAsset').mockReturnValue(true);
  const events: unknown[] = [];
  eventTracked.attach('test', (name, { asset_path }) => events.push([name, asset_path]));
  const controller = lateScreen();
  controller.showView();
  await stage.frames(3);
  const path = controller.getView()?.viewPrefabPath;
  expect(events).toEqual([
    ['load_remote_asset_start', path],
    ['load_remote_asset_complete', path],
  ]);
});

test('starts no second download for a view that is being loaded', async () => {
  const controller = lateScreen();
  // With every load rejected, a second call could easily start another one. Both callers must
  // still be answered.
  const load = vi.spyOn(controller, 'vm_load').mockImplementation(() => Promise.reject(new Error('lost')));
  controller.showView('first', () => heard.push('answered'));
  controller.showView('second', () => heard.push('answered'));
  await stage.frames(3);
  expect(load).toHaveBeenCalledOnce();
  expect(heard.filter((each) => each === 'answered')).toHaveLength(2);
});

test('keeps a view closed that was hidden while its code was loading', async () => {
  const controller = lateScreen();
  controller.showView('unwanted');
  controller.hideView();
  await stage.frames(3);
  // The view exists by now, but it must not be active, because the later `hideView` outweighs the
  // earlier `showView`.
  expect(controller.getView()?.isActive()).toBe(false);
  controller.showView('wanted');
  await stage.frames();
  // The list ends with the argument of `onOpen` and then "Show", so the argument is the last entry
  // but one.
  expect([controller.getView()?.isActive(), heard.at(-2)]).toEqual([true, 'wanted']);
});

const hide = (controller: BaseViewController) => controller.hideView();
const destroy = (controller: BaseViewController) => controller.destroyView();

describe.each([
  { late: 'its code', isKnown: false },
  { late: 'its template', isKnown: true },
])('closed while $late is loading', ({ isKnown }) => {
  // Loads the view's code beforehand if it should be known, so that only the template is still
  // missing when `showView` is called. It returns without waiting for the opening, so the steps
  // run in the middle of it.
  const open = async () => {
    const controller = lateScreen();
    if (isKnown) await controller.vm_load();
    const never = vi.spyOn(controller, 'viewDidNotAppear');
    controller.showView('first', () => heard.push('answered'));
    return { controller, never };
  };

  test.each([
    { way: 'hidden', steps: [hide] },
    { way: 'destroyed', steps: [destroy] },
    { way: 'hidden and destroyed', steps: [hide, destroy] },
  ])('keeps a view closed that was $way, until it is shown again', async ({ steps }) => {
    for (const isWanted of [false, true]) {
      const { controller, never } = await open();
      // Drops what was heard during the opening. The pending "answered" still lands in the new
      // array.
      heard = [];
      for (const step of steps) step(controller);
      if (isWanted) controller.showView('again');
      await stage.frames(5);
      // The "answered" belongs to the first call, which gets its answer even though its argument
      // never reaches `onOpen`. The second call passes no callback.
      expect(heard).toEqual(isWanted ? ['again', 'answered', 'Show'] : ['answered', 'ShowFail']);
      // The first opening is reported as not having appeared exactly once, even if the view is
      // then shown again.
      expect(never.mock.calls).toEqual([['first']]);
      expect([controller.isViewVisible, controller.getView()?.isActive() ?? false]).toEqual([isWanted, isWanted]);
      expect(stage.entry.getManager(ViewManager)?.showingMaskCount).toBe(isWanted ? 1 : 0);
      controller.hideView();
      await stage.frames(5);
    }
  });
});

test('removes the mask of a destroyed view, and still opens a view that was shown during its closing', async () => {
  const views = stage.entry.getManager(ViewManager) ?? expect.fail();
  // The animation makes closing take time. With it, the single frame after `hideView` below ends
  // while the view is still closing.
  const controller = lateScreen(ViewAnimation.Scale);
  controller.showView('first');
  await stage.seconds(1);
  controller.destroyView();
  // Checked without waiting: the mask must be gone as soon as `destroyView` returns, not after an
  // animation.
  expect(views.showingMaskCount).toBe(0);
  controller.showView('second');
  await stage.seconds(1);
  controller.hideView();
  await stage.frames();
  controller.showView('third');
  controller.destroyView();
  await stage.seconds(1);
  // Destroying the open first view adds no "Hide". The second one is closed by `hideView`, which
  // does, and "third" opens after that although `destroyView` was called in between.
  expect(heard).toEqual(['first', 'Show', 'second', 'Show', 'Hide', 'third', 'Show']);
  expect([controller.getView()?.isActive(), views.showingMaskCount]).toEqual([true, 1]);
});

test('tells the player if there is no connection, and tries again with the next call', async () => {
  isOnline = false;
  download = () => Promise.reject(new Error('Failed to fetch dynamically imported module'));
  const controller = lateScreen();
  controller.showView('gift', () => heard.push('answered'));
  await stage.frames(3);
  // Offline, the download is not repeated: `requests` stays at 1, and the player gets a tip
  // instead of a restart request.
  expect([heard, requests]).toEqual([['answered', 'ShowFail', '网络开小差了，请检查后再试一次'], 1]);
  expect(controller.isViewVisible).toBe(false);
  heard = [];
  download = async () => {};
  controller.showView('gift');
  await stage.frames(3);
  expect(heard).toEqual(['gift', 'Show']);
});

test('repeats a failed download, and asks for a restart if the server no longer has the code', async () => {
  const gone = () => Promise.reject(new Error('404'));
  // `requests` is raised before this runs, so it is 1 during the first attempt, which fails, and 2
  // during the second, which succeeds.
  download = () => (requests === 1 ? gone() : Promise.resolve());
  lateScreen().showView('healed');
  await stage.frames(3);
  expect([heard, requests]).toEqual([['healed', 'Show'], 2]);
  heard = [];
  download = gone;
  lateScreen().showView('gone');
  await stage.frames(3);
  // Both attempts failed while the connection works, so a restart is requested and no tip is
  // shown. There is no "answered" because no callback was passed.
  expect(heard).toEqual(['ShowFail', 'restart']);
});
