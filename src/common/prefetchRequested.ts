import { Moment } from '#framework/Moment';

/** The game has opened, and there is time to fetch ahead: events that are online add the folders that come next. */
export const prefetchRequested = new Moment<[add: (...folders: readonly string[]) => void]>();
