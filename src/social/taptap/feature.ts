import type { Feature } from '#common/Feature';
import { native } from '#platform/nativeApp';

/** Loaded only in builds for the TapTap store. */
export const feature: Feature = { concerns: () => native.app?.getNativeChannel() === 'taptap' };
