import { expect } from 'vitest';
import type { GamePage } from './GamePage';

/** From now on this page finds no way to its room as long as somebody is in a tunnel. */
export function mindTunnels({ game: { services } }: GamePage, isInTunnel: () => boolean): void {
  const { createRoomClient: openRooms } = services;
  services.createRoomClient = (...address) => {
    const rooms = openRooms?.(...address) ?? expect.fail('No rooms');
    const offline = <T>(ask: () => Promise<T>) => (isInTunnel() ? Promise.reject(new Error('offline')) : ask());
    return {
      ...rooms,
      create: (...seat) => offline(() => rooms.create(...seat)),
      reconnect: (token) => offline(() => rooms.reconnect(token)),
    };
  };
}
