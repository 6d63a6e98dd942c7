import { expect, vi } from 'vitest';
import type { EnMid } from '#schema/pb';
import type { GameServer } from '../GameServer';
import type { GamePage } from './GamePage';

/**
 * Cuts the connection at the next request of this type. If `isHeard` is true, the server still handles the request, and
 * only the response is lost.
 */
export function cutAt(
  { controls, faults }: GameServer,
  { game: { NetworkManager }, uid }: GamePage,
  mid: EnMid,
  isHeard: boolean,
): void {
  if (isHeard) {
    const answer = faults.sendResponse.bind(faults);
    const spy = vi.spyOn(faults, 'sendResponse').mockImplementation((each, send) => {
      if (each !== mid) return answer(each, send);
      spy.mockRestore();
      controls.cutConnection(uid);
    });
    return;
  }
  const room = NetworkManager.session.room ?? expect.fail('no room');
  const send = room.send.bind(room);
  const spy = vi.spyOn(room, 'send').mockImplementation((request) => {
    if (request.cmd !== mid) return send(request);
    spy.mockRestore();
    controls.cutConnection(uid);
    return Promise.reject(new Error('the connection is lost'));
  });
}
