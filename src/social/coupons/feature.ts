import type { Feature } from '#common/Feature';
import { ports } from '#framework/ports';

/** Mini games are opened by links that bring a present. */
export const feature: Feature = { concerns: () => ports.runtime.isMiniGame };
