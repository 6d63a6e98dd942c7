/*
 * Checks which nodes hear a touch, in which order and with which final event. A test builds nodes
 * under `engine.root`, plays fingers straight into `engine.touches`, and compares the log in
 * `heard` with the expected one. Nodes added later lie above earlier ones, so the order of the
 * `box()` calls matters. All touches are at y 0, and boxes are centred on their x: one at 100 with
 * size 100 reaches from 50 to 150.
 */
import { beforeEach, expect, test } from 'vitest';
import { HeadlessHost } from '#hosts/headless/HeadlessHost';
import { BlockInput } from './components/BlockInput';
import { Button } from './components/Button';
import { StencilMask } from './components/StencilMask';
import { engine } from './Engine';
import { Node } from './Node';
import { type Touch, TouchEvent } from './Touches';

let heard: string[] = [];

function box(name: string, parent: Node, x: number, size = 100): Node {
  const node = new Node(name);
  node.size = { width: size, height: size };
  node.position = { x, y: 0 };
  parent.addChild(node);
  return node;
}

/**
 * Logs the event before it calls `onTouch`, so that events caused by `onTouch`, such as a cancel,
 * come later in `heard`.
 */
function listen(node: Node, onTouch?: (touch: Touch, type: string) => void): void {
  for (const type of Object.values(TouchEvent)) {
    node.on(type, (touch: Touch) => {
      heard.push(`${node.name} ${type.slice(6)}`);
      onTouch?.(touch, type);
    });
  }
}

/**
 * `location` and `screen` get the same numbers, so distances in design units and window units are
 * equal here.
 */
const at = (x: number, y = 0, id = 0) => ({ id, location: { x, y }, screen: { x, y } });
const tap = (x: number) => {
  engine.touches.start(at(x));
  engine.touches.end(at(x));
};

beforeEach(() => {
  engine.boot(new HeadlessHost(true));
  heard = [];
});

test('sends a touch to the topmost node and its ancestors, but not to nodes below it', () => {
  listen(box('beneath', engine.root, 100));
  const parent = box('parent', engine.root, 100, 50);
  const top = box('top', parent, 0);
  listen(parent);
  listen(top);
  tap(100);
  expect(heard).toEqual(['top start', 'parent start', 'top end', 'parent end']);
});

test('also sends an event to the node below if a listener sets isLetThrough', () => {
  listen(box('beneath', engine.root, 100));
  listen(box('overlay', engine.root, 100), (touch, type) => {
    // `send()` resets the flag before it serves a hit, so the listener has to set it again for
    // each event. It stays false for the move, which therefore doesn't reach 'beneath'.
    touch.isLetThrough = type !== TouchEvent.Move;
  });
  engine.touches.start(at(100));
  engine.touches.move(at(110));
  engine.touches.end(at(110));
  expect(heard).toEqual(['overlay start', 'beneath start', 'overlay move', 'overlay end', 'beneath end']);
});

test('cancels a touch if the finger is lifted outside the node', () => {
  listen(box('button', engine.root, 100));
  engine.touches.start(at(100));
  engine.touches.end(at(300));
  expect(heard).toEqual(['button start', 'button cancel']);
});

test('ends a touch normally if the finger rests while the node moves away', () => {
  const button = box('button', engine.root, 100);
  listen(button);
  engine.touches.start(at(100));
  button.x = 300;
  // The finger has travelled 9, which is less than 10 and still counts as resting. At 110 the
  // button, now at 250 to 350, would get a cancel.
  engine.touches.end(at(109));
  expect(heard).toEqual(['button start', 'button end']);
});

test('sends no further events after a listener has cancelled the touch', () => {
  const parent = box('parent', engine.root, 100);
  listen(parent);
  listen(box('child', parent, 0), (_touch, type) => {
    // The cancel is sent while the start is still on its way up. The parent isn't among the
    // started nodes yet, so it hears neither of them, and the later move and end find no track.
    if (type === TouchEvent.Start) engine.touches.cancelAll();
  });
  engine.touches.start(at(100));
  engine.touches.move(at(110));
  engine.touches.end(at(110));
  expect(heard).toEqual(['child start', 'child cancel']);
});

