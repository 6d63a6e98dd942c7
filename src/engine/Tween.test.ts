/*
 * Checks tweens by stepping a headless engine by hand, so each expected value follows from the
 * seconds passed to `step`. Each test builds its tweens after a fresh boot, plays some frames, and
 * then compares properties, callback counts or end results.
 */
import { beforeEach, expect, test } from 'vitest';
import { HeadlessHost } from '#hosts/headless/HeadlessHost';
import { engine } from './Engine';
import { Node } from './Node';
import { tween } from './Tween';

const step = (...times: number[]) => {
  for (const dt of times) engine.step(dt);
};

beforeEach(() => engine.boot(new HeadlessHost(true)));

test('uses the remaining time of a frame for the next step', () => {
  const node = new Node();
  const seen: number[] = [];
  tween(node)
    .to(0.1, { x: 10 })
    .call(() => seen.push(engine.time))
    .delay(0.05)
    .by(0.1, { x: 10, y: 4 }, { easing: 'quadOut' })
    .start();
  // The first frame completes `to` and leaves 0.02 seconds for the delay. The second adds 0.08, so
  // 0.05 remain for `by`: half its duration, eased to 0.75, gives 10 + 7.5.
  step(0.12, 0.08);
  expect(node.x).toBeCloseTo(17.5);
  step(0.1);
  expect([node.x, node.y, seen.length]).toEqual([20, 4, 1]);
});

test('repeats steps from their current values, and waits for the longest parallel tween', () => {
  const node = new Node();
  const other = new Node();
  let rounds = 0;
  tween(node)
    .parallel(tween(node).by(0.1, { x: 5 }), tween(other).by(0.2, { y: 3 }))
    .call(() => rounds++)
    .repeat(3)
    .start();
  // Three rounds of 0.2 seconds take 12 frames; the thirteenth leaves room for rounding in the
  // summed times.
  for (let frame = 0; frame < 13; frame++) step(0.05);
  expect([rounds, node.x, Math.round(other.y)]).toEqual([3, 15, 9]);
  expect(engine.tweens.count).toBe(0);
});

test('plays an endless step without duration once per frame', () => {
  let calls = 0;
  tween(new Node())
    .call(() => calls++)
    .repeatForever()
    .start();
  step(0.1, 0.1);
  expect(calls).toBe(2);
});

test('runs tweens on inactive nodes', () => {
  const node = new Node();
  engine.root.addChild(node);
  node.active = false;
  tween(node).delay(0.1).set({ active: true }).start();
  step(0.1);
  expect(node.active).toBe(true);
});

test('resolves finished() when a tween finishes, is stopped, or its target is destroyed', async () => {
  const [a, b, c] = [new Node(), new Node(), new Node()];
  const ends = Promise.all([a, b, c].map((node) => tween(node).to(0.1, { x: 1 }).finished()));
  engine.tweens.stopAllByTarget(b);
  // The tween sees the destroyed target only in its next `advance`, so `ends` needs the step
  // below.
  c.destroy();
  step(0.1);
  expect(await ends).toEqual(['finished', 'stopped', 'destroyed']);
  expect([a.x, b.x]).toEqual([1, 0]);
});

test('starts a tween in the next frame if it is created by a timer', () => {
  const node = new Node();
  engine.scheduler.once(0, () => tween(node).to(1, { x: 1 }).start());
  // The timer runs inside this frame, so the new tween skips its first `advance`.
  step(0.2);
  expect(node.x).toBe(0);
  step(0.2);
  expect(node.x).toBeCloseTo(0.2);
});
