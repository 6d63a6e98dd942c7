import { Client, type Room } from 'colyseus.js';
import type { HttpReply, HttpTransport } from '#framework/host/ports';
import type { CreateRoomClient, RoomLink } from '#net/ports';
import type { SingleRoomState } from '#net/SingleRoomState';

/** Returns a function that connects to rooms of the game server with the Colyseus client. */
export const createRoomOpener =
  (http: HttpTransport): CreateRoomClient =>
  (url, ticket) => {
    const client = new CancellableClient(url, http, ticket);
    return {
      create: async (room, options) => new ColyseusLink(await client.create(room, options)),
      reconnect: async (token) => new ColyseusLink(await client.reconnect(token)),
      cancelJoin: () => client.cancel(),
    };
  };

/**
 * A Colyseus client whose join can be cancelled. Otherwise, a late answer could open a second connection. It sends the
 * join request with the game's own `http`, because the library's requests cannot be cancelled.
 */
class CancellableClient extends Client {
  private abortRequest = (): void => {};
  private room: Room | undefined;

  constructor(url: string, http: HttpTransport, ticket: string | undefined) {
    super(url);
    // The ticket is sent as a header instead of in the address, because addresses may be logged.
    const headers = { 'content-type': 'application/json', ...(ticket && { Authorization: `Bearer ${ticket}` }) };
    this.http.post = async (path, { body } = {}) => {
      const { reply, abort } = http.post(this.getHttpEndpoint(path), String(body), headers);
      this.abortRequest = abort;
      return { data: readAnswer(await reply) } as Awaited<ReturnType<Client['http']['post']>>;
    };
  }

  cancel(): void {
    this.abortRequest();
    // Rejects the join at once, because closing the socket may take long.
    this.room?.onError.invoke(0, 'given up');
    this.room?.connection.close();
  }

  protected override createRoom<T>(name: string): Room<T> {
    const room = super.createRoom<T>(name);
    // Removes a listener that logs the errors, because the text of a refusal can contain a reconnection token.
    room.onError.clear();
    this.room = room;
    return room;
  }
}

/**
 * Returns the seat in the room, or the reason of a refusal. Ignores the HTTP status, because Colyseus sends refusals with
 * status 200 or 406.
 */
function readAnswer({ status, bytes }: HttpReply): unknown {
  try {
    return JSON.parse(new TextDecoder().decode(bytes));
  } catch {
    throw new Error(`The server has answered the login with status ${status}, and with ${bytes.length} unknown bytes.`);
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
      // Depending on how the server sends a message, the library delivers its bytes in one of two forms.
      const bytes = message instanceof ArrayBuffer ? new Uint8Array(message) : message;
      if (typeof type !== 'object' && bytes instanceof Uint8Array) listener(type, bytes);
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
    this.room.sendBytes(type, bytes.slice().buffer);
  }

  close(consented: boolean): void {
    this.room.removeAllListeners();
    // The library warns about messages that have no listener, and some may still arrive.
    this.room.onMessage('*', () => {});
    if (this.isOpen) void this.room.leave(consented);
  }
}
