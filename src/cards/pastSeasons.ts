import type { Activity } from '#activity/Activity';
import type { CardMatchData } from './records/CardMatchData';

/** All season ids have the same length, so they can be compared as strings. */
const isBefore = (a: CardMatchData, season: string): boolean => a.matchId < season;
const isUpTo = (a: CardMatchData, season: string): boolean => a.matchId <= season;

export interface CurrentSeason {
  /** Id of the season that can be played, or "". */
  readonly running: string;
  /** Id of the season that the player joined last, or "". */
  readonly joined: string;
  readonly event: Activity | undefined;
}

/**
 * Returns the albums that the history lists as past seasons. Seasons repeat, so a settled album is listed even if its
 * id is higher than that of the current season.
 */
export function findPastAlbums(albums: readonly CardMatchData[], now: CurrentSeason): CardMatchData[] {
  return albums.filter((album) => (album.isSettled && album.matchId !== now.running) || isPast(album, now));
}

function isPast(album: CardMatchData, { running, joined, event }: CurrentSeason): boolean {
  if (joined) return running ? isBefore(album, joined) : isUpTo(album, joined);
  if (!event) return true;
  const season = event.activityParam;
  if (event.isOnlineButClose()) return isUpTo(album, season);
  return season !== '' && isBefore(album, season);
}

export const findUnsettledAlbums = (albums: readonly CardMatchData[], running: string): CardMatchData[] =>
  albums.filter(({ matchId, hadJoin, isSettled }) => matchId !== running && hadJoin && !isSettled);
