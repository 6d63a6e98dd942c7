/*
 * Checks how FrameLoop turns the frames of a screen into engine time, without a browser. The
 * stubbed `requestAnimationFrame` stores the loop's callback in `draw`, and each test plays the
 * screen: it moves the host's clock, then calls `draw`.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { engine } from '#engine/Engine';
import { HeadlessHost } from '#hosts/headless/HeadlessHost';
import { FrameLoop } from './FrameLoop';

let host: HeadlessHost;
let draw: (time?: number) => void;

beforeEach(() => {
  host = new HeadlessHost(true);
  engine.boot(host);
  vi.stubGlobal('requestAnimationFrame', (frame: typeof draw) => {
    draw = frame;
    // Must not be 0, because `start` and `stop` use 0 for a loop that isn't running.
    return 1;
  });
  vi.stubGlobal('cancelAnimationFrame', () => {});
});
afterEach(() => engine.reset());

test.each([
  ['passes the time of a frame', () => host.clock.now()],
  ['does not pass it', () => undefined],
])('the game time follows the clock if the runtime %s', (_what, timeOfFrame) => {
  new FrameLoop().start();
  draw(timeOfFrame());
  // Read after the first frame, because that one has no predecessor and counts as a full frame
  // length. The ten frames of 20 ms then make 0.2 s.
  const start = engine.time;
  for (let frame = 0; frame < 10; frame++) {
    host.clock.forward(20);
    draw(timeOfFrame());
  }
  expect(engine.time - start).toBeCloseTo(0.2);
});

test('the game continues when the clock of the phone is set back', () => {
  new FrameLoop().start();
  draw(host.clock.now());
  // One hour back makes `elapsed` negative. That frame steps the engine by 0 and stores the new
  // time, so the next frame again measures 20 ms.
  host.clock.sleep(-3_600_000);
  draw(host.clock.now());
  const start = engine.time;
  host.clock.forward(20);
  draw(host.clock.now());
  expect(engine.time - start).toBeCloseTo(0.02);
});

test.each([
  [50, 50],
  [60, 60],
  [75, 75],
  [85, 85],
  [90, 90],
  [100, 50],
  [120, 60],
  [144, 72],
])('a screen with %i Hz shows %i frames per second', (refreshRate, expected) => {
  // With a limit of 60 frames per second, a frame lasts 16.7 ms and is skipped below 10.7 ms. At
  // 90 Hz, 11.1 ms pass, so each refresh is shown. At 100 Hz, 10 ms are too short, and every
  // second refresh is shown.
  const step = vi.spyOn(engine, 'step');
  new FrameLoop().start();
  for (let refresh = 0; refresh < refreshRate; refresh++) {
    host.clock.forward(1000 / refreshRate);
    draw(host.clock.now());
  }
  expect(step).toHaveBeenCalledTimes(expected);
});
