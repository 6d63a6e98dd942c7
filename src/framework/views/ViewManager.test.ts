/*
 * Follows views through loading, opening, covering, closing and destruction on a headless stage.
 * The sample view and its controller write each lifecycle call to `calls`, and most tests compare
 * that list or a part of it with the expected order. sample() registers the prefab, so a test that
 * does not call it first sees a failed load. Time passes only when a test awaits the stage, which
 * allows a test to act in the middle of an animation. The later tests add covering views, which
 * hide the nodes below them.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { Button } from '#engine/components/Button';
import { Label } from '#engine/components/Label';
import { SafeArea } from '#engine/components/SafeArea';
import { EngineEvent, engine } from '#engine/Engine';
import { Node } from '#engine/Node';
import { node, part } from '#engine/prefab/builder';
import { blankFrame, Stage } from '#hosts/headless/Stage';
import { AssetsManager } from '../assets/AssetsManager';
import { registerClass } from '../classes/registry';
import { ViewAnimation, ViewLayer } from '../constants/FrameworkDefine';
import { Entry } from '../Entry';
import { delayPromise } from '../utils/GameUtils';
import { PriceButton } from '../widgets/PriceButton';
import { BaseView } from './BaseView';
import { BaseViewController } from './BaseViewController';
import { blockInput } from './blockInput';
import { hideAndWait } from './hideAndWait';
import { isTapMeant } from './MaskManager';
import { NodeHolder } from './NodeHolder';
import { ViewAction, ViewManager } from './ViewManager';
import { ViewOptions } from './ViewOptions';
import './ViewAnimators';

const PATH = 'gameassets/sample/sample_view';
/**
 * Replaced before each test, and also within tests to look only at what follows.
 */
let calls: string[] = [];
let stage: Stage;
let controller: SampleViewController;
let views: ViewManager;

@registerClass('SampleView')
class SampleView extends BaseView {
  override viewPrefabDirectory = () => 'gameassets/sample';
  /**
   * Writes 'init late' if the node is already visible in the tree, so a list with 'init' also
   * proves that the view is set up before it can be seen.
   */
  override onInit = () => void calls.push(this.boundNode.activeInHierarchy ? 'init late' : 'init');
  /**
   * Without an argument this writes 'open undefined'.
   */
  override onOpen = (arg?: unknown) => void calls.push(`open ${arg}`);
  override onClose = () => void calls.push('close');
  override onDestroy = () => void calls.push('destroy');
  override onOpenAnimationComplete = () => void calls.push('animated');
}

@registerClass('SampleViewController')
class SampleViewController extends BaseViewController<SampleView> {
  override viewWillAppear = () => void calls.push('will appear');
  override viewDidAppear = () => void calls.push('did appear');
  override viewWillDisappear = () => void calls.push('will disappear');
  override viewDidDisappear = () => void calls.push('did disappear');
}

type Options = Partial<Pick<ViewOptions, 'viewAnimation' | 'destroyWhenClose' | 'destroyDelay' | 'showMask'>>;
/**
 * Registers the prefab under `PATH`, with a close button and a title. Calling it again supplies a
 * changed prefab for the next load. An empty `price` leaves out the buy button.
 */
function sample(options: Options = {}, price = '') {
  const close = node('close_btn', { size: [88, 88] }, [part(Button)]);
  const title = node('title', {}, [part(Label, { text: '恭喜获得' })]);
  const buy = node('buy_btn', {}, [part(PriceButton), part(Label, { text: price })]);
  stage.prefab(
    PATH,
    node(
      'sample_view',
      { size: [630, 400] },
      [part(ViewOptions, options), part(NodeHolder, { nodes: [close, title] })],
      [close, title, ...(price ? [buy] : [])],
    ),
  );
}

/**
 * Presses and releases within one frame at the current position of the button. Goes through the
 * touches of the engine, so the rules for ignored taps apply here too.
 */
