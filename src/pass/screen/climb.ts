import { delayPromise } from '#framework/utils/GameUtils';
import { isCloseButton } from '#framework/views/isCloseButton';
import { playSkippable } from '#framework/views/playSkippable';
import type { PassList } from './PassList';

const START_DELAY_SECONDS = 1;
const SCROLL_SECONDS = 0.99;

/**
 * Animates a new level in the list. The player can skip this with a touch, because the level is already reached in the
 * save.
 */
export async function climb(list: PassList, level: number): Promise<void> {
  const steps = [
    () => delayPromise(START_DELAY_SECONDS),
    () => list.row(level - 1)?.setLightActive(false),
    () => list.scrollTo(level, SCROLL_SECONDS),
    () => list.row(level - 1)?.upNewCanGetProAmination(),
    () => list.row(level)?.flowerAmination(),
    () => list.row(level)?.setLightActive(true),
    () => Promise.all(list.rows.map((row) => row.index <= level && row.doItemsScaleAnim())),
  ];
  await playSkippable(list.page, steps, () => void list.scrollTo(level), isCloseButton);
}
