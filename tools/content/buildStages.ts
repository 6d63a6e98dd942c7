/*
 * On a new machine, the game can be played before all content is built. These lists decide what is built first. If
 * something is missing in them, the player only waits a little longer.
 */

/** Bundles that can wait: music takes the longest, and the others belong to events and to later levels. */
const NOT_AT_START = /^(remote_|gameassets_audio_(cards|events|music|pass|pig))/;
/** Remote bundles that a new player sees until the first room is complete. */
const FIRST_REMOTE =
  /^remote_(activity_entrybuttons|card_face|drawing|merge_init|reward|roombuildanim_normal|rooms_room1060001|story|tasknpcspine|theme_picnic|views_(doublebet|giftpack|limitgift|roomroadmap|store))/;
/** Bundles that are needed next, or that the game loads in advance. */
const SOON_NEEDED = /^(gameassets|remote_(card_face|card_single|rooms_room1060002|views|warehouse))/;

/** Returns true if the stage includes a bundle. After the last stage, everything is built. */
export const stages: Readonly<Record<string, (bundle: string) => boolean>> = {
  first: (bundle) => !NOT_AT_START.test(bundle) || FIRST_REMOTE.test(bundle),
  soon: (bundle) => !NOT_AT_START.test(bundle) || FIRST_REMOTE.test(bundle) || SOON_NEEDED.test(bundle),
};
