/** Sent when a video starts, and when it has ended, was skipped or has failed. */
export const AppEvent = {
  AD_START: 'com.appevent.ad.start',
  AD_END: 'com.appevent.ad.end',
} as const;

declare module '#framework/EventPayloads' {
  interface EventPayloads {
    [AppEvent.AD_START]: undefined;
    [AppEvent.AD_END]: undefined;
  }
}
