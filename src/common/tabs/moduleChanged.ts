import type { GameModule } from '#framework/GameEnum';
import { Moment } from '#framework/Moment';

/** Emitted when the player changes between the main game and the cups. */
export const moduleChanged = new Moment<[module: GameModule]>();
