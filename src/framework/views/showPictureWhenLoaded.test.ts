/*
 * Tests how `showPictureWhenLoaded` retries, gives up and ignores pictures that are no longer
 * wanted. `lost` supplies loads that fail a given number of times, and fake timers let the waits
 * between attempts pass at once. The sprite starts with the picture "former", so a test can tell
 * whether it was replaced.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AssetNotFoundError } from '#engine/assets/AssetNotFoundError';
import { SpriteFrame } from '#engine/assets/assets';
import { Sprite } from '#engine/components/Sprite';
import { Node } from '#engine/Node';
import { connectPorts, resetPorts } from '../host/ports';
import { cancelPictureLoad, showPictureWhenLoaded } from './showPictureWhenLoaded';

const log = vi.fn();
const shape = { x: 0, y: 0, width: 8, height: 8, trimX: 0, trimY: 0, fullWidth: 8, fullHeight: 8, resolution: 1 };
const picture = (name: string) => new SpriteFrame(name, { width: 8, height: 8, image: 1 }, shape);
/**
 * Each call has its own counter: with `lost(2)`, attempts 1 and 2 throw and attempt 3 returns
 * "late".
 */
const lost = (times: number, reason = new Error('The line is gone.')) =>
  vi.fn(async () => {
    if (times-- > 0) throw reason;
    return picture('late');
  });

let sprite: Sprite;
beforeEach(() => {
  vi.useFakeTimers();
  log.mockClear();
  connectPorts({ log });
  sprite = new Node('thing').addComponent(Sprite);
  sprite.spriteFrame = picture('former');
});
afterEach(() => {
  resetPorts();
  vi.useRealTimers();
});

test('shows a picture after failed attempts, and logs the same error once for several sprites', async () => {
  const others = [1, 2, 3].map(() => new Node('thing').addComponent(Sprite));
  const reason = new Error('This line alone is gone.');
  const shown = Promise.all([sprite, ...others].map((each) => showPictureWhenLoaded(each, lost(2, reason))));
  // The third attempt comes about three seconds after the start: nothing has changed at 2900 ms,
  // and the picture is there at 3100 ms.
  await vi.advanceTimersByTimeAsync(2900);
  expect(sprite.spriteFrame?.name).toBe('former');
  await vi.advanceTimersByTimeAsync(200);
  expect([await shown, others[2]?.spriteFrame?.name]).toEqual([[true, true, true, true], 'late']);
  // Four sprites with two failures each make eight errors, but one log entry.
  expect(log).toHaveBeenCalledTimes(1);
});

test.each([
  ['the sprite gets another picture', () => void showPictureWhenLoaded(sprite, async () => picture('newer')), 'newer'],
  ['the load is cancelled', () => cancelPictureLoad(sprite), 'former'],
])('does not show a late picture if %s', async (_when, happens, name) => {
  const load = lost(1);
  const shown = showPictureWhenLoaded(sprite, load);
  // The first attempt has failed by now and the next one is pending, so the event hits the wait
  // between them.
  await vi.advanceTimersByTimeAsync(100);
  happens();
  await vi.advanceTimersByTimeAsync(60_000);
  // A single call shows that the pending retry was dropped, not merely that its result was
  // ignored.
  expect([await shown, sprite.spriteFrame?.name, load.mock.calls.length]).toEqual([false, name, 1]);
});

test('does not retry a picture that does not exist', async () => {
  // Infinity stays infinite when decremented, so this load never succeeds. The
  // `AssetNotFoundError` is only the cause of the error, so it has to be found there.
  const load = lost(
    Number.POSITIVE_INFINITY,
    new Error('No such picture.', { cause: new AssetNotFoundError('No bundle.') }),
  );
  // No timer is advanced before this await, so it would hang if a retry were scheduled first.
  expect(await showPictureWhenLoaded(sprite, load)).toBe(false);
  await vi.advanceTimersByTimeAsync(60_000);
  expect([sprite.spriteFrame?.name, load.mock.calls.length]).toEqual(['former', 1]);
});
