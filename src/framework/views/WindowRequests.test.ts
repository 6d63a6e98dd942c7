import { beforeEach, expect, test } from 'vitest';
import { engine } from '#engine/Engine';
import { ZERO } from '#engine/math';
import { node, part } from '#engine/prefab/builder';
import { Stage } from '#hosts/headless/Stage';
import { ViewAnimation, ViewLayer } from '../FrameworkDefine';
import { delayPromise } from '../GameUtils';
import { registerClass, registerLazyClasses } from '../registry';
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
let screens = 0;

/** A window whose code is on its way for a second. */
function slowWindow(name: string, viewLayer = ViewLayer.Content, showMask = true): BaseViewController {
  const className = `Slow${String.fromCharCode(65 + screens++)}View`;
  class Controller extends BaseViewController {
    override viewDidAppear = () => void heard.push(`${name} there`);
    override viewDidDisappear = () => void heard.push(`${name} gone`);
  }
  class View extends BaseView {
    viewPrefabDirectory = () => 'test';
  }
  registerClass(`${className}Controller`)(Controller);
  registerLazyClasses({ [className]: () => delayPromise(1).then(() => void registerClass(className)(View)) });
  const template = className.replace(/[A-Z]/g, (letter) => `_${letter.toLowerCase()}`).slice(1);
  const options = part(ViewOptions, { viewLayer, showMask, viewAnimation: ViewAnimation.Pop });
  stage.prefab(`test/${template}`, node(template, {}, [options]));
  return stage.controller(Controller);
}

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
  ['nothing else happens', () => {}, ['map there']],
  ['the player touches something that opens nothing', () => stage.tap(), ['map there']],
  ['the page changes', () => views.windowRequests.cancelAll(), []],
  ['a later touch asks for another window', () => touch(() => shop.showView()), ['shop there']],
  ['another window opens by itself', () => shop.showView(), ['map there', 'shop there']],
  ['it is closed before it came', () => map.hideView(), []],
  [
    'the page changes, and he touches it there, too',
    async () => {
      views.windowRequests.cancelAll();
      await stage.seconds(0.1);
      touch(() => map.showView());
    },
    ['map there'],
  ],
])('a window comes while its player waits for it: %s', async (_case, next, comes) => {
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
  expect([heard.length, views.showingMaskCount]).toEqual([comes.length * 2, 0]);
});

test.each([
  { what: 'a window that opens by itself', isTouched: false, layer: ViewLayer.Content },
  { what: 'a reward above all pages', isTouched: true, layer: ViewLayer.Popup },
])('$what comes on any page', async ({ isTouched, layer }) => {
  const window = slowWindow('map', layer);
  if (isTouched) stage.tap();
  window.showView();
  await stage.seconds(0.3);
  views.windowRequests.cancelAll();
  await stage.seconds(3);
  expect(heard).toEqual(['map there']);
});

test('what a page brings along does not follow its player, and keeps away nothing that he has asked for', async () => {
  touch(() => map.showView());
  await stage.seconds(0.3);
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

test('a window that follows one that closes belongs to the touch that has closed it', async () => {
  shop.showView();
  await stage.seconds(2);
  touch(() => shop.hideView(() => map.showView()));
  await stage.seconds(0.7);
  views.windowRequests.cancelAll();
  await stage.seconds(2);
  expect(heard).toEqual(['shop there', 'shop gone']);
});

test('what is asked for while it closes is called off like what is on its way', async () => {
  map.showView();
  await stage.seconds(2);
  map.hideView();
  await stage.seconds(0.05);
  let answers = 0;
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

test.each([
  { what: 'comes', isCalledOff: false, ended: [false, false, true] },
  { what: 'is called off', isCalledOff: true, ended: [false, true, true] },
])(
  'whoever waits for a window that he has opened while it closed waits for his own: it $what',
  async ({ isCalledOff, ended }) => {
    // Some do not tell when they have opened.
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

test('news that a later touch brings takes no place of what its player waits for', async () => {
  const news = slowWindow('news', ViewLayer.Content, false);
  news.showView();
  await stage.seconds(2);
  news.hideView();
  touch(() => map.showView());
  await stage.seconds(0.3);
  touch(() => news.showView());
  await stage.seconds(2);
  expect(heard).toEqual(['news there', 'news gone', 'news there', 'map there']);
});

test('the last of several touches between two frames decides which window comes', async () => {
  touch(() => map.showView());
  touch(() => shop.showView());
  await stage.seconds(3);
  expect(heard).toEqual(['shop there']);
  shop.hideView();
  touch(() => map.showView());
  touch(() => views.windowRequests.cancelAll());
  await stage.seconds(3);
  expect(heard).toEqual(['shop there', 'shop gone']);
});

test.each([
  { when: 'alone', isHeld: false },
  { when: 'while another finger rests on the screen', isHeld: true },
])('one touch may change the page and ask for a window on the new one, $when', async ({ isHeld }) => {
  if (isHeld) engine.touches.start({ id: 2, location: ZERO, screen: ZERO });
  touch(() => {
    map.showView();
    // Masks do this.
    engine.touches.cancelAll();
    views.windowRequests.cancelAll();
  });
  await stage.seconds(3);
  expect(heard).toEqual(['map there']);
});

test.each([
  { another: 'never', comes: ['map there'] },
  { another: 'before it goes on', after: 0.3, comes: ['shop there'] },
  { another: 'while its window is on its way', after: 1, comes: ['shop there'] },
])('what a touch goes on with after waiting belongs to it; another one came $another', async ({ after, comes }) => {
  touch(() => {
    const goOn = captureTouch();
    void delayPromise(0.8).then(() => goOn(() => map.showView()));
  });
  await stage.seconds(after ?? 0);
  if (after) touch(() => shop.showView());
  await stage.seconds(3);
  expect(heard).toEqual(comes);
});