const tapClose = () => {
  const at = controller.getView()?.getNodeWithName('close_btn')?.worldPosition ?? { x: 0, y: 0 };
  engine.touches.start({ id: 0, location: at, screen: at });
  engine.touches.end({ id: 0, location: at, screen: at });
};

beforeEach(() => {
  calls = [];
  stage = new Stage();
  views = stage.entry.getManager(ViewManager) as ViewManager;
  controller = stage.entry.addController(SampleViewController);
  controller.gm_init(views);
});

test('fills a view before it counts as opened, with and without an animation', async () => {
  const opened = ['init', 'open gift', 'will appear', 'animated', 'did appear', 'answered'];
  sample();
  controller.showView('gift', () => calls.push('answered'));
  // Nothing has happened yet, because the view opens only after its prefab has loaded.
  expect(calls).toEqual([]);
  await stage.frames();
  expect(calls).toEqual(opened);

  // Destroys the view so that the next showView() builds it from the new prefab with the
  // animation.
  controller.destroyView();
  calls = [];
  sample({ viewAnimation: ViewAnimation.Scale });
  controller.showView('gift', () => calls.push('answered'));
  // The opening takes 0.05 s of delay plus 0.2 and 0.15 s of scaling, so 0.4 s in all.
  await stage.seconds(0.5);
  expect(calls).toEqual(opened);
});

test('hides the view and its mask with the close button, and tells the observers', async () => {
  sample();
  const heard: string[] = [];
  views.observeOnViewAction('SampleView', (_controller, action) => heard.push(ViewAction[action]));
  controller.showView();
  // No touch has requested the window, so taps are ignored for its first half second.
  await stage.seconds(0.6);
  expect(views.showingMaskCount).toBe(1);
  calls = [];
  tapClose();
  await stage.seconds(0.3);
  expect(calls).toEqual(['will disappear', 'close', 'did disappear']);
  // The view is false here and not undefined: it is hidden, but still exists and can be shown
  // again.
  expect([heard, views.showingMaskCount, controller.getView()?.isActive()]).toEqual([['Show', 'Hide'], 0, false]);
});

test.each([true, false])(
  'ignores taps on what lies below for a moment after a view has closed (mask: %s)',
  async (showMask) => {
    sample({ showMask });
    controller.showView();
    await stage.seconds(0.6);
    expect(isTapMeant()).toBe(true);
    controller.hideView();
    // Taps stop counting in the same moment as the view closes, not only in the next frame. The
    // result must not depend on a mask, which is why both cases run.
    expect(isTapMeant()).toBe(false);
    await stage.seconds(0.6);
    expect(isTapMeant()).toBe(true);
  },
);

test('runs each handler of a button once, and closes the view even if one throws', async () => {
  sample();
  controller.showView();
  await stage.seconds(0.6);
  const view = controller.getView();
  const button = view?.getComponentWithName('close_btn', Button);
  const once = () => void calls.push('once');
  const broken = () => {
    throw new Error('A report did not go out.');
  };
  // `once` is added twice but must run once. `broken` stands before the handler that hides the
  // view, so its error must not keep the later ones from running.
  for (const handler of [once, once, broken, () => view?.viewController?.hideView(() => calls.push('hidden'))]) {
    view?.addClickEventListener(button, handler);
  }
  calls = [];
  tapClose();
  expect(calls).toEqual(['once', 'will disappear', 'close', 'did disappear', 'hidden']);
  // Removes the handlers added above. The view still closes below, because the close button has a
  // handler of its own, but 'once' and 'hidden' no longer appear.
  if (button) view?.removeClickEventListener(button);
  // Shown in the same frame as the last tap, so the window counts as requested by the player and
  // the next tap needs no waiting. The tap also finds the same window as before, so it is not
  // taken for a second half.
  controller.showView();
  calls = [];
  tapClose();
  expect(calls).toEqual(['will disappear', 'close', 'did disappear']);
});

