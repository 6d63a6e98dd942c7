import { afterEach, beforeEach, expect, it } from 'vitest';
import { connectPorts, resetPorts } from '#framework/host/ports';
import { timeSaveSteps } from './testing/saveSteps';
import { UserDataModel } from './UserDataModel';

/** Maximum time of a save in milliseconds. The game saves after each order, and this must not delay a frame. */
const MAX_SAVE_MS = 4;

beforeEach(() => {
  resetPorts();
  connectPorts({ log: () => {} });
});

afterEach(() => {
  UserDataModel.writesReadableSave = true;
});

it.each([false, true])('saves a full board in less than 4 ms (readable: %s)', (readable) => {
  UserDataModel.writesReadableSave = readable;
  // Checks the fastest save, because other programs can slow down the test.
  expect(Math.min(...timeSaveSteps(60))).toBeLessThan(MAX_SAVE_MS);
});
