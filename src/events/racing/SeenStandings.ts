import { PrefUtils } from '#framework/host/PrefUtils';
import type { RankEntry } from '#schema/pb';

/** Score and rank of a racer when the player last looked at the race. */
export interface SeenStanding {
  readonly score: number;
  /** Rank from 1, or 0 if the player has not seen this racer yet. */
  readonly place: number;
}

const UNSEEN: SeenStanding = { score: 0, place: 0 };

/**
 * Stores the scores and ranks that the player saw last, so that the page can animate the change. Only the latest race
 * of each event is stored, and only on this device.
 */
export class SeenStandings {
  constructor(
    private readonly key: string,
    private readonly race: string,
  ) {}

  of(userId: string): SeenStanding {
    return this.savedPlayers[userId] ?? UNSEEN;
  }

  save(players: readonly RankEntry[]): void {
    const all = players.map(({ userId, value, rankId }) => [userId, { score: value, place: rankId }]);
    PrefUtils.setString(this.key, JSON.stringify([this.race, Object.fromEntries(all)]));
  }

  private get savedPlayers(): Readonly<Record<string, SeenStanding>> {
    try {
      const [race, players] = JSON.parse(PrefUtils.getString(this.key, '[]'));
      return race === this.race ? players : {};
    } catch {
      // If the stored text is damaged, the page animates all racers from the start.
      return {};
    }
  }
}
