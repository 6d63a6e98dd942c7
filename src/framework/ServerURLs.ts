/**
 * URLs of the game servers. The build record says which one a build uses.
 * A build that uses another URL than `Release` is a test build.
 */
export const BaseURLs = {
  Release: 'https://api.picnic-kiosk.example/ormel/api/msg',
  Dev: 'http://localhost:2567/ormel/api/msg',
} as const;

export const SocketURLs = {
  Release: 'wss://room.picnic-kiosk.example',
  Dev: 'ws://localhost:2567',
} as const;
