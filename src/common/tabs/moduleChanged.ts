import type { GameModule } from '#framework/constants/GameEnum';
import { Moment } from '#framework/hooks/Moment';

/** Emitted when the main game or the cups are selected as the current module. */
export const moduleChanged = new Moment<[module: GameModule]>();
