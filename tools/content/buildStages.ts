/*
 * On a fresh machine somebody plays while most of the content is still being made. Where these lists are too short he
 * waits a little; nothing else happens.
 */

/** Music takes longest, and the rest belongs to events and later levels. */
const NOT_AT_START = /^(remote_|gameassets_audio_(cards|events|music|pass|pig))/;
/** Of the resource server, what a newcomer sees until his first room is furnished. */
const FIRST_REMOTE =
  /^remote_(activity_entrybuttons|card_face|drawing|merge_init|reward|roombuildanim_normal|rooms_room1060001|story|tasknpcspine|theme_picnic|views_(doublebet|giftpack|limitgift|roomroadmap|store))/;
/** What comes next, and what the game fetches ahead for it. */
const SOON_NEEDED = /^(gameassets|remote_(card_face|card_single|rooms_room1060002|views|warehouse))/;

/** Whether a bundle is made with this stage; after the last one comes everything. */
export const stages: Readonly<Record<string, (bundle: string) => boolean>> = {
  first: (bundle) => !NOT_AT_START.test(bundle) || FIRST_REMOTE.test(bundle),
  soon: (bundle) => !NOT_AT_START.test(bundle) || FIRST_REMOTE.test(bundle) || SOON_NEEDED.test(bundle),
};
