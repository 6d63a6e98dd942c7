/*
 * Checks where layouts, widgets, the safe area, progress bars and rich text put nodes, and how
 * large they make them. Tests build a small tree with `add()`, set up components, and then run a
 * frame, call an update method, emit `resize` on the host or read the result at once. `beforeEach`
 * boots the shared engine with a new headless host, so a changed screen or tree does not reach the
 * next test. The expected numbers follow from a window of 750 x 1334 and from added nodes with
 * their anchor at the centre, unless a test changes these.
 */
import { beforeEach, expect, test } from 'vitest';
import { HeadlessHost } from '#hosts/headless/HeadlessHost';
import { engine } from '../Engine';
import { Node } from '../Node';
import { Layout, LayoutType, ResizeMode } from './Layout';
import { ProgressBar } from './ProgressBar';
import { RichText } from './RichText';
import { SafeArea } from './SafeArea';
import { Sprite } from './Sprite';
import { AlignMode, Widget } from './Widget';

let host: HeadlessHost;

function add(parent: Node, width: number, height: number): Node {
  const node = new Node();
  node.size = { width, height };
  parent.addChild(node);
  return node;
}

const places = (nodes: readonly Node[]) => nodes.map(({ x, y }) => [x, y]);

beforeEach(() => {
  host = new HeadlessHost(true);
  engine.boot(host);
});

test('places a row without gaps for inactive children, and resizes it in the same frame', () => {
  const row = add(engine.root, 0, 100);
  row.anchorX = 0;
  const layout = row.addComponent(Layout);
  layout.resizeMode = ResizeMode.Container;
  layout.spacingX = 10;
  layout.padding = { left: 5, right: 5 };
  const children = [add(row, 50, 20), add(row, 80, 20), add(row, 50, 20)];
  engine.step(0.1);
  // The width is 5 + 50 + 10 + 80 + 10 + 50 + 5 = 210. The row has its anchor at its left edge and
  // the children have theirs at the centre, so the first x is 5 + 25 = 30 and the second is 5 + 50
  // + 10 + 40 = 105.
  expect([row.width, ...children.map((child) => child.x)]).toEqual([210, 30, 105, 180]);
  const [first, second, third] = children;
  if (second) second.active = false;
  engine.step(0.1);
  // An inactive child takes neither width nor spacing: 5 + 50 + 10 + 50 + 5 = 120.
  expect([row.width, first?.x, third?.x]).toEqual([120, 30, 90]);
  layout.spacingX = 20;
  // Adding a child to its own parent again moves it to the given index, so the third child now
  // comes first.
  third?.parent?.addChild(third, 0);
  layout.updateLayout();
  expect([third?.x, first?.x]).toEqual([30, 100]);
});

test('places a grid by its number of columns, from the top or the bottom, and can centre its rows', () => {
  const grid = add(engine.root, 300, 300);
  const layout = grid.addComponent(Layout);
  Object.assign(layout, { type: LayoutType.Grid, columns: 2, cellWidth: 100, cellHeight: 50, spacingY: 10 });
  const cells = [1, 2, 3].map(() => add(grid, 1, 1));
  layout.updateLayout();
  // The left column is at -150 + 50 = -100 and the top row at 150 - 25 = 125. The next row is 50 +
  // 10 lower. The cell size counts here, not the 1 x 1 size of the nodes.
  expect(places(cells)).toEqual([
    [-100, 125],
    [0, 125],
    [-100, 65],
  ]);
  layout.bottomToTop = true;
  layout.updateLayout();
  expect(places(cells)).toEqual([
    [-100, -125],
    [0, -125],
    [-100, -65],
  ]);
  layout.centred = true;
  layout.updateLayout();
  // A full row is 200 wide, so its cells are at -50 and 50. The last row has a single cell, which
  // goes to 0.
  expect(places(cells)).toEqual([
    [-50, -125],
    [50, -125],
    [0, -65],
  ]);
});

test('uses the new size of an inner layout in the same frame', () => {
  const column = add(engine.root, 100, 0);
  Object.assign(column.addComponent(Layout), { type: LayoutType.Vertical, resizeMode: ResizeMode.Container });
  const row = add(column, 0, 40);
  row.addComponent(Layout).resizeMode = ResizeMode.Container;
  const inner = add(column, 0, 0);
  Object.assign(inner.addComponent(Layout), { type: LayoutType.Vertical, resizeMode: ResizeMode.Container });
  engine.step(0.1);
  add(inner, 10, 60);
  engine.step(0.1);
  // The inner layout must get its height of 60 before the column adds up 40 + 60. In the opposite
  // order, the column would still be 40 high after this frame.
  expect([inner.height, column.height]).toEqual([60, 100]);
});

