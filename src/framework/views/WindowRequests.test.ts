/*
 * Checks which requested windows still open when the player touches something else, leaves the
 * page or closes a window before its code has loaded. `slowWindow` creates windows that need one
 * second to load, so a test can act in the middle of it, and `touch` makes a request part of a
 * tap. The controllers of these windows write to the shared list `heard`, which the tests compare
 * with the expected order of events. `beforeEach` has to create the stage before the windows,
 * because `slowWindow` adds their prefabs and controllers to the current stage.
 */
import { beforeEach, expect, test } from 'vitest';
import { engine } from '#engine/Engine';
import { ZERO } from '#engine/math';
import { node, part } from '#engine/prefab/builder';
import { Stage } from '#hosts/headless/Stage';
import { registerClass, registerLazyClasses } from '../classes/registry';
import { ViewAnimation, ViewLayer } from '../constants/FrameworkDefine';
import { delayPromise } from '../utils/GameUtils';
import { BaseView } from './BaseView';
import { BaseViewController } from './BaseViewController';
import { showAndWait } from './showAndWait';
import { ViewManager } from './ViewManager';
import { ViewOptions } from './ViewOptions';
import { captureTouch, runForPage } from './WindowRequests';
import './ViewAnimators';

let stage: Stage;
let views: ViewManager;
let map: BaseViewController;
let shop: BaseViewController;
let heard: string[];
/**
 * Not reset in `beforeEach`, so no two windows of this run register the same class name.
 */
let screens = 0;

/** Creates a window whose code takes one second to load. */
function slowWindow(name: string, viewLayer = ViewLayer.Content, showMask = true): BaseViewController {
  const className = `Slow${String.fromCharCode(65 + screens++)}View`;
  class Controller extends BaseViewController {
    override viewDidAppear = () => void heard.push(`${name} there`);
    override viewDidDisappear = () => void heard.push(`${name} gone`);
  }
  class View extends BaseView {
    override viewPrefabDirectory = () => 'test';
  }
  registerClass(`${className}Controller`)(Controller);
  // The controller class is registered at once, the view class only after the delay. So a window
  // can be requested, cancelled or hidden while its view class doesn't exist yet.
  registerLazyClasses({ [className]: () => delayPromise(1).then(() => void registerClass(className)(View)) });
  // `SlowAView` becomes `_slow_a_view`, and `slice` removes the first underscore, so the prefab is
  // at `test/slow_a_view`.
  const template = className.replace(/[A-Z]/g, (letter) => `_${letter.toLowerCase()}`).slice(1);
  const options = part(ViewOptions, { viewLayer, showMask, viewAnimation: ViewAnimation.Pop });
  stage.prefab(`test/${template}`, node(template, {}, [options]));
  return stage.controller(Controller);
}

/**
 * `ask` must run right after the tap, without an await between them. Otherwise its requests might
 * no longer count as part of this touch.
 */
const touch = (ask: () => unknown) => {
  stage.tap();
  ask();
};

beforeEach(() => {
  stage = new Stage();
  views = stage.entry.getManager(ViewManager) as ViewManager;
  heard = [];
  map = slowWindow('map');
  shop = slowWindow('shop');
});

test.each<[string, () => unknown, string[]]>([
  ['if nothing else happens', () => {}, ['map there']],
  ['if the player touches something that opens no window', () => stage.tap(), ['map there']],
  ['if the page changes', () => views.windowRequests.cancelAll(), []],
  ['if a later touch opens another window', () => touch(() => shop.showView()), ['shop there']],
  ['if another window opens automatically', () => shop.showView(), ['map there', 'shop there']],
  ['if it is closed while loading', () => map.hideView(), []],
  [
    'if the page changes, and the player opens it on the new page, too',
    async () => {
      views.windowRequests.cancelAll();
      await stage.seconds(0.1);
      touch(() => map.showView());
    },
    ['map there'],
  ],
])('opens the right windows after a slow download %s', async (_case, next, comes) => {
  // Counts two callers: the callback of `showView`, which comes once the window is open or
  // dropped, and `showAndWait`, which ends only when the window is gone. So an open window gives 1
  // and a dropped one 2.
  let waiters = 0;
  touch(() => {
    map.showView(undefined, () => waiters++);
    void showAndWait(map).then(() => waiters++);
  });
  await stage.seconds(0.3);
  await next();
  await stage.seconds(3);
  expect(heard).toEqual(comes);
  const isThere = comes.includes('map there');
  expect([map.isViewVisible, map.getView()?.isActive() ?? false, waiters]).toEqual([isThere, isThere, isThere ? 1 : 2]);
  map.hideView();
  shop.hideView();
  await stage.seconds(0.5);
  // Each window that was heard opening must also be heard closing, so two entries become four. A
  // dropped window adds none.
  expect([heard.length, views.showingMaskCount]).toEqual([comes.length * 2, 0]);
});

test.each([
  { what: 'an automatic window', isTouched: false, layer: ViewLayer.Content },
  { what: 'a reward above all pages', isTouched: true, layer: ViewLayer.Popup },
])('opens $what on any page', async ({ isTouched, layer }) => {
  const window = slowWindow('map', layer);
  if (isTouched) stage.tap();
  window.showView();
  await stage.seconds(0.3);
  views.windowRequests.cancelAll();
  await stage.seconds(3);
  expect(heard).toEqual(['map there']);
});

