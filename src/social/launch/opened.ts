import { Moment } from '#framework/Moment';
import type { LaunchOptions } from '#platform/LaunchOptions';

/** Emitted when the game was opened or resumed. Used for platforms that can open a certain part of the game. */
export const opened = new Moment<[options: LaunchOptions]>();
