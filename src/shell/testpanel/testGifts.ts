import type { Point } from '#engine/math';

type Gift = (from: Point) => void;

const gifts = new Map<string, Gift>();

/**
 * Registers what a button of the test panel does for an event. `give` gets the world position where reward animations
 * start.
 */
export const registerTestGift = (key: string, give: Gift): void => void gifts.set(key, give);

/** Runs the function that an event has registered for this button. Does nothing if the event is not loaded. */
export const giveTestGift = (key: string, from: Point): void => gifts.get(key)?.(from);
