/*
 * Checks the choice between the save of this page and the one on the server, as a table of cases.
 * The cases are grouped by where the server's save comes from, and each group fixes `from` for its
 * rows. One test body fills in what a row leaves out and compares the verdict.
 */
import { expect, test } from 'vitest';
import { type ServedSave, type Verdict, whichCounts } from './whichCounts';

/** This save has version 50, and knows the server's up to 40. */
const own = { version: 50, knows: 40 };

/**
 * `version` is required because `played` falls back to it. `isAhead` describes our own save, not
 * the server's.
 */
interface Case extends Partial<ServedSave> {
  readonly what: string;
  readonly version: number;
  readonly isRefused?: boolean;
  readonly isAhead?: boolean;
  readonly counts: Verdict;
}

/**
 * Here `news` decides, not the version: at the same version 49, "fitting" gives "both" and "more"
 * gives "own".
 */
const ofThisPage: readonly Case[] = [
  { what: 'nothing has changed in it', version: 40, news: 'none', counts: 'own' },
  {
    what: 'nothing has changed in it, and it is called invalid',
    version: 40,
    news: 'none',
    isRefused: true,
    counts: 'own',
  },
  { what: 'it was given what can be laid over the game', version: 49, news: 'fitting', counts: 'both' },
  { what: 'it was given more: that is taken back', version: 49, news: 'more', counts: 'own' },
];

/**
 * `played` is compared with our 50, not `version`: 53 with `played` 49 loses, although 53 is
 * higher. A refusal does not change the verdict for 45.
 */
const ofThisDevice: readonly Case[] = [
  { what: 'less was played in it', version: 45, counts: 'own' },
  { what: 'it is this very one', version: 50, counts: 'own' },
  { what: 'it was given something, and nobody has played on', version: 51, played: 50, given: 51, counts: 'server' },
  { what: 'it was given several things while play went on', version: 53, played: 49, given: 53, counts: 'own' },
  { what: 'the copy here is older', version: 60, counts: 'server' },
  { what: 'less was played in it, and ours is called invalid', version: 45, isRefused: true, counts: 'own' },
];

/**
 * `given` matters relative to the 40 that we know: 40 is nothing new, 41 is. If we are not ahead,
 * the server's version must exceed 40 to count.
 */
const ofAnother: readonly Case[] = [
  { what: 'less was played in it, and nothing given', version: 45, given: 40, counts: 'own' },
  { what: 'less was played in it, but something given', version: 45, given: 41, counts: 'server' },
  { what: 'more was played in it', version: 60, given: 40, counts: 'server' },
  { what: 'one step was played in it, and none here since', version: 41, isAhead: false, counts: 'server' },
  { what: 'it has lost what this device had sent', version: 39, isAhead: false, counts: 'own' },
  { what: 'it is the one from which this page goes on', version: 40, isAhead: false, counts: 'own' },
];

/**
 * Only in this group does a refusal turn the verdict for version 45 from "own" to "server".
 */
const ofNobodyKnows: readonly Case[] = [
  { what: 'it is older', version: 45, counts: 'own' },
  { what: 'it is newer', version: 60, counts: 'server' },
  { what: 'it is older, but ours is called invalid', version: 45, isRefused: true, counts: 'server' },
];

test.each([
  ...ofThisPage.map((each) => ({ whose: 'this page', from: 'here' as const, ...each })),
  ...ofThisDevice.map((each) => ({ whose: 'this device', from: 'here' as const, ...each })),
  ...ofAnother.map((each) => ({ whose: 'another device', from: 'elsewhere' as const, ...each })),
  ...ofNobodyKnows.map((each) => ({ whose: 'nobody knows whom', from: 'unknown' as const, ...each })),
])(
  'the server has a save of $whose, and $what: $counts',
  ({ isRefused, isAhead = true, counts, played, given = 0, ...served }) => {
    // A row with only version 45 is tested with `played` 45 and `given` 0, against our version 50.
    expect(whichCounts({ ...own, isAhead }, { played: played ?? served.version, given, ...served }, isRefused)).toBe(
      counts,
    );
  },
);
