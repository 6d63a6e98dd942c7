import { delayPromise } from '#framework/GameUtils';
import { isCloseButton } from '#framework/views/isCloseButton';
import { playSkippable } from '#framework/views/playSkippable';
import type { PassList } from './PassList';

const START_DELAY_SECONDS = 1;
const SCROLL_SECONDS = 0.99;

/**
 * Animates a new level in the list. The player can skip this with a touch, because the level is already reached in the
 * save.
 */
export async function climb(list: PassList, top: number): Promise<void> {
  const steps = [
    () => delayPromise(START_DELAY_SECONDS),
    () => list.row(top - 1)?.setLightActive(false),
    () => list.scrollTo(top, SCROLL_SECONDS),
    () => list.row(top - 1)?.upNewCanGetProAmination(),
    () => list.row(top)?.flowerAmination(),
    () => list.row(top)?.setLightActive(true),
    () => Promise.all(list.rows.map((row) => row.index <= top && row.doItemsScaleAnim())),
  ];
  await playSkippable(list.page, steps, () => void list.scrollTo(top), isCloseButton);
}