test('accepts touches around a small node that has a touchSize', () => {
  const small = box('small', engine.root, 100, 40);
  listen(small);
  tap(140);
  expect(heard).toEqual([]);
  // The touch area now reaches from 56 to 144, so 140 hits and 145 misses.
  small.touchSize = { width: 88, height: 20 };
  tap(140);
  tap(145);
  expect(heard).toEqual(['small start', 'small end']);
});

// The touch area of 'small' reaches from 20 to 180 and covers every x used here. At 160, 'beneath'
// (145 to 205) contains the finger and moves ahead of 'small', unless the curtain is hit first. At
// 70, 'ground' (45 to 105) contains the finger too, but also the centre of 'small' at 100, so it
// stays behind.
test.each([
  ['between two buttons', 130, 'small'],
  ['on the button below', 160, 'beneath'],
  ['on a blocker above the button below', 160, 'small', true],
  ['on the background button', 70, 'small'],
  ['on the small button', 100, 'small'],
])('ignores the touchSize of a button where the finger is on another button: %s', (_, x, meant, hasCurtain = false) => {
  const pressed: string[] = [];
  const button = (name: string, at: number, size: number) => {
    const node = box(name, engine.root, at, size);
    node.addComponent(Button);
    node.on('click', () => pressed.push(name));
    return node;
  };
  button('ground', 75, 60);
  button('beneath', 175, 60);
  if (hasCurtain) box('curtain', engine.root, 175, 60).addComponent(BlockInput);
  button('small', 100, 40).touchSize = { width: 160, height: 88 };
  tap(x);
  const { touches } = engine;
  const [first] = touches.nodesAt({ x, y: 0 });
  // `topNodeAt()` stops its search early, so it is compared with the full result of `nodesAt()`.
  expect([pressed, first?.name, touches.topNodeAt({ x, y: 0 })]).toEqual([[meant], meant, first]);
});

test('cancels the touch of a child when its ancestor takes it over', () => {
  const list = box('list', engine.root, 100);
  const row = box('row', list, 0);
  listen(row);
  listen(list, (touch, type) => {
    // The row has already got this move when the list takes over at a travel of 20, hence its
    // cancel comes after 'list move'. The call at 130 does nothing, as the list already owns the
    // touch.
    if (type === TouchEvent.Move && touch.travel > 10) engine.touches.takeOver(touch, list);
  });
  engine.touches.start(at(100));
  engine.touches.move(at(120));
  engine.touches.move(at(130));
  engine.touches.end(at(130));
  expect(heard).toEqual(['row start', 'list start', 'row move', 'list move', 'row cancel', 'list move', 'list end']);
});

test('sends no touches to nodes that are inactive, paused, masked, or scaled to 0', () => {
  const hidden = box('hidden', engine.root, 100);
  hidden.active = false;
  const paused = box('paused', engine.root, 100);
  paused.inputPaused = true;
  const window = box('window', engine.root, 100, 20);
  window.addComponent(StencilMask);
  const shrunk = box('shrunk', engine.root, 100);
  shrunk.scale = 0;
  const small = box('small', engine.root, 100);
  small.touchSize = { width: 200, height: 200 };
  small.scale = 0;
  for (const node of [hidden, paused, shrunk, small, box('inside', window, 0)]) listen(node);
  // 130 lies on 'inside' (50 to 150) but outside the masked window (90 to 110), while 105 lies on
  // both.
  tap(130);
  expect(heard).toEqual([]);
  tap(105);
  expect(heard).toEqual(['inside start', 'inside end']);
});

test('ignores a second finger without multiTouch, and sends nothing to a destroyed node', () => {
  engine.touches.multiTouch = false;
  const node = box('node', engine.root, 100);
  listen(node);
  engine.touches.start(at(100));
  // Had the second finger been tracked, `heard` would contain another 'node start'.
  engine.touches.start(at(100, 0, 1));
  node.destroy();
  engine.touches.end(at(100));
  expect(heard).toEqual(['node start']);
});
