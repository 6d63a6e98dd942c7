/*
 * On a new machine, the game can be played before all content is built. These lists decide what is built first. If
 * something is missing in them, the player only waits a little longer.
 */

/** Bundles that the stage `first` leaves out, unless `FIRST_REMOTE` matches them. */
const NOT_AT_START = /^(remote_|gameassets_audio_(cards|events|music|pass|pig))/;
/** Remote bundles that are built first, because new players need them early. */
const FIRST_REMOTE =
  /^remote_(activity_entrybuttons|card_face|drawing|merge_init|reward|roombuildanim_normal|rooms_room1060001|story|tasknpcspine|theme_picnic|views_(doublebet|giftpack|limitgift|roomroadmap|store))/;
/** Bundles of the stage `soon`, in addition to those of the stage `first`. */
const SOON_NEEDED = /^(gameassets|remote_(card_face|card_single|rooms_room1060002|views|warehouse))/;

/** Functions that return true for the bundles of a build stage. A build without a stage includes all bundles. */
export const stages: Readonly<Record<string, (bundle: string) => boolean>> = {
  /** Only writes the generated code, which needs no bundle. */
  code: () => false,
  first: (bundle) => !NOT_AT_START.test(bundle) || FIRST_REMOTE.test(bundle),
  soon: (bundle) => !NOT_AT_START.test(bundle) || FIRST_REMOTE.test(bundle) || SOON_NEEDED.test(bundle),
};
