/*
 * Checks which gestures `TouchEventHandler` reports for given touches. Each test gets a new host
 * and handler, and a delegate that writes its calls as strings into `reported`. `touch()` turns
 * short text steps into engine touches, frames and clock time. Apart from the test of
 * `blockEvent`, the tests compare the whole list, so a surplus report or a wrong order fails too.
 * The length of a press grows with frames (`hold`), while the wait for a second tap ends by the
 * host's clock (`wait`).
 */
import { beforeEach, describe, expect, test } from 'vitest';
import { engine } from '#engine/Engine';
import type { Point } from '#engine/math';
import { Node } from '#engine/Node';
import { TouchEvent } from '#engine/Touches';
import { connectHost } from '#framework/host/ports';
import { HeadlessHost } from '#hosts/headless/HeadlessHost';
import { TouchEventHandler } from './TouchEventHandler';

let host: HeadlessHost;
let handler: TouchEventHandler;
let reported: string[];

/** Seconds of one frame in these tests. A power of two, so that sums of frame times are exact. */
const FRAME_SECONDS = 1 / 16;

/**
 * Does not round, so expected strings must contain the floating-point error: 110.01 - 100 gives
 * 10.010000000000005.
 */
const formatPoint = ({ x, y }: Point) => `${x},${y}`;

beforeEach(() => {
  host = new HeadlessHost();
  engine.boot(host);
  // The handler takes its double-click timer from `ports.clock`. Without this call, `wait` would
  // move a clock that the handler doesn't use.
  connectHost(host);
  const node = new Node('touch');
  node.size = { width: 400, height: 400 };
  node.position = { x: 200, y: 200 };
  handler = node.addComponent(TouchEventHandler);
  engine.root.addChild(node);
  reported = [];
  // There is no `onDragCancel` here, so the handler reports a cancelled drag through `onDragEnd`,
  // with the start as both points.
  handler.delegate = {
    onTouch: (point) => reported.push(`tap ${formatPoint(point)}`),
    onLongPress: (point, seconds) => reported.push(`press ${formatPoint(point)} ${seconds.toFixed(2)}`),
    onDoubleClick: (first, second) => reported.push(`double ${formatPoint(first)} ${formatPoint(second)}`),
    onDragStart: (start) => reported.push(`start ${formatPoint(start)}`),
    onDragMove: (_start, current, delta) => reported.push(`move ${formatPoint(current)} by ${formatPoint(delta)}`),
    onDragEnd: (start, end) => reported.push(`end ${formatPoint(start)} ${formatPoint(end)}`),
  };
  engine.step(0);
});

/**
 * Runs steps such as "down 100,100", "to 110,100", "up", "lose" (the touch is cancelled), "hold 1.5" (seconds) or "wait
 * 200" (milliseconds). "@2" at the end of a step means the second finger.
 */
function touch(...steps: string[]): void {
  // The last place of each finger, so that `up` needs no coordinates. It starts empty with each
  // call of `touch()`.
  const places = new Map<number, Point>();
  for (const step of steps) {
    const [what = '', rest = ''] = step.split(' ');
    const [where = '', finger = '1'] = rest.split('@');
    const id = Number(finger);
    // For `hold` and `wait`, `x` is the duration, because their only number has no comma.
    const [x = 0, y = 0] = where.split(',').map(Number);
    if (what === 'down' || what === 'to') places.set(id, { x, y });
    const location = places.get(id) ?? { x: 0, y: 0 };
    const now = { id, location, screen: location };
    if (what === 'down') engine.touches.start(now);
    if (what === 'to') engine.touches.move(now);
    if (what === 'up') engine.touches.end(now);
    if (what === 'lose') engine.touches.cancel(id);
    // The last step is shortened so that the sum is exact: `hold 1.49` makes 23 full frames
    // (1.4375) and one of about 0.0525 seconds, which stays below the limit of 1.5.
    if (what === 'hold') for (let left = x; left > 0; left -= FRAME_SECONDS) engine.step(Math.min(FRAME_SECONDS, left));
    if (what === 'wait') host.clock.forward(x);
  }
}

