import type { Feature } from '#common/Feature';
import { native } from '#platform/nativeApp';

/** The players of the TapTap store have a group of their own there. */
export const feature: Feature = { concerns: () => native.app?.getNativeChannel() === 'taptap' };
