import type { Feature } from '#common/Feature';
import { native } from '#platform/nativeApp';

/** Loaded only in builds for stores that have a group chat of the players. */
export const feature: Feature = { concerns: () => native.app?.store?.hasPlayerGroup === true };
