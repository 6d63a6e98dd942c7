import type { Feature } from '#common/Feature';
import { ports } from '#framework/ports';

/** Loaded only in mini games and quick games. */
export const feature: Feature = { concerns: () => ports.runtime.isMiniGame };
