/*
 * Lets single WebSocket connections use Base64 texts, chosen by the query of the request that
 * opens them. The socket itself is wrapped, so the inherited transport goes on working with bytes.
 */
import type { IncomingMessage } from 'node:http';
import { WebSocketTransport } from '@colyseus/ws-transport';

type Socket = Parameters<WebSocketTransport['onConnection']>[0];

/**
 * Sends and receives all messages as Base64 texts if the address contains "frames=base64". Some runtimes have sockets
 * without binary data.
 */
export class TextTransport extends WebSocketTransport {
  protected override onConnection(socket: Socket, request: IncomingMessage): Promise<void> {
    // The socket must be wrapped before the inherited method gets it, or the first messages could
    // leave as binary frames.
    if (/[?&]frames=base64(&|$)/.test(request.url ?? '')) useTextMessages(socket);
    return super.onConnection(socket, request);
  }
}

function useTextMessages(socket: Socket): void {
  // Bound before the methods are replaced, otherwise the wrappers would call themselves without
  // end.
  const send = socket.send.bind(socket) as (text: string, done?: (error?: Error) => void) => void;
  const emit = socket.emit.bind(socket) as (event: string, ...news: unknown[]) => boolean;
  Object.assign(socket, {
    send: (data: Uint8Array, _options: object, done?: (error?: Error) => void) =>
      send(Buffer.from(data).toString('base64'), done),
    emit: (event: string, data: unknown, ...more: unknown[]) =>
      event === 'message' ? emit(event, Buffer.from(String(data), 'base64'), true) : emit(event, data, ...more),
  });
}
