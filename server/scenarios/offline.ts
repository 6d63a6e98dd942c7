import type { CreateRoomClient } from '#net/ports';

const lost = () => Promise.reject(new Error('offline'));

/** In place of the room client: there is no way to any room. */
export const offline: CreateRoomClient = () => ({ create: lost, reconnect: lost, cancelJoin: () => {} });
