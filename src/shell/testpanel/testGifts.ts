import type { Point } from '#engine/math';

type Gift = (from: Point) => void;

const gifts = new Map<string, Gift>();

/** What testers give themselves of an event, under the key of its button. It flies from a place in the world. */
export const registerTestGift = (key: string, give: Gift): void => void gifts.set(key, give);

/** Nothing while the event is away. */
export const giveTestGift = (key: string, from: Point): void => gifts.get(key)?.(from);
