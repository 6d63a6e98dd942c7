import type { GameModule } from '#framework/GameEnum';
import { Moment } from '#framework/Moment';

/** Another module is in use from now on. */
export const moduleChanged = new Moment<[module: GameModule]>();
