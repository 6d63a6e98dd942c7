import { afterEach, beforeEach, expect, it } from 'vitest';
import { connectPorts, resetPorts } from '#framework/ports';
import { timeSaveSteps } from './testing/saveSteps';
import { UserDataModel } from './UserDataModel';

/** Half a frame is too much for a save that comes with every order; measured in milliseconds. */
const BUDGET = 4;

beforeEach(() => {
  resetPorts();
  connectPorts({ log: () => {} });
});

afterEach(() => {
  UserDataModel.writesReadableSave = true;
});

it.each([false, true])('a save step with a full board stays within its budget (readable copy: %s)', (readable) => {
  UserDataModel.writesReadableSave = readable;
  // The best step: other work on this machine must not fail it.
  expect(Math.min(...timeSaveSteps(60))).toBeLessThan(BUDGET);
});
