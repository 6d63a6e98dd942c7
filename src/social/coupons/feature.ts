import type { Feature } from '#common/Feature';
import { ports } from '#framework/ports';

/** Only mini games are opened with coupon links. */
export const feature: Feature = { concerns: () => ports.runtime.isMiniGame };
