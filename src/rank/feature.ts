import type { Feature } from '#common/Feature';

/** Always there: what a ranking brought may come with the login after its event has ended. */
export const feature: Feature = { concerns: ({ level }) => level >= 3 };