test.each<[string, () => void]>([
  ['continues', () => {}],
  ['is stopped', () => engine.tweens.stopAllByTarget(controller.getView()?.boundNode ?? {})],
  ['ends with the view', () => controller.destroyView()],
])('calls back each hideView() of a closing view if its animation %s', async (_case, disturb) => {
  sample({ viewAnimation: ViewAnimation.Scale, destroyWhenClose: true });
  controller.showView();
  await stage.seconds(0.5);
  calls = [];
  controller.hideView(() => calls.push('first'));
  await stage.seconds(0.1);
  // The closing takes 0.35 s, so this call comes in the middle of it. It must not start a second
  // closing, but its callback must still run.
  controller.hideView(() => calls.push('second'));
  disturb();
  await stage.seconds(0.5);
  // The order is the same in all three cases: one closing, then both callbacks, then the
  // destruction.
  expect(calls).toEqual(['will disappear', 'close', 'did disappear', 'first', 'second', 'destroy']);
  // A disturbed closing must not leave the controller in a state in which it cannot open again.
  controller.showView('again');
  await stage.seconds(0.5);
  expect(calls).toContain('open again');
});

test('closes a view that is hidden during its opening, and calls back both', async () => {
  sample({ viewAnimation: ViewAnimation.MinScale });
  controller.showView('x', () => calls.push('answered'));
  // Two frames are only the beginning of an opening that takes 0.05 + 0.16 + 0.15 = 0.36 s.
  await stage.frames(2);
  controller.hideView(() => calls.push('hidden'));
  await stage.seconds(0.6);
  // The caller of showView() gets its answer although the view never counts as appeared, so 'did
  // appear' is missing from the list.
  expect(calls.filter((call) => ['answered', 'hidden', 'close', 'did appear'].includes(call))).toEqual([
    'answered',
    'close',
    'hidden',
  ]);
  expect([controller.getView()?.isActive(), views.showingMaskCount]).toEqual([false, 0]);
});

test('resolves hideAndWait() even if the view never opened', async () => {
  // Returns whether the promise has resolved after one frame, and whether it has half a second
  // later.
  const waited = async () => {
    let gone = false;
    void hideAndWait(controller).then(() => (gone = true));
    await stage.frames();
    const before = gone;
    await stage.seconds(0.5);
    return [before, gone];
  };
  // No prefab is registered yet. The first call waits while the load is still under way, the
  // second after it has failed, and both must resolve without a view.
  controller.showView();
  expect(await waited()).toEqual([true, true]);
  controller.showView();
  await stage.frames();
  expect(await waited()).toEqual([true, true]);
  // From here on the view exists, and its closing takes 0.35 s. So the promise is still open after
  // one frame and resolved after half a second.
  sample({ viewAnimation: ViewAnimation.Scale });
  controller.showView();
  await stage.seconds(0.5);
  expect(await waited()).toEqual([false, true]);
  controller.showView();
  await stage.seconds(0.5);
  // Here the closing has already begun, and hideAndWait() must wait for its end. The last call
  // finds the view closed and resolves at once.
  controller.hideView();
  expect(await waited()).toEqual([false, true]);
  expect(await waited()).toEqual([true, true]);
});

test('opens a view again after its closing animation', async () => {
  sample({ viewAnimation: ViewAnimation.Scale });
  controller.showView('first');
  await stage.seconds(0.5);
  controller.hideView();
  await stage.seconds(0.1);
  // Comes 0.1 s into the closing of 0.35 s. The request is kept until the closing has ended.
  controller.showView('second', () => calls.push('answered'));
  await stage.seconds(1);
  // The second opening starts only after 'did disappear', so the view is not filled with new data
  // while it is still closing.
  expect(calls.slice(-6)).toEqual([
    'did disappear',
    'open second',
    'will appear',
    'animated',
    'did appear',
    'answered',
  ]);
  expect(controller.getView()?.isActive()).toBe(true);
});

