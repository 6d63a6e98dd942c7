import type { Activity } from '#activity/Activity';
import type { CardMatchData } from './records/CardMatchData';

/** Season ids have one width, so they are compared as texts. */
const isBefore = (a: CardMatchData, season: string): boolean => a.matchId < season;
const isUpTo = (a: CardMatchData, season: string): boolean => a.matchId <= season;

export interface SeasonNow {
  /** The season that can be played, or "". */
  readonly running: string;
  /** The one in which the player took part last. */
  readonly joined: string;
  readonly event: Activity | undefined;
}

/** The albums of seasons that are over for the player. */
export function historyOf(albums: readonly CardMatchData[], { running, joined, event }: SeasonNow): CardMatchData[] {
  if (joined) return albums.filter((album) => (running ? isBefore(album, joined) : isUpTo(album, joined)));
  if (!event) return [...albums];
  const season = event.activityParam;
  if (event.isOnlineButClose()) return albums.filter((album) => isUpTo(album, season));
  return season ? albums.filter((album) => isBefore(album, season)) : [];
}

/** Over, played, and not paid out yet. */
export const unsettledOf = (albums: readonly CardMatchData[], running: string): CardMatchData[] =>
  albums.filter(({ matchId, hadJoin, isSettled }) => matchId !== running && hadJoin && !isSettled);