test("drops a page's own window when the page changes, and still opens a window that the player has requested", async () => {
  touch(() => map.showView());
  await stage.seconds(0.3);
  // Takes the current minimum as its touch number, which is the number of the touch that requested
  // `map`. It is equal, not higher, so `map` stays valid and both windows open.
  runForPage(() => shop.showView());
  await stage.seconds(2);
  expect(heard).toEqual(['map there', 'shop there']);
  const late = slowWindow('late');
  runForPage(() => late.showView());
  await stage.seconds(0.3);
  views.windowRequests.cancelAll();
  await stage.seconds(2);
  expect([heard.length, late.isViewVisible]).toEqual([2, false]);
});

test('drops a window that was to follow a closed one when the page changes', async () => {
  shop.showView();
  await stage.seconds(2);
  touch(() => shop.hideView(() => map.showView()));
  // Shorter than the one second that `map` needs to load, so `map` cannot have appeared when the
  // page changes.
  await stage.seconds(0.7);
  views.windowRequests.cancelAll();
  await stage.seconds(2);
  expect(heard).toEqual(['shop there', 'shop gone']);
});

test('drops a window that was requested while it was closing when the page changes', async () => {
  map.showView();
  await stage.seconds(2);
  map.hideView();
  await stage.seconds(0.05);
  let answers = 0;
  // The window is still closing here, so this request has to wait. Its callback must come exactly
  // once although the window never opens again.
  touch(() => map.showView(undefined, () => answers++));
  await stage.seconds(0.05);
  views.windowRequests.cancelAll();
  await stage.seconds(2);
  expect([heard, answers, map.isViewVisible, views.isShowing(map)]).toEqual([
    ['map there', 'map gone'],
    1,
    false,
    false,
  ]);
});

// `ended` tells whether `showAndWait` has returned shortly after the request, two seconds later,
// and after the last `hideView`. The first value is false in both cases: the end of the first
// opening must not count as the end of the second.
test.each([
  { what: 'opens', isCalledOff: false, ended: [false, false, true] },
  { what: 'is dropped', isCalledOff: true, ended: [false, true, true] },
])(
  'waits for the second opening if the window was still closing from the first: it $what',
  async ({ isCalledOff, ended }) => {
    // Ignores the callback, as some controllers do. `showAndWait` must work without it.
    map.showView = (arg) => views.showView(map, arg);
    map.showView();
    await stage.seconds(2);
    map.hideView();
    await stage.frames();
    const seen: boolean[] = [];
    let hasEnded = false;
    touch(() => void showAndWait(map).then(() => (hasEnded = true)));
    await stage.frames();
    seen.push(hasEnded);
    if (isCalledOff) views.windowRequests.cancelAll();
    await stage.seconds(2);
    seen.push(hasEnded);
    map.hideView();
    await stage.seconds(2);
    expect([...seen, hasEnded]).toEqual(ended);
  },
);

test('opens a requested window although a later touch has opened a view without a mask', async () => {
  const news = slowWindow('news', ViewLayer.Content, false);
  // Opens `news` once in advance, so its code is already loaded later and it appears before `map`,
  // which is still loading.
  news.showView();
  await stage.seconds(2);
  news.hideView();
  touch(() => map.showView());
  await stage.seconds(0.3);
  touch(() => news.showView());
  await stage.seconds(2);
  expect(heard).toEqual(['news there', 'news gone', 'news there', 'map there']);
});

test('opens the window of the last touch if several touches end between two frames', async () => {
  touch(() => map.showView());
  touch(() => shop.showView());
  await stage.seconds(3);
  expect(heard).toEqual(['shop there']);
  shop.hideView();
  touch(() => map.showView());
  // A touch that only changes the page. It raises the minimum to its own number, and the request
  // for `map` belongs to the touch before it, so `map` is dropped.
  touch(() => views.windowRequests.cancelAll());
  await stage.seconds(3);
  expect(heard).toEqual(['shop there', 'shop gone']);
});

test.each([
  { when: 'alone', isHeld: false },
  { when: 'while another finger rests on the screen', isHeld: true },
])('opens a window that was requested by the same touch as the new page, $when', async ({ isHeld }) => {
  if (isHeld) engine.touches.start({ id: 2, location: ZERO, screen: ZERO });
  touch(() => {
    map.showView();
    // Cancels all touches, like a mask that appears.
    engine.touches.cancelAll();
    // During a touch, the minimum becomes the number of this touch. The request for `map` has the
    // same number, and only lower ones are outdated, so it survives.
    views.windowRequests.cancelAll();
  });
  await stage.seconds(3);
  expect(heard).toEqual(['map there']);
});

// The step runs after 0.8 seconds and loading ends at about 1.8. A touch at 0.3 makes `goOn` skip
// the step. A touch at 1 comes when `map` is already requested, and cancels that request.
test.each([
  { another: 'if there is no other touch', comes: ['map there'] },
  { another: 'unless another touch comes before it continues', after: 0.3, comes: ['shop there'] },
  { another: 'unless another touch comes while its window is loading', after: 1, comes: ['shop there'] },
])('continues a touch after a delay, $another', async ({ after, comes }) => {
  touch(() => {
    const goOn = captureTouch();
    void delayPromise(0.8).then(() => goOn(() => map.showView()));
  });
  await stage.seconds(after ?? 0);
  if (after) touch(() => shop.showView());
  await stage.seconds(3);
  expect(heard).toEqual(comes);
});
