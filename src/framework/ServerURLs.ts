/**
 * The game servers that this code knows; the build record names the one in use. A build that talks to another than the
 * released one is a test build, and one without a record talks to the developer's own machine.
 */
export const BaseURLs = {
  Release: 'https://api.picnic-kiosk.example/ormel/api/msg',
  Dev: 'http://localhost:2567/ormel/api/msg',
} as const;

export const SocketURLs = {
  Release: 'wss://room.picnic-kiosk.example',
  Dev: 'ws://localhost:2567',
} as const;
