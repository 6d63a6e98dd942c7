import { Moment } from '#framework/hooks/Moment';
import type { LaunchOptions } from '#platform/LaunchOptions';

/** Emitted when the game was opened or resumed. `options` can contain the parameters of a link. */
export const gameOpened = new Moment<[options: LaunchOptions]>();