test('aligns a widget to the edges of its parent, and again when the window size changes', () => {
  const bar = add(engine.root, 100, 50);
  const widget = bar.addComponent(Widget);
  Object.assign(widget, { left: 20, right: '10%', bottom: 0 });
  widget.updateAlignment();
  // Two opposite edges stretch the node: 750 - 20 - 75 = 655, with its centre at 20 + 327.5.
  expect([bar.width, bar.x, bar.y]).toEqual([655, 347.5, 25]);
  Object.assign(widget, { left: undefined, right: 0, top: 30, bottom: undefined });
  widget.updateAlignment();
  // With one edge per axis the size stays and the node only moves: x is 750 - 327.5, y is 1334 -
  // 30 - 25.
  expect([bar.width, bar.x, bar.y]).toEqual([655, 422.5, 1279]);
  const inside = add(bar, 10, 10);
  const follower = inside.addComponent(Widget);
  Object.assign(follower, { right: 5, mode: AlignMode.Always });
  follower.updateAlignment();
  host.screen = { ...host.screen, window: { width: 750, height: 1000 } };
  host.events.emit('resize');
  expect(bar.y).toBe(945);
  // If the screen size changes while the node is inactive, the node is aligned when it becomes active again.
  bar.active = false;
  host.screen = { ...host.screen, window: { width: 750, height: 1200 } };
  host.events.emit('resize');
  bar.active = true;
  expect(bar.y).toBe(1145);
  bar.width = 200;
  engine.step(0.1);
  // No resize event tells the follower about the new width. Its mode makes it align during the
  // frame: 100 - 5 - 5 = 90.
  expect(inside.x).toBe(90);
});

test('aligns widgets to the safe area', () => {
  host.screen = { ...host.screen, insets: { top: 88, right: 0, bottom: 34, left: 0 } };
  host.events.emit('resize');
  const area = add(engine.root, 0, 0);
  const bar = add(area, 100, 50);
  bar.addComponent(Widget).top = 0;
  area.addComponent(SafeArea);
  // The area is 1334 - 88 - 34 = 1212 high. Its top edge is at 1246, and the centre of the bar is
  // 25 below. The widget existed before the safe area, so it has to be aligned again when the area
  // gets its size.
  expect([area.height, bar.worldPosition.y]).toEqual([1212, 1221]);
});

test('uses the totalLength of a progress bar, even if the progress was set before', () => {
  const track = add(engine.root, 200, 20);
  const bar = track.addComponent(ProgressBar);
  bar.progress = 0.25;
  bar.barSprite = add(track, 160, 20).addComponent(Sprite);
  bar.totalLength = 160;
  expect(bar.barSprite.node.width).toBe(40);
  bar.progress = 3;
  expect([bar.progress, bar.barSprite.node.width]).toEqual([1, 160]);
});

// In the headless host, a Chinese character is as wide as the font size. Other characters have 0.58 of this width.
test('breaks lines of a rich text between tags, but not before closing punctuation, and keeps unknown tags', () => {
  const text = add(engine.root, 0, 0).addComponent(RichText);
  Object.assign(text, { fontSize: 10, maxWidth: 45 });
  text.text = '一二<color=#ff0000>三四</color>，五<size=20>六</size><br/><i>7</i> &lt; <3';
  const lines = text.layout.lines.map((line) => line.pieces.map((piece) => piece.text));
  expect(lines).toEqual([['一二', '三四', '，'], ['五', '六'], ['7 < <3']]);
  expect(text.layout.lines[0]?.pieces[1]).toMatchObject({ x: 20, width: 20, color: 0xff0000, fontSize: 10 });
  // Each line is 1.4 times as high as its largest font size, so the piece with size 20 gives 28.
  expect(text.layout.lines.map((line) => line.height)).toEqual([14, 28, 14]);
  expect([text.node.width, text.node.height]).toEqual([45, 56]);
});

test('breaks a word that is longer than the line', () => {
  const text = add(engine.root, 0, 0).addComponent(RichText);
  Object.assign(text, { fontSize: 10, maxWidth: 30, text: 'abcdefgh' });
  // Five letters are 5 * 5.8 = 29 wide and fit into 30; a sixth would need 34.8.
  expect(text.layout.lines.map((line) => line.pieces[0]?.text)).toEqual(['abcde', 'fgh']);
});

test('resizes the scene with the window, and keeps persistent nodes when the scene changes', () => {
  engine.registerScene('start', () => new Node());
  const first = engine.loadScene('start');
  const kept = add(first, 10, 10);
  engine.makePersistent(kept);
  host.screen = { ...host.screen, window: { width: 750, height: 1000 } };
  host.events.emit('resize');
  expect([first.size, first.position]).toEqual([
    { width: 750, height: 1000 },
    { x: 375, y: 500 },
  ]);
  // `kept` was added as a child of the first scene, so it would be destroyed with that scene if it
  // were not persistent.
  engine.loadScene('start');
  expect([first.isValid, kept.isValid]).toEqual([false, true]);
});
