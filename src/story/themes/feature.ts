import type { Feature } from '#common/Feature';

/** Loaded from level 2. Earlier, players do not open the drawer, which has the button for this window. */
export const feature: Feature = { concerns: ({ level }) => level >= 2 };
