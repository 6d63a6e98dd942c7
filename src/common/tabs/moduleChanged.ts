import type { GameModule } from '#framework/GameEnum';
import { Moment } from '#framework/Moment';

/** Emitted when the main game or the cups are selected as the current module. */
export const moduleChanged = new Moment<[module: GameModule]>();
