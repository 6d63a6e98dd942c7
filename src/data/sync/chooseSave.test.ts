/*
 * Checks which save `chooseSave` picks, with one table of cases for each source of the server
 * save. All cases are compared with the same `own`, so their numbers matter only in relation to
 * its versions 50 and 40. A case states what is special about it, the list at the end adds the
 * origin of its table, and the test body fills in the remaining values.
 */
import { expect, test } from 'vitest';
import { chooseSave, type SaveChoice, type ServedSave } from './chooseSave';

/** The save on this device. It contains all changes by the server up to version 40. */
const own = { version: 50, knownServerVersion: 40 };

interface Case extends Partial<ServedSave> {
  readonly what: string;
  /**
   * Required, unlike the other fields of the server save, because `playedVersion` falls back to
   * it.
   */
  readonly version: number;
  readonly isRefused?: boolean;
  readonly hasUnsentPlay?: boolean;
  readonly counts: SaveChoice;
}

/**
 * `serverChanges` decides these cases before versions, origin or refusal are looked at. So
 * "fitting" gives "both" although 49 is below 50.
 */
const fromThisPage: readonly Case[] = [
  { what: 'nothing has changed in it', version: 40, serverChanges: 'none', counts: 'own' },
  {
    what: 'nothing has changed in it, but the server has refused ours',
    version: 40,
    serverChanges: 'none',
    isRefused: true,
    counts: 'own',
  },
  { what: 'its grants can be applied to the running game', version: 49, serverChanges: 'fitting', counts: 'both' },
  { what: 'its grants cannot be applied to the running game', version: 49, serverChanges: 'more', counts: 'own' },
];

/**
 * Here the server save must be newer than 50 and its last upload must be at least 50. Version 51
 * with upload 50 passes, but 53 with upload 49 does not. The grant versions change nothing for
 * this origin.
 */
const fromThisDevice: readonly Case[] = [
  { what: 'it has less progress', version: 45, counts: 'own' },
  { what: 'it is the same save', version: 50, counts: 'own' },
  {
    what: 'it has a new grant, and nothing was played since',
    version: 51,
    playedVersion: 50,
    grantVersion: 51,
    counts: 'server',
  },
  {
    what: 'it has new grants, but the game has continued here',
    version: 53,
    playedVersion: 49,
    grantVersion: 53,
    counts: 'own',
  },
  { what: 'it has more progress', version: 60, counts: 'server' },
  { what: 'it has less progress, but the server has refused ours', version: 45, isRefused: true, counts: 'own' },
];

/**
 * A grant above 40 wins at once, even with version 45. Otherwise the limit is 50, or 40 without
 * unsent play. That is why 41 wins in that case, while 39 and 40 do not.
 */
const fromOtherDevice: readonly Case[] = [
  { what: 'it has less progress and no new grant', version: 45, grantVersion: 40, counts: 'own' },
  { what: 'it has less progress, but a new grant', version: 45, grantVersion: 41, counts: 'server' },
  { what: 'it has more progress', version: 60, grantVersion: 40, counts: 'server' },
  { what: 'it has some new progress, and this device has none', version: 41, hasUnsentPlay: false, counts: 'server' },
  { what: 'it lacks the last upload of this device', version: 39, hasUnsentPlay: false, counts: 'own' },
  { what: 'this page has started with it', version: 40, hasUnsentPlay: false, counts: 'own' },
];

/**
 * Only for this origin does a refusal turn the choice: version 45 loses to 50, but is used once
 * ours is refused.
 */
const fromUnknownDevice: readonly Case[] = [
  { what: 'it is older', version: 45, counts: 'own' },
  { what: 'it is newer', version: 60, counts: 'server' },
  { what: 'it is older, but the server has refused ours', version: 45, isRefused: true, counts: 'server' },
];

test.each([
  ...fromThisPage.map((each) => ({ whose: 'this page', origin: 'here' as const, ...each })),
  ...fromThisDevice.map((each) => ({ whose: 'this device', origin: 'here' as const, ...each })),
  ...fromOtherDevice.map((each) => ({ whose: 'another device', origin: 'elsewhere' as const, ...each })),
  ...fromUnknownDevice.map((each) => ({ whose: 'an unknown device', origin: 'unknown' as const, ...each })),
])(
  'uses "$counts" if the server save comes from $whose, and $what',
  ({ isRefused, hasUnsentPlay = true, counts, playedVersion: played, grantVersion: given = 0, ...served }) => {
    // Without other values, the last upload is the served version itself, and grant version 0 is
    // below 40, so it does not count as a new grant.
    expect(
      chooseSave(
        { ...own, hasUnsentPlay },
        { playedVersion: played ?? served.version, grantVersion: given, ...served },
        isRefused,
      ),
    ).toBe(counts);
  },
);
