/*
 * Runs `chooseSave` over tables of server saves, grouped by who made the last upload. The own save
 * stays at version 50 with server changes known up to 40, so each row varies only what differs
 * from that. The groups are joined into one list, where each gets its origin, and a single test
 * body fills in defaults and compares the result with `counts`.
 */
import { expect, test } from 'vitest';
import { chooseSave, type SaveChoice, type ServedSave } from './chooseSave';

/** This save has version 50, and knows the server's up to 40. */
const own = { version: 50, knownServerVersion: 40 };

/**
 * `counts` is the expected choice. Fields left out get their defaults in the test body.
 */
interface Case extends Partial<ServedSave> {
  readonly what: string;
  readonly version: number;
  readonly isRefused?: boolean;
  readonly hasUnsentPlay?: boolean;
  readonly counts: SaveChoice;
}

/**
 * `serverChanges` decides these rows before any version is compared, so even a refused save stays
 * in use.
 */
const ofThisPage: readonly Case[] = [
  { what: 'nothing has changed in it', version: 40, serverChanges: 'none', counts: 'own' },
  {
    what: 'nothing has changed in it, and it is called invalid',
    version: 40,
    serverChanges: 'none',
    isRefused: true,
    counts: 'own',
  },
  { what: 'it was given what can be laid over the game', version: 49, serverChanges: 'fitting', counts: 'both' },
  { what: 'it was given more: that is taken back', version: 49, serverChanges: 'more', counts: 'own' },
];

/**
 * With the same origin, both numbers are compared with 50. Version 51 with 50 played passes both
 * checks and the server wins; 53 with only 49 played fails the second, so the own save stays.
 */
const ofThisDevice: readonly Case[] = [
  { what: 'less was played in it', version: 45, counts: 'own' },
  { what: 'it is this very one', version: 50, counts: 'own' },
  {
    what: 'it was given something, and nobody has played on',
    version: 51,
    playedVersion: 50,
    grantVersion: 51,
    counts: 'server',
  },
  {
    what: 'it was given several things while play went on',
    version: 53,
    playedVersion: 49,
    grantVersion: 53,
    counts: 'own',
  },
  { what: 'the copy here is older', version: 60, counts: 'server' },
  { what: 'less was played in it, and ours is called invalid', version: 45, isRefused: true, counts: 'own' },
];

/**
 * A grant counts only above 40, so 40 changes nothing and 41 decides for the server. Without
 * unsent play, versions are compared with 40 instead of 50, which is why 41 already wins.
 */
const ofAnother: readonly Case[] = [
  { what: 'less was played in it, and nothing given', version: 45, grantVersion: 40, counts: 'own' },
  { what: 'less was played in it, but something given', version: 45, grantVersion: 41, counts: 'server' },
  { what: 'more was played in it', version: 60, grantVersion: 40, counts: 'server' },
  { what: 'one step was played in it, and none here since', version: 41, hasUnsentPlay: false, counts: 'server' },
  { what: 'it has lost what this device had sent', version: 39, hasUnsentPlay: false, counts: 'own' },
  { what: 'it is the one from which this page goes on', version: 40, hasUnsentPlay: false, counts: 'own' },
];

/**
 * Only for an unknown origin does a refusal make an older server save win.
 */
const ofNobodyKnows: readonly Case[] = [
  { what: 'it is older', version: 45, counts: 'own' },
  { what: 'it is newer', version: 60, counts: 'server' },
  { what: 'it is older, but ours is called invalid', version: 45, isRefused: true, counts: 'server' },
];

test.each([
  ...ofThisPage.map((each) => ({ whose: 'this page', origin: 'here' as const, ...each })),
  ...ofThisDevice.map((each) => ({ whose: 'this device', origin: 'here' as const, ...each })),
  ...ofAnother.map((each) => ({ whose: 'another device', origin: 'elsewhere' as const, ...each })),
  ...ofNobodyKnows.map((each) => ({ whose: 'nobody knows whom', origin: 'unknown' as const, ...each })),
])(
  'the server has a save of $whose, and $what: $counts',
  ({ isRefused, hasUnsentPlay = true, counts, playedVersion: played, grantVersion: given = 0, ...served }) => {
    // Without its own value, `playedVersion` equals `version`, as if the server had added nothing
    // since the upload.
    expect(
      chooseSave(
        { ...own, hasUnsentPlay },
        { playedVersion: played ?? served.version, grantVersion: given, ...served },
        isRefused,
      ),
    ).toBe(counts);
  },
);