test.each([ViewAnimation.Scale, ViewAnimation.MinScale, ViewAnimation.Pop])(
  'keeps the size of the safe area at each opening (%s)',
  async (viewAnimation) => {
    const area = node('safe_area', {}, [part(SafeArea)]);
    stage.prefab(
      PATH,
      node('sample_view', {}, [part(ViewOptions, { viewAnimation }), part(NodeHolder, { nodes: [area] })], [area]),
    );
    // The second visit is the critical one. The closing animations end at a scale below 1, such as
    // 0.75, and an area measured at that scale would get a wrong size.
    for (let visit = 0; visit < 2; visit++) {
      controller.showView();
      await stage.seconds(0.6);
      expect(controller.getView()?.getNodeWithName('safe_area')?.size).toEqual(engine.screen.visibleSize);
      controller.hideView();
      await stage.seconds(0.6);
    }
  },
);

test('calls back all callers if the prefab is missing, and can try again', async () => {
  const heard: string[] = [];
  views.observeOnViewAction(controller, (_controller, action) => heard.push(ViewAction[action]));
  controller.showView('a', () => calls.push('a answered'));
  controller.showView('b', () => calls.push('b answered'));
  // Both requests share one failed load: each caller is answered, but the observer hears of the
  // failure only once.
  await stage.frames();
  expect([calls, heard]).toEqual([['a answered', 'b answered'], ['ShowFail']]);
  // The failure must not be remembered, so the same controller can load the prefab once it exists.
  sample();
  controller.showView('c');
  await stage.frames();
  expect(calls).toContain('open c');
});

test('releases a prefab once for each load', async () => {
  sample({ destroyWhenClose: true });
  const released = vi.spyOn(stage.entry.getManager(AssetsManager) ?? expect.fail(), 'releaseAsset');
  // Holds the prefab independently of the view. Together with showView() that makes two loads, so
  // two releases are due: one when the view is destroyed, one when `letGo` is called.
  const letGo = await views.holdTemplate(controller);
  controller.showView();
  controller.destroyView();
  await stage.frames();
  expect(released.mock.calls).toEqual([[PATH, 'prefab']]);
  letGo();
  expect(released.mock.calls).toEqual([
    [PATH, 'prefab'],
    [PATH, 'prefab'],
  ]);
});

test('destroys a closed view after its delay, unless it was shown again', async () => {
  sample({ destroyWhenClose: true, destroyDelay: 3 });
  controller.showView();
  await stage.seconds(0.3);
  controller.hideView();
  await stage.seconds(2);
  // Shown again 2 s into the delay of 3 s. After 2 more seconds the old delay would be over, so a
  // view that still exists proves that it was cancelled.
  controller.showView('again');
  await stage.seconds(2);
  expect(calls).not.toContain('destroy');
  controller.hideView();
  // Slightly longer than the delay, and this time nothing interrupts it.
  await stage.seconds(3.2);
  expect([calls.at(-1), controller.getView()]).toEqual(['destroy', undefined]);
});

test('creates a window again after its data has changed, but not while it is open', async () => {
  sample();
  // Closes and opens the window, and returns how many times a view has been created so far.
  const reopen = async () => {
    controller.hideView();
    await stage.seconds(0.3);
    controller.showView();
    await stage.seconds(0.3);
    return calls.filter((call) => call === 'init').length;
  };
  controller.showView();
  await stage.seconds(0.3);
  // The window is open, so it is only marked: neither this call nor another showView() destroys
  // it.
  views.renewWindows();
  controller.showView();
  expect(calls).not.toContain('destroy');
  // The first reopening creates the window again and makes the count 2. The second uses that
  // window, so the count stays 2.
  expect([await reopen(), await reopen()]).toEqual([2, 2]);
});

