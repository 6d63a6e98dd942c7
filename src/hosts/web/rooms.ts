import { Client, type ClientOptions, type Room } from 'colyseus.js';
import type { CreateRoomClient, RoomLink } from '#net/ports';
import type { SingleRoomState } from '#net/SingleRoomState';

/** Connects to rooms of the game server with the Colyseus client. */
export const openRooms: CreateRoomClient = (url, ticket) => {
  // The ticket is sent as a header instead of in the address, because addresses may be logged.
  const client = new CancellableClient(url, ticket ? { headers: { Authorization: `Bearer ${ticket}` } } : {});
  return {
    create: async (room, options) => new ColyseusLink(await client.create(room, options)),
    reconnect: async (token) => new ColyseusLink(await client.reconnect(token)),
    cancelJoin: () => client.cancel(),
  };
};

/** A Colyseus client whose join request can be cancelled. Otherwise, a late answer could open a second connection. */
class CancellableClient extends Client {
  private readonly abortController = new AbortController();
  private room: Room | undefined;

  constructor(url: string, options: ClientOptions) {
    super(url, options);
    const { http } = this;
    const { signal } = this.abortController;
    const post = http.post.bind(http);
    http.post = (path, options) => post(path, { ...options, signal });
  }

  cancel(): void {
    this.abortController.abort();
    // Rejects the join at once, because closing the socket may take long.
    this.room?.onError.invoke(0, 'given up');
    this.room?.connection.close();
  }

  protected override createRoom<T>(name: string): Room<T> {
    const room = super.createRoom<T>(name);
    this.room = room;
    return room;
  }
}

interface Encodable {
  toJSON(): SingleRoomState;
}

/** Adapts a Colyseus room to `RoomLink`. A state listener that is added late gets the current state at once. */
class ColyseusLink implements RoomLink {
  private hasState = false;

  constructor(private readonly room: Room<Encodable>) {
    // Not `once`, because the library skips another listener if one is removed during the event.
    room.onStateChange(() => {
      this.hasState = true;
    });
  }

  get id(): string {
    return this.room.roomId;
  }

  get sessionId(): string {
    return this.room.sessionId;
  }

  get reconnectionToken(): string {
    return this.room.reconnectionToken;
  }

  get isOpen(): boolean {
    return this.room.connection.isOpen;
  }

  onStateChange(listener: (state: SingleRoomState) => void): void {
    if (this.hasState) listener(this.room.state.toJSON());
    this.room.onStateChange((state) => listener(state.toJSON()));
  }

  onMessage(listener: (type: string | number, data: Uint8Array) => void): void {
    this.room.onMessage('*', (type, message: unknown) => {
      if (message instanceof Uint8Array) listener(type, message);
      else console.warn(`The server sent the message "${type}" in a form that the game does not use.`);
    });
  }

  onLeave(listener: (code: number) => void): void {
    this.room.onLeave((code) => listener(code));
  }

  onError(listener: (code: number, message: string) => void): void {
    this.room.onError((code, message) => listener(code, message ?? ''));
  }

  sendBytes(type: number, bytes: Uint8Array): void {
    this.room.sendBytes(type, bytes);
  }

  close(consented: boolean): void {
    this.room.removeAllListeners();
    // The library warns about messages that have no listener, and some may still arrive.
    this.room.onMessage('*', () => {});
    if (this.isOpen) void this.room.leave(consented);
  }
}
