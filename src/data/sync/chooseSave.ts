/** The save on this device. */
export interface OwnSave {
  readonly version: number;
  /** This save contains all changes that the server has made up to this version. */
  readonly knownServerVersion: number;
  /** True if this device may have progress that the server does not have. */
  readonly hasUnsentPlay: boolean;
}

/** The server save: the last upload, and what the server has changed in it since. */
export interface ServedSave {
  readonly version: number;
  /** Version of the last upload. */
  readonly playedVersion: number;
  /**
   * Another device can upload only after it has loaded this version or a newer one. New grants and undone grants raise
   * this number.
   */
  readonly grantVersion: number;
  /** Device that has sent the last upload. "unknown" for old saves, which contain no device. */
  readonly origin: 'here' | 'elsewhere' | 'unknown';
  /**
   * What the server has changed in the save since this game uploaded it.
   * "none": nothing new.
   * "fitting": changes that can be applied to the running game.
   * "more": changes that cannot be applied to the running game.
   * undefined if this is unknown, for example because another device has uploaded the save.
   */
  readonly serverChanges?: 'none' | 'fitting' | 'more' | undefined;
}

export type SaveChoice = 'own' | 'both' | 'server';

/**
 * Decides which save is used: "own" (this device), "server", or "both" for this save with the server's changes.
 *
 * Normally, the save with more progress is used. But if the server save comes from another device and contains a grant
 * that this save lacks, the server save is used.
 *
 * `isRefused` is true if the server has refused this save.
 */
export function chooseSave(own: OwnSave, served: ServedSave, isRefused = false): SaveChoice {
  const { version, playedVersion, grantVersion, origin, serverChanges } = served;
  if (serverChanges) return serverChanges === 'fitting' ? 'both' : 'own';
  if (origin === 'elsewhere' && grantVersion > own.knownServerVersion) return 'server';
  if (origin === 'unknown' && isRefused) return 'server';
  // Requests without a response also raise `own.version`. If this device has no unsent progress, such a version must
  // not win over progress from another device.
  const steps = origin === 'elsewhere' && !own.hasUnsentPlay ? own.knownServerVersion : own.version;
  return version > steps && playedVersion >= steps ? 'server' : 'own';
}
