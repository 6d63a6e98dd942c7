/*
 * Checks that a new version is applied, on the common mini-game runtime and on vivo. The fake
 * runtimes report the update as soon as a listener registers.
 */
import { beforeEach, expect, it, test, vi } from 'vitest';
import { connectPorts, resetPorts } from '#framework/host/ports';
import type { Updates } from './MiniGame';

beforeEach(() => {
  resetPorts();
  connectPorts({ log: () => {} });
  // Each test imports its modules after this reset, so that the manager and the test share one new
  // `runtime` object.
  vi.resetModules();
});

it('restarts with the new version when the player agrees', async () => {
  const { UpdateManager } = await import('./UpdateManager');
  const { runtime } = await import('./runtime');
  const updates = { onUpdateReady: (hear: () => void) => hear(), applyUpdate: vi.fn() } satisfies Updates;
  const showModal = vi.fn(({ success }) => success({ confirm: true }));
  runtime.game = { getUpdateManager: () => updates, showModal };
  new UpdateManager().onInit();
  // The manager may act on the dialog's answer only after a promise has settled, so the check
  // waits.
  await vi.waitFor(() => expect(updates.applyUpdate).toHaveBeenCalledTimes(1));
  expect(showModal).toHaveBeenCalledWith(expect.objectContaining({ showCancel: false, confirmText: '立即重启' }));
});

// State 1 leads to one restart, state 0 to none.
test.each([
  [1, 1],
  [0, 0],
])('on vivo, the update state %i restarts the game %i times', async (state, times) => {
  const { UpdateManager } = await import('./vivo/UpdateManager');
  const { runtime } = await import('./runtime');
  const applyUpdate = vi.fn();
  runtime.quick = { onUpdateReady: (hear) => hear(state), applyUpdate };
  new UpdateManager().onInit();
  expect(applyUpdate).toHaveBeenCalledTimes(times);
});
