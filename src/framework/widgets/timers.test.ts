/*
 * Checks that a `SpriteTimer` and a `Clock` follow the synchronised time and not the number of
 * frames they have seen. Sleep is simulated by moving the timestamp forward by hours while the
 * stage runs only for seconds.
 */
import { expect, it, vi } from 'vitest';
import { Node } from '#engine/Node';
import { Stage } from '#hosts/headless/Stage';
import { ViewLayer } from '../constants/FrameworkDefine';
import { TickManager } from '../time/TickManager';
import { Clock } from './Clock';
import { SpriteTimer } from './SpriteTimer';

const HOUR = 3600;

/** Lets the device sleep for some hours after a timer has run for two seconds. */
async function sleepAfterTwoSeconds(stage: Stage, hours: number): Promise<void> {
  await stage.seconds(2);
  TickManager.syncTimestamp(TickManager.timestamp + hours * HOUR);
  // Gives the timer time to notice the jump.
  await stage.seconds(1.1);
}

const stageWithClock = (): Stage => {
  const stage = new Stage();
  TickManager.syncTimestamp(1_750_000_000);
  return stage;
};

it('continues a countdown while the device sleeps, and ends it once', async () => {
  const stage = stageWithClock();
  const node = new Node('timer');
  stage.entry.viewContainerForLayer(ViewLayer.Content).addChild(node);
  const timer = node.addComponent(SpriteTimer);
  const ticks: number[] = [];
  const ended = vi.fn();
  Object.assign(timer, { interval: 3 * HOUR, onTick: (left: number) => ticks.push(left), onEnd: ended });
  timer.play();
  await sleepAfterTwoSeconds(stage, 2);
  // Of three hours, two were slept through and about three seconds were played, so slightly less
  // than one hour is left.
  expect(Math.abs((ticks.at(-1) ?? 0) - HOUR)).toBeLessThan(6);
  await sleepAfterTwoSeconds(stage, 2);
  // Four hours have passed by now. The extra seconds would reveal a second call of `onEnd`.
  await stage.seconds(5);
  expect(ended).toHaveBeenCalledOnce();
});

it('ends a clock whose time has passed while the device was asleep', async () => {
  const stage = stageWithClock();
  const clock = new Clock();
  clock.bindNode(new Node('clock'));
  const over = vi.fn();
  clock.timeOverCall = over;
  clock.setTimeOut(3 * HOUR);
  await sleepAfterTwoSeconds(stage, 2);
  // After two of three hours the clock must not have ended.
  expect([over.mock.calls.length, Math.abs(clock.inteval - HOUR) < 6]).toEqual([0, true]);
  await sleepAfterTwoSeconds(stage, 2);
  expect(over).toHaveBeenCalledOnce();
});
