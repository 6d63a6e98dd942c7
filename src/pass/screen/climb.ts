import { engine } from '#engine/Engine';
import { TouchEvent } from '#engine/Touches';
import { delayPromise } from '#framework/GameUtils';
import type { PassList } from './PassList';

/** Seconds before the list moves, and for its way up one level. */
const PAUSE = 1;
const STEP = 0.99;

/** Shows how the list climbs to a new level. A touch anywhere skips what is left: everything is reached already. */
export async function climb(list: PassList, top: number): Promise<void> {
  let isSkipped = false;
  const skipped = new Promise<void>((resolve) => {
    const skip = () => {
      isSkipped = true;
      resolve();
    };
    engine.touches.screen.once(TouchEvent.Start, skip, list);
  });
  const steps: readonly (() => Promise<unknown> | undefined)[] = [
    () => delayPromise(PAUSE),
    () => list.row(top - 1)?.setLightActive(false),
    () => list.scrollTo(top, STEP),
    () => list.row(top - 1)?.upNewCanGetProAmination(),
    () => list.row(top)?.flowerAmination(),
    () => list.row(top)?.setLightActive(true),
    () => Promise.all(list.rows.map((row) => row.index <= top && row.doItemsScaleAnim())),
  ];
  const play = async () => {
    for (const step of steps) if (!isSkipped) await step();
  };
  try {
    await Promise.race([play(), skipped]);
    if (isSkipped) void list.scrollTo(top);
  } finally {
    engine.touches.screen.offAll(list);
  }
}
