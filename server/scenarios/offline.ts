import type { CreateRoomClient } from '#net/ports';

const lost = () => Promise.reject(new Error('offline'));

/** Replaces the client for server rooms. All connections fail. */
export const offline: CreateRoomClient = () => ({ create: lost, reconnect: lost, cancelJoin: () => {} });
