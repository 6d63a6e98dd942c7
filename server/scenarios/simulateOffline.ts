/*
 * Lets a test switch a page's connection attempts between failing and working, without replacing
 * `createRoomClient` again each time.
 */
import { expect } from 'vitest';
import type { GamePage } from './GamePage';

/** Makes all new connections of this page fail while `isOffline` returns true. */
export function simulateOffline({ game: { services } }: GamePage, isOffline: () => boolean): void {
  const { createRoomClient: openRooms } = services;
  services.createRoomClient = (...address) => {
    const rooms = openRooms?.(...address) ?? expect.fail('No rooms');
    // Asks `isOffline` at each attempt, so that clients created earlier follow a change too.
    const offline = <T>(request: () => Promise<T>) => (isOffline() ? Promise.reject(new Error('offline')) : request());
    return {
      ...rooms,
      create: (...joinOptions) => offline(() => rooms.create(...joinOptions)),
      reconnect: (token) => offline(() => rooms.reconnect(token)),
    };
  };
}
