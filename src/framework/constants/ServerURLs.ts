/**
 * URLs of the game server for HTTP requests.
 * `GameUtils.isTest()` returns false only for a build with the URL `Release`.
 */
export const BaseURLs = {
  Release: 'https://api.picnic-kiosk.example/ormel/api/msg',
  Dev: 'http://localhost:2567/ormel/api/msg',
} as const;

export const SocketURLs = {
  Release: 'wss://room.picnic-kiosk.example',
  Dev: 'ws://localhost:2567',
} as const;
