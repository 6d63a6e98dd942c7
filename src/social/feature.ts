import { everybody, type Feature } from '#common/Feature';

/** Everybody gets mail, and everybody may have been invited. */
export const feature: Feature = { concerns: everybody };
