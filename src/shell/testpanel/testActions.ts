import type { Point } from '#engine/math';

type TestAction = (from: Point) => void;

const actions = new Map<string, TestAction>();

/**
 * Registers what a button of the test panel does for an event. `action` gets the world position where reward animations
 * start.
 */
export const registerTestAction = (key: string, action: TestAction): void => void actions.set(key, action);

/** Runs the function that an event has registered for this button. Does nothing if the event is not loaded. */
export const runTestAction = (key: string, from: Point): void => actions.get(key)?.(from);
