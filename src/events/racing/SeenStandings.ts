import { PrefUtils } from '#framework/PrefUtils';
import type { RankEntry } from '#schema/pb';

/** Where somebody stood when the player last looked. */
export interface Seen {
  readonly score: number;
  /** From 1; 0 for somebody who was not seen yet. */
  readonly place: number;
}

const UNSEEN: Seen = { score: 0, place: 0 };

/** What the player saw last of a race: the page goes on from there. This device remembers it, of the latest race only. */
export class SeenStandings {
  constructor(
    private readonly key: string,
    private readonly race: string,
  ) {}

  of(userId: string): Seen {
    return this.saved[userId] ?? UNSEEN;
  }

  save(players: readonly RankEntry[]): void {
    const all = players.map(({ userId, value, rankId }) => [userId, { score: value, place: rankId }]);
    PrefUtils.setString(this.key, JSON.stringify([this.race, Object.fromEntries(all)]));
  }

  private get saved(): Readonly<Record<string, Seen>> {
    try {
      const [race, players] = JSON.parse(PrefUtils.getString(this.key, '[]'));
      return race === this.race ? players : {};
    } catch {
      // Half a text on a full device: everybody starts from the line.
      return {};
    }
  }
}
