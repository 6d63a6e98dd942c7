import type { Activity } from '#activity/Activity';
import type { CardMatchData } from './records/CardMatchData';

/** All season ids have the same length, so they can be compared as strings. */
const isBefore = (a: CardMatchData, season: string): boolean => a.matchId < season;
const isUpTo = (a: CardMatchData, season: string): boolean => a.matchId <= season;

export interface CurrentSeason {
  /** Id of the season that can be played, or "". */
  readonly runningSeasonId: string;
  /** Id of the season that the player joined last, or "". */
  readonly joinedSeasonId: string;
  readonly event: Activity | undefined;
}

/**
 * Returns the albums that the history lists as past seasons. Seasons repeat, so a settled album is listed even if its
 * id is higher than that of the current season.
 */
export function findPastAlbums(albums: readonly CardMatchData[], current: CurrentSeason): CardMatchData[] {
  return albums.filter(
    (album) => (album.isSettled && album.matchId !== current.runningSeasonId) || isPast(album, current),
  );
}

function isPast(album: CardMatchData, { runningSeasonId, joinedSeasonId, event }: CurrentSeason): boolean {
  if (joinedSeasonId) return runningSeasonId ? isBefore(album, joinedSeasonId) : isUpTo(album, joinedSeasonId);
  if (!event) return true;
  const season = event.activityParam;
  if (event.isOnlineButClose()) return isUpTo(album, season);
  return season !== '' && isBefore(album, season);
}

export const findUnsettledAlbums = (albums: readonly CardMatchData[], runningSeasonId: string): CardMatchData[] =>
  albums.filter(({ matchId, hadJoin, isSettled }) => matchId !== runningSeasonId && hadJoin && !isSettled);