// The limit of 10 is exclusive and is measured from the start of the touch, not from the last
// move. Once a drag has begun, coming back within 10 stops the move reports, but the gesture still
// ends as a drag.
test.each<[gesture: string, steps: string[], reports: string[]]>([
  ['reports a tap if the finger has moved by 10', ['down 100,100', 'to 110,100', 'up'], ['tap 110,100']],
  [
    'reports a drag from its start if the finger has moved by more than 10',
    ['down 100,100', 'to 110.01,100', 'to 140,100', 'up'],
    [
      'start 100,100',
      'move 110.01,100 by 10.010000000000005,0',
      `move 140,100 by ${140 - 110.01},0`,
      'end 100,100 140,100',
    ],
  ],
  [
    'reports no movement near the start of a drag, but its end',
    ['down 100,100', 'to 150,100', 'to 105,100', 'up'],
    ['start 100,100', 'move 150,100 by 50,0', 'end 100,100 105,100'],
  ],
  ['reports a tap after less than 1.5 seconds', ['down 100,100', 'hold 1.49', 'up'], ['tap 100,100']],
  ['reports a long press after 1.5 seconds', ['down 100,100', 'hold 1.5', 'up'], ['press 100,100 1.50']],
  [
    'reports a drag even if it takes long',
    ['down 100,100', 'to 100,150', 'hold 2', 'up'],
    ['start 100,100', 'move 100,150 by 0,50', 'end 100,100 100,150'],
  ],
  [
    'ends a cancelled drag where it started',
    ['down 100,100', 'to 100,150', 'lose'],
    ['start 100,100', 'move 100,150 by 0,50', 'end 100,100 100,100'],
  ],
  ['reports no tap for a cancelled touch', ['down 100,100', 'lose'], []],
  [
    'reports the end of a drag outside the node',
    ['down 100,100', 'to 100,450', 'up'],
    ['start 100,100', 'move 100,450 by 0,350', 'end 100,100 100,450'],
  ],
  [
    'reports the taps of two fingers',
    ['down 100,100', 'down 300,300@2', 'up', 'down 50,50', 'up @2', 'up'],
    ['tap 100,100', 'tap 300,300', 'tap 50,50'],
  ],
  [
    'reports a drag of the first finger after a tap of the second',
    ['down 100,100', 'down 300,300@2', 'up @2', 'to 100,150', 'up'],
    ['tap 300,300', 'start 100,100', 'move 100,150 by 0,50', 'end 100,100 100,150'],
  ],
  [
    'ignores a resting finger during a drag',
    ['down 100,100', 'down 300,300@2', 'to 300,350@2', 'up', 'up @2'],
    ['start 300,300', 'move 300,350 by 0,50', 'end 300,300 300,350'],
  ],
  [
    'ignores a second finger during a drag',
    ['down 100,100', 'to 100,150', 'down 300,300@2', 'to 320,300@2', 'up @2', 'up'],
    ['start 100,100', 'move 100,150 by 0,50', 'end 100,100 100,150'],
  ],
])('%s', (_gesture, steps, reports) => {
  touch(...steps);
  expect(reported).toEqual(reports);
});

describe('with double clicks', () => {
  beforeEach(() => {
    // The outer `beforeEach` runs first and has already created the handler for this test.
    handler.enableDoubleClick = true;
  });

  // Each tap restarts the 200 ms, so three taps that are 150 ms apart end in a single timer with a
  // count of 3, which is reported as a tap. In the last row, the pause counts as well: 1.4 + 0.1 +
  // 0.05 gives 1.55 seconds, because the press time keeps running while the first tap waits.
  test.each<[gesture: string, steps: string[], reports: string[]]>([
    ['reports no tap within 200 ms', ['down 100,100', 'up', 'wait 199'], []],
    ['reports a tap after 200 ms', ['down 100,100', 'up', 'wait 200'], ['tap 100,100']],
    [
      'reports a double click',
      ['down 100,100', 'up', 'wait 150', 'down 104,100', 'up', 'wait 200'],
      ['double 100,100 104,100'],
    ],
    [
      'reports three taps as one',
      ['down 100,100', 'up', 'wait 150', 'down 100,100', 'up', 'wait 150', 'down 103,100', 'up', 'wait 200'],
      ['tap 103,100'],
    ],
    [
      'reports only the drag if it follows a tap',
      ['down 100,100', 'up', 'wait 100', 'down 100,100', 'to 100,150', 'wait 300', 'up'],
      ['start 100,100', 'move 100,150 by 0,50', 'end 100,100 100,150'],
    ],
    [
      'adds up the time of two presses',
      ['down 100,100', 'hold 1.4', 'up', 'hold 0.1', 'down 100,100', 'hold 0.05', 'up', 'wait 300'],
      ['press 100,100 1.55'],
    ],
  ])('%s', (_gesture, steps, reports) => {
    touch(...steps);
    expect(reported).toEqual(reports);
  });

  test('reports a tap if the second one is cancelled', () => {
    // The cancelled touch leaves the timer of the first tap running. The two waits make 200 ms,
    // and the timer then finds a count of 1.
    touch('down 100,100', 'up', 'wait 100', 'down 100,100', 'lose', 'wait 100');
    expect(reported).toEqual(['tap 100,100']);
  });

  test('reports the second tap at once where `canDoubleClick` is false', () => {
    // Added to the existing delegate, so that its recording callbacks stay in place.
    Object.assign(handler.delegate ?? {}, { canDoubleClick: ({ x }: Point) => x < 150 });
    // The tap at 100 waits for a second one. The tap at 200 may not be part of a double click, so
    // it is reported directly, and clearing the flags then stops the timer of the first tap.
    touch('down 100,100', 'up', 'wait 100', 'down 200,100', 'up');
    expect(reported).toEqual(['tap 200,100']);
  });
});

test('lets touches reach the node below unless `blockEvent` is true', () => {
  const beneath = new Node('beneath');
  beneath.size = { width: 400, height: 400 };
  beneath.position = { x: 200, y: 200 };
  // Index 0 puts this node behind the handler's node, which therefore gets each touch first.
  engine.root.addChild(beneath, 0);
  let heard = 0;
  beneath.on(TouchEvent.Start, () => heard++);
  touch('down 100,100', 'up');
  handler.blockEvent = true;
  touch('down 100,100', 'up');
  // Only the first tap is heard here, since the handler's node stops the second one.
  expect(heard).toBe(1);
});

test('accepts the next touch after it was disabled during a drag', () => {
  touch('down 100,100', 'to 100,150');
  // Disabling cancels the drag, which is why the expected list contains an end at 100,100 before
  // the finger is lifted.
  handler.enabled = false;
  // The handler no longer listens, so this step adds no second end.
  touch('up');
  handler.enabled = true;
  touch('down 50,50', 'up');
  expect(reported).toEqual(['start 100,100', 'move 100,150 by 0,50', 'end 100,100 100,100', 'tap 50,50']);
});
