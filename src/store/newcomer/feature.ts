import type { Feature } from '#common/Feature';
import { SDKManager } from '#platform/SDKManager';

/** A pack for new players, where the machine itself sells one. */
export const feature: Feature = { concerns: () => SDKManager.Plugin.isEnable() };
