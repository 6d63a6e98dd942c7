/** The save on this device. */
export interface OwnSave {
  readonly version: number;
  /** Version up to which this save contains all changes by the server. */
  readonly knownServerVersion: number;
  /** True if the player has done something here that the server may not know. */
  readonly hasUnsentPlay: boolean;
}

/** The server save: the last upload, and what the server has changed in it since. */
export interface ServedSave {
  readonly version: number;
  /** Version of the last upload. */
  readonly playedVersion: number;
  /** Lowest version that another device must have loaded before it can upload. A new or undone grant raises it. */
  readonly grantVersion: number;
  /** Device that has sent the last upload. "unknown" for old saves, which contain no device. */
  readonly origin: 'here' | 'elsewhere' | 'unknown';
  /**
   * What the server has changed in an upload of this page. "none": nothing new. "fitting": the changes can be applied
   * to the running game. "more": they cannot. undefined if this page does not know the upload, for example because
   * another device has sent it.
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
  // A request that got no response has raised the version, too. Without unsent progress, that version must not win over
  // progress from another device.
  const steps = origin === 'elsewhere' && !own.hasUnsentPlay ? own.knownServerVersion : own.version;
  return version > steps && playedVersion >= steps ? 'server' : 'own';
}
