/* The module that tools/publisher.ts creates for a build. */

declare module 'virtual:publisher' {
  /** Libraries that the publisher has added to this build. */
  export const brought: import('./PublisherModule').PublisherModule;
  export const settings: Partial<import('#platform/channelSettings').ChannelSettings>;
}
