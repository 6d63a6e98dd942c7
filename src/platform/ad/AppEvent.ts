/** They bracket each video. */
export const AppEvent = {
  AD_START: 'com.appevent.ad.start',
  AD_END: 'com.appevent.ad.end',
} as const;
