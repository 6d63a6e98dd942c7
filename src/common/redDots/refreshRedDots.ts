import { RedDotManager } from './RedDotManager';
import type { RedDotType } from './RedDotType';

/** To be called by whoever changes what one of these dots depends on. */
export const refreshRedDots = (...types: readonly RedDotType[]): void => RedDotManager.sendRedDotRefresh(types);
