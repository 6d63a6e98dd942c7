/** The save that is played here. */
export interface OwnSave {
  readonly version: number;
  /** All that the server gave or took up to this version of its save is here. */
  readonly knownServerVersion: number;
  /** Something was played here that the server may not have. */
  readonly hasUnsentPlay: boolean;
}

/** The server's save: an upload, and what the server itself has changed in it since. */
export interface ServedSave {
  readonly version: number;
  /** The version of that upload. */
  readonly playedVersion: number;
  /** The version with which something was last given or taken for good, or taken back. */
  readonly grantVersion: number;
  /** Which device has sent it; unknown for saves of before devices had names. */
  readonly origin: 'here' | 'elsewhere' | 'unknown';
  /**
   * What the server has changed in an upload of this very page: nothing that is not here, only what can be laid over a
   * running game, or more than that.
   */
  readonly serverChanges?: 'none' | 'fitting' | 'more' | undefined;
}

export type SaveChoice = 'own' | 'both' | 'server';

/**
 * The one place that decides which save counts. Two rules stand behind it: what somebody has played stays, and what was
 * given or taken counts whole or not at all. A save that goes up without knowing of a gift gives it back, and it can be
 * claimed again. `isRefused`: the server calls this save invalid. Where another device has gone on, `checkOrigin` of the
 * server refuses what must give way here.
 */
export function chooseSave(own: OwnSave, served: ServedSave, isRefused = false): SaveChoice {
  const { version, playedVersion: played, grantVersion: given, origin: from, serverChanges: news } = served;
  if (news) return news === 'fitting' ? 'both' : 'own';
  if (from === 'elsewhere' && given > own.knownServerVersion) return 'server';
  if (from === 'unknown' && isRefused) return 'server';
  // A question that got lost has counted as a step, too: it must not win over what was played elsewhere.
  const steps = from === 'elsewhere' && !own.hasUnsentPlay ? own.knownServerVersion : own.version;
  return version > steps && played >= steps ? 'server' : 'own';
}
