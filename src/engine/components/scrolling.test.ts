/*
 * Checks dragging, swiping, the mouse wheel, page turning and `scrollTo()` on lists built by
 * `list()`. A simulated finger moves in steps with a frame after each, because the speed at
 * release depends on the time between moves. Listeners put each scroll event into `heard`, and
 * tests empty it after their setup to count only what follows. Offsets grow when content moves up
 * or left, and a drag loses its first 10 units before the list follows.
 */
import { beforeEach, expect, test } from 'vitest';
import { HeadlessHost } from '#hosts/headless/HeadlessHost';
import { engine } from '../Engine';
import { Node } from '../Node';
import { TouchEvent } from '../Touches';
import { Button, CLICK } from './Button';
import { PageView } from './PageView';
import { ScrollEvent, ScrollView } from './ScrollView';
import { scrollListAt } from './scrollListAt';

let heard: string[] = [];

function add(parent: Node, name: string, width: number, height: number): Node {
  const node = new Node(name);
  node.size = { width, height };
  parent.addChild(node);
  return node;
}

/** Creates a scroll view of 400 x 400 with its centre at (300, 300), and content of the given size. */
function list<T extends ScrollView>(type: new () => T, width: number, height: number): { view: T; content: Node } {
  const node = add(engine.root, 'list', 400, 400);
  node.position = { x: 300, y: 300 };
  const content = add(node, 'content', width, height);
  const view = node.addComponent(type);
  // Records the events under their own names, so `counts()` can find them.
  for (const event of Object.values(ScrollEvent)) node.on(event, () => heard.push(event));
  view.content = content;
  return { view, content };
}

/**
 * Uses the same id for each touch, so later moves and ends belong to the finger that started.
 */
const at = (x: number, y: number) => ({ id: 0, location: { x, y }, screen: { x, y } });

/** Drags over several frames, so that the finger has a speed. */
function drag(dx: number, dy: number, frames = 5, release = true): void {
  engine.touches.start(at(300, 300));
  for (let step = 1; step <= frames; step++) {
    engine.touches.move(at(300 + (dx * step) / frames, 300 + (dy * step) / frames));
    engine.step(1 / 60);
  }
  if (release) engine.touches.end(at(300 + dx, 300 + dy));
}

const run = (seconds: number) => {
  for (let time = 0; time < seconds; time += 1 / 60) engine.step(1 / 60);
};
/**
 * Gives one number per event, in the order in which `ScrollEvent` declares them.
 */
const counts = () => Object.values(ScrollEvent).map((event) => heard.filter((each) => each === event).length);

beforeEach(() => {
  engine.boot(new HeadlessHost(true));
  heard = [];
});

test('continues after a swipe, slows down and stops, and sends each event once', () => {
  const { view } = list(ScrollView, 400, 3000);
  void view.scrollTo({ y: 0 });
  // The range is the content height minus the view height: 3000 - 400 = 2600. Without a duration,
  // `scrollTo()` takes effect at once.
  expect([view.offset.y, view.maxOffset.y]).toEqual([0, 2600]);
  heard = [];
  drag(0, 100);
  const released = view.offset.y;
  run(3);
  // The finger moved by 100, and the first 10 units only decided that this is a drag.
  expect(released).toBeCloseTo(90);
  expect(view.offset.y).toBeGreaterThan(300);
  expect(view.offset.y).toBeLessThan(1200);
  expect([view.isScrolling, counts()[0], counts()[2]]).toEqual([false, 1, 1]);
});

test('scrolls the innermost list that is not completely visible with the mouse wheel', () => {
  const { view, content } = list(ScrollView, 400, 3000);
  void view.scrollTo({ y: 0 });
  const strip = add(content, 'strip', 400, 3000).addComponent(ScrollView);
  strip.content = add(strip.node, 'cells', 400, 100);
  const turn = (by: number) => {
    scrollListAt({ x: 300, y: 300 }, { x: 0, y: by });
    // The second turn comes before any frame. It must add to the target of the first, not to the
    // current offset, or the list would end at 100 instead of 200.
    scrollListAt({ x: 300, y: 300 }, { x: 0, y: by });
    run(0.5);
  };
  turn(100);
  // The cells are lower than the strip, so the strip has nothing to scroll and leaves the wheel to
  // the outer list.
  expect(view.offset.y).toBeCloseTo(200);
  [strip.horizontal, strip.vertical] = [true, false];
  strip.content.size = { width: 1000, height: 100 };
  void strip.scrollTo({ x: 0 });
  turn(100);
  // The strip can now scroll by 1000 - 400 = 600, but only sideways. The vertical wheel moves it
  // along x, and the outer list stays where it was.
  expect([view.offset.y, strip.offset.x].map(Math.round)).toEqual([200, 200]);
});

test('resists when it is dragged over its end, and moves back', () => {
  const { view } = list(ScrollView, 400, 1000);
  void view.scrollTo({ y: 0 });
  drag(0, -200);
  // Without resistance the offset would be about -190.
  expect(view.offset.y).toBeLessThan(-60);
  expect(view.offset.y).toBeGreaterThan(-200);
  run(1.5);
  expect([view.offset.y, view.isScrolling]).toEqual([0, false]);
});

test('moves back when the content becomes smaller, but not along an axis without scrolling', () => {
  const { view, content } = list(ScrollView, 360, 1000);
  void view.scrollTo({ x: 0, y: 600 });
  drag(0, 60);
  run(2);
  content.height = 500;
  run(0.1);
  // The new end is 500 - 400 = 100. Along x the content is narrower than the view and stays
  // centred, which gives an offset of (360 - 400) / 2 = -20.
  expect([view.offset, content.x]).toEqual([{ x: -20, y: 100 }, 0]);
});

