import { expect, vi } from 'vitest';
import type { EnMid } from '#schema/pb';
import type { GameServer } from '../GameServer';
import { eventually } from '../testing/eventually';
import type { GamePage } from './GamePage';

/**
 * Runs `step`. When the server has granted the request of type `mid`, cuts the connection before the response arrives.
 * Then waits until a save has confirmed or undone the grant.
 */
export async function cutAfterGrant(
  { controls, accounts }: GameServer,
  { game: { PlayerManager }, save, uid }: GamePage,
  mid: EnMid,
  step: () => Promise<unknown>,
): Promise<void> {
  const stored = () => accounts.find(uid)?.save;
  const before = stored()?.grant;
  const fetched = vi.spyOn(PlayerManager, 'queryLatestUserData');
  controls.loseNextResponse(mid);
  const response = step();
  await eventually(() => expect(stored()?.grant).not.toBe(before));
  controls.cutConnection(uid);
  await response.catch(() => {});
  await eventually(() => expect(fetched).toHaveBeenCalled());
  await fetched.mock.results[0]?.value;
  fetched.mockRestore();
  await eventually(() => {
    if (!save.isBusy) PlayerManager.forceSync();
    expect(stored()?.grant).toBeUndefined();
  });
}
