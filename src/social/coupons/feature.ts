import type { Feature } from '#common/Feature';
import { ports } from '#framework/host/ports';

/** Loaded only in mini games and quick games. */
export const feature: Feature = { concerns: () => ports.runtime.isMiniGame };