// An open window closes if it shows a price in yuan, because that price may be out of date.
// Without a yuan sign, or with `showsNewPrices` set, it stays open together with its mask.
test.each([
  ['closes', 'yuan', '全都要 ￥6', false],
  ['keeps', 'diamonds', '6', false],
  ['keeps', 'yuan that it updates itself', '￥6', true],
])('%s an open window with a price in %s when the tables have changed', async (result, _, price, showsNewPrices) => {
  sample({}, price);
  controller.showView();
  await stage.seconds(0.3);
  Object.assign(controller.getView() ?? {}, { showsNewPrices });
  views.renewWindows();
  await stage.seconds(0.3);
  expect([controller.getView()?.isActive(), views.showingMaskCount]).toEqual(
    result === 'keeps' ? [true, 1] : [false, 0],
  );
});

test('keeps no delay of a view that was destroyed during its closing animation', async () => {
  sample({ viewAnimation: ViewAnimation.Scale, destroyWhenClose: true, destroyDelay: 3 });
  controller.showView();
  await stage.seconds(0.6);
  controller.hideView();
  // Destroys the view before its closing animation has ended, so the delay of 3 s must not begin
  // or must be dropped.
  controller.destroyView();
  // Makes the next load take 4 s. A delay left from the first view would run out during this time
  // and hit the new request, so the view would not be open after 5 s.
  vi.spyOn(controller, 'vm_load').mockReturnValueOnce(delayPromise(4));
  controller.showView('again');
  await stage.seconds(5);
  expect(controller.getView()?.isActive()).toBe(true);
});

test('releases a prefab that was loaded in advance, even if the view was destroyed meanwhile', async () => {
  sample();
  const released = vi.spyOn(stage.entry.getManager(AssetsManager) ?? expect.fail(), 'releaseAsset');
  const held = views.holdTemplate(controller);
  // The load is still under way here. The holder must still get a working release function, and
  // the prefab must be released exactly once, not also by the destruction.
  controller.destroyView();
  (await held)();
  expect(released.mock.calls).toEqual([[PATH, 'prefab']]);
});

test('leaves no nodes, listeners, timers or tweens after 200 openings', async () => {
  sample({ viewAnimation: ViewAnimation.MinScale, destroyWhenClose: true });
  const count = () => {
    let nodes = 0;
    let listeners = 0;
    // Visits the whole tree, so listeners on nodes outside the view count as well.
    engine.root.walk((each) => {
      nodes++;
      listeners += each.listenerCount;
    });
    return { nodes, listeners, timers: engine.scheduler.count, tweens: engine.tweens.count };
  };
  const round = async () => {
    controller.showView();
    await stage.seconds(0.5);
    tapClose();
    await stage.seconds(0.6);
  };
  // The first round may create things that stay, so counting starts after it. From then on each
  // round must leave the numbers as they were.
  await round();
  const before = count();
  for (let opening = 0; opening < 200; opening++) await round();
  expect(count()).toEqual(before);
  expect(Entry.instance).toBe(stage.entry);
});

/**
 * The covering views have classes and prefabs of their own, so they can be open together with the
 * sample view. They inherit its lifecycle methods and therefore write to `calls` too, but their
 * controllers do not.
 */
@registerClass('CoverView')
class CoverView extends SampleView {}
@registerClass('CoverViewController')
class CoverViewController extends BaseViewController<CoverView> {}
@registerClass('OtherCoverView')
class OtherCoverView extends SampleView {}
@registerClass('OtherCoverViewController')
class OtherCoverViewController extends BaseViewController<OtherCoverView> {}

