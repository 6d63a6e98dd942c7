import { Moment } from '#framework/Moment';
import type { LaunchOptions } from '#platform/LaunchOptions';

/** The game was opened, or shows again; runtimes that lead players to places of the game attach here. */
export const opened = new Moment<[options: LaunchOptions]>();
