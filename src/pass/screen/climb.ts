import { delayPromise } from '#framework/GameUtils';
import { isCloseButton } from '#framework/views/isCloseButton';
import { playSkippable } from '#framework/views/playSkippable';
import type { PassList } from './PassList';

/** Seconds before the list moves, and for its way up one level. */
const PAUSE = 1;
const STEP = 0.99;

/** Shows how the list climbs to a new level. Everything is reached already: a touch skips what is left. */
export async function climb(list: PassList, top: number): Promise<void> {
  const steps = [
    () => delayPromise(PAUSE),
    () => list.row(top - 1)?.setLightActive(false),
    () => list.scrollTo(top, STEP),
    () => list.row(top - 1)?.upNewCanGetProAmination(),
    () => list.row(top)?.flowerAmination(),
    () => list.row(top)?.setLightActive(true),
    () => Promise.all(list.rows.map((row) => row.index <= top && row.doItemsScaleAnim())),
  ];
  const isCutShort = await playSkippable(list.page, steps, isCloseButton);
  if (isCutShort) void list.scrollTo(top);
}
