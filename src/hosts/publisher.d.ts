/* What tools/publisher.ts puts into a build. */

declare module 'virtual:publisher' {
  export const brought: import('./Brought').Brought;
  export const settings: Partial<import('#platform/channelSettings').ChannelSettings>;
}
