/** Events for the start and the end of a video. */
export const AppEvent = {
  AD_START: 'com.appevent.ad.start',
  AD_END: 'com.appevent.ad.end',
} as const;

declare module '#framework/hooks/EventPayloads' {
  interface EventPayloads {
    [AppEvent.AD_START]: undefined;
    [AppEvent.AD_END]: undefined;
  }
}
