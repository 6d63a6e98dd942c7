import { expect, vi } from 'vitest';
import type { EnMid } from '#schema/pb';
import type { GameServer } from '../GameServer';
import { eventually } from '../testing/eventually';
import { cutAt } from './cutAt';
import type { GamePage } from './GamePage';

/**
 * Runs `step`. When the server has granted the request of type `mid`, cuts the connection before the response arrives.
 * Then waits until the game has fetched the save with the grant. The game may have to restart.
 */
export async function cutAfterGrant(
  server: GameServer,
  page: GamePage,
  mid: EnMid,
  step: () => Promise<unknown>,
): Promise<void> {
  const fetched = vi.spyOn(page.game.PlayerManager, 'queryLatestUserData');
  cutAt(server, page, mid, true);
  await step().catch(() => {});
  const isFetched = () => fetched.mock.settledResults.some(({ type }) => type === 'fulfilled');
  await eventually(() => expect(page.game.Socket.isOver || isFetched()).toBe(true));
  fetched.mockRestore();
}