test('sends a scroll event when the view becomes larger', () => {
  const { view } = list(ScrollView, 400, 3000);
  // With the anchor at the top, the view grows downwards and the offset stays 0. The event is
  // still needed, since more of the content is visible.
  view.node.anchorY = 1;
  void view.scrollTo({ y: 0 });
  run(0.1);
  heard = [];
  view.node.height = 600;
  run(0.1);
  expect([view.offset.y, ...counts()]).toEqual([0, 0, 1, 0]);
});

test('cancels the press of a button inside only for a drag in the direction of the list', () => {
  const { view, content } = list(ScrollView, 400, 3000);
  // The button is so large that the finger stays on it in each drag. A lost click therefore comes
  // from the list and not from leaving the button.
  const button = add(content, 'button', 3000, 3000);
  button.addComponent(Button);
  let clicks = 0;
  let cancels = 0;
  button.on(CLICK, () => clicks++);
  button.on(TouchEvent.Cancel, () => cancels++);
  const before = view.offset.y;
  drag(0, 8);
  drag(100, 0);
  // 8 units are too short for a drag, and the list does not scroll sideways, so both touches
  // remain clicks.
  expect([clicks, cancels, view.offset.y, heard]).toEqual([2, 0, before, []]);
  drag(0, 60);
  expect([clicks, cancels]).toEqual([2, 1]);
  // A tap on a fast moving list stops the list and does not press the button.
  engine.touches.start(at(300, 300));
  engine.touches.end(at(300, 300));
  expect([clicks, view.isScrolling]).toEqual([2, false]);
});

test('limits scrollTo() to the content, and resolves it when a touch or another call stops it', async () => {
  const { view } = list(ScrollView, 400, 1000);
  const far = view.scrollTo({ y: 5000 }, 0.2);
  run(0.3);
  expect([await far, view.offset.y]).toEqual(['finished', 600]);
  const first = view.scrollTo({ y: 0 }, 1);
  run(0.1);
  const second = view.scrollTo({ y: 100 }, 1);
  run(0.1);
  engine.touches.start(at(300, 300));
  // The second call stops the first, and the touch stops the second.
  expect(await Promise.all([first, second])).toEqual(['stopped', 'stopped']);
});

test.each([
  ['long drag', -150, 20, 1],
  ['short fast drag', -40, 3, 1],
  ['short slow drag', -40, 60, 0],
  ['drag back on the first page', 150, 20, 0],
])('turns the page if the drag is long or fast: %s', (_what, dx, frames, page) => {
  const { view, content } = list(PageView, 0, 400);
  content.anchorX = 0;
  for (const name of ['a', 'b', 'c']) add(content, name, 400, 400);
  heard = [];
  drag(dx, 0, frames);
  // The page is still moving to its place after the release, so the end is not reported yet.
  expect(counts()[2]).toBe(0);
  run(1);
  // The left edge of the view is at -200, and each page moves the content by another 400.
  expect([view.currentPage, Math.round(content.x), counts()[2]]).toEqual([page, -200 - page * 400, 1]);
});

test('can set currentPage in a listener of "scroll-ended"', () => {
  const { view, content } = list(PageView, 0, 400);
  for (const name of ['a', 'b', 'c']) add(content, name, 400, 400);
  view.currentPage = 1;
  view.node.on(ScrollEvent.Ended, () => {
    // Setting the page here must not start an endless chain of end events.
    view.currentPage = 1;
  });
  drag(-150, 0);
  run(1);
  drag(-150, 0, 5, false);
  // The listener has brought the list back from the next page to offset 400. The new drag adds 150
  // - 10.
  expect(view.offset.x).toBeCloseTo(540);
});

test('does not continue if the finger rested before it was lifted, and scrollTo() ends a drag', async () => {
  const { view } = list(ScrollView, 400, 3000);
  void view.scrollTo({ y: 0 });
  drag(0, 200, 5, false);
  // The finger rests for longer than the time that counts for its speed, so the release gives no
  // swing.
  run(0.2);
  engine.touches.end(at(300, 500));
  run(0.5);
  expect(view.offset.y).toBeCloseTo(190);
  drag(0, 100, 5, false);
  const away = view.scrollTo({ y: 1000 }, 0.1);
  run(0.05);
  // The finger is still down, but `scrollTo()` has ended its drag. This move must not pull the
  // list away from its target.
  engine.touches.move(at(300, 300));
  run(0.2);
  engine.touches.end(at(300, 300));
  expect([await away, view.offset.y, view.isScrolling]).toEqual(['finished', 1000, false]);
});

test('scrolls either a list or the pages inside it, depending on the direction of the drag', () => {
  const { view: outer, content } = list(ScrollView, 400, 2000);
  void outer.scrollTo({ y: 0 });
  const node = add(content, 'pages', 400, 2000);
  const row = add(node, 'row', 0, 2000);
  const inner = node.addComponent(PageView);
  inner.content = row;
  // Each touch starts on a button, so the button, the pages and the outer list all compete for it.
  for (const name of ['a', 'b']) add(row, name, 400, 2000).addComponent(Button);
  drag(-200, 30);
  run(1);
  // The larger part of the movement decides: 200 sideways against 30 upwards turns the page and
  // leaves the outer list at 0.
  expect([inner.currentPage, outer.offset.y]).toEqual([1, 0]);
  drag(30, 200);
  run(0.1);
  expect([inner.currentPage, outer.offset.y > 150]).toEqual([1, true]);
});
