import { RedDotManager } from './RedDotManager';
import type { RedDotType } from './RedDotType';

/** Shows or hides all dots of these types. Call it when one of their conditions may have changed. */
export const refreshRedDots = (...types: readonly RedDotType[]): void => RedDotManager.sendRedDotRefresh(types);
