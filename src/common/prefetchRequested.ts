import { Moment } from '#framework/hooks/Moment';

/**
 * Emitted after the start, when the game has time to download files in advance. Call `add` with the asset folders that
 * the player may need next.
 */
export const prefetchRequested = new Moment<[add: (...folders: readonly string[]) => void]>();