test('shows covered nodes again after the last covering view, but not a view that was closed below', async () => {
  sample();
  for (const name of ['cover_view', 'other_cover_view']) {
    stage.prefab(`gameassets/sample/${name}`, node(name, {}, [part(ViewOptions, {})]));
  }
  const covers = [CoverViewController, OtherCoverViewController].map((Controller) => {
    const cover = stage.entry.addController(Controller);
    cover.gm_init(views);
    return cover;
  });
  const below = new Node('below');
  Entry.instance?.viewContainerForLayer(ViewLayer.Root).addChild(below);
  controller.showView();
  await stage.seconds(0.3);
  for (const cover of covers) {
    cover.showView();
    await stage.seconds(0.3);
    // Both covers hide what lies below them, so the lower nodes are hidden for two reasons at
    // once.
    views.hideUINodesBelow(cover);
  }
  expect([controller.getView()?.isActive(), below.activeInHierarchy]).toEqual([false, false]);
  calls = [];
  // Closes the sample view while it is covered. It must still run its closing calls, and must be
  // forgotten as something to show again.
  controller.hideView();
  await stage.seconds(0.3);
  expect(calls).toContain('close');
  covers[0]?.hideView();
  await stage.seconds(0.3);
  // The second cover is still open, so closing the first must not reveal anything yet.
  expect(below.activeInHierarchy).toBe(false);
  covers[1]?.hideView();
  await stage.seconds(0.3);
  expect([controller.getView()?.isActive(), below.activeInHierarchy]).toEqual([false, true]);
});

// Whether the node is active says the wrong thing in both cases. During the closing it is still
// active although the window is on its way out, and during the opening delay it is inactive
// although the window should be open.
test.each([
  { way: 'out', isOpen: false },
  { way: 'in', isOpen: true },
])('restores a window that was covered during its animation ($way) as open: $isOpen', async ({ isOpen }) => {
  sample({ viewAnimation: ViewAnimation.Scale });
  stage.prefab('gameassets/sample/cover_view', node('cover_view', {}, [part(ViewOptions, {})]));
  const cover = stage.entry.addController(CoverViewController);
  cover.gm_init(views);
  controller.showView();
  cover.showView();
  if (!isOpen) {
    await stage.seconds(1);
    controller.hideView();
  }
  // Shorter than the opening delay of 0.05 s and the closing time of 0.35 s, so the cover comes in
  // the middle of either.
  await stage.seconds(0.03);
  views.hideUINodesBelow(cover);
  await stage.seconds(1);
  expect(controller.getView()?.isActive()).toBe(false);
  cover.hideView();
  await stage.seconds(1);
  expect(controller.getView()?.isActive()).toBe(isOpen);
});

test('shows the nodes below a screenshot again if the graphics card has lost it', async () => {
  stage.prefab('gameassets/sample/cover_view', node('cover_view', {}, [part(ViewOptions, { showSnapshot: true })]));
  // Supplies a picture for the screenshot, so that the nodes below can be replaced by it.
  if (stage.entry.screen) stage.entry.screen.capture = () => blankFrame('screen');
  const cover = stage.controller(CoverViewController);
  const below = new Node('below');
  Entry.instance?.viewContainerForLayer(ViewLayer.Root).addChild(below);
  cover.showView();
  await stage.seconds(1);
  const picture = () => engine.root.find('snapshot')?.active;
  expect([below.activeInHierarchy, picture()]).toEqual([false, true]);
  // Without its picture the snapshot cannot stand in for the nodes below, so they must return at
  // once, while the cover is still open.
  engine.events.emit(EngineEvent.CapturesLost);
  expect([below.activeInHierarchy, picture()]).toEqual([true, false]);
});

test('waits for the end of blockInput() before it hides the nodes below a screenshot', async () => {
  stage.prefab('gameassets/sample/cover_view', node('cover_view', {}, [part(ViewOptions, { showSnapshot: true })]));
  const cover = stage.entry.addController(CoverViewController);
  cover.gm_init(views);
  const below = new Node('below');
  Entry.instance?.viewContainerForLayer(ViewLayer.Root).addChild(below);
  let end = () => {};
  // Keeps the input blocked until the test calls `end`, which the promise sets to its own resolve
  // function.
  const show = blockInput(() => new Promise<void>((done) => (end = done)));
  cover.showView();
  await stage.seconds(0.3);
  // The cover is open, but what lies below must stay visible as long as the blocking action runs.
  expect([cover.getView()?.isActive(), below.activeInHierarchy]).toEqual([true, true]);
  end();
  await show;
  expect(below.activeInHierarchy).toBe(false);
});
