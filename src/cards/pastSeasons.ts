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

/** The albums of seasons that are over for the player: seasons come round again, so a later id may be among them. */
export function historyOf(albums: readonly CardMatchData[], now: SeasonNow): CardMatchData[] {
  return albums.filter((album) => (album.isSettled && album.matchId !== now.running) || isPast(album, now));
}

function isPast(album: CardMatchData, { running, joined, event }: SeasonNow): boolean {
  if (joined) return running ? isBefore(album, joined) : isUpTo(album, joined);
  if (!event) return true;
  const season = event.activityParam;
  if (event.isOnlineButClose()) return isUpTo(album, season);
  return season !== '' && isBefore(album, season);
}

/** Over, played, and not paid out yet. */
export const unsettledOf = (albums: readonly CardMatchData[], running: string): CardMatchData[] =>
  albums.filter(({ matchId, hadJoin, isSettled }) => matchId !== running && hadJoin && !isSettled);
