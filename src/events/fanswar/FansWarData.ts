import { savedRecord } from '#data/models/savedRecord';
import { FansWarDataSchema } from '#schema/pb';

/** The opponent's speed can depend on how often the player has won fans in these last seconds. */
const RECENT_SECONDS = 60;

/** The saved data of the fan meeting. */
export class FansWarData extends savedRecord(FansWarDataSchema, {
  activityId: '',
  /** True if the player has chosen a character and joined the event. */
  isParticipated: false,
  accumScore: 0,
  curAiAccumScore: 0,
  curRoundPlayerScore: 0,
  curRoundAiScore: 0,
  /** Number of rounds, including the current one. */
  accumRounds: 0,
  winRounds: 0,
  rewardLevel: 0,
  characterId: '',
  characterName: '',
  record: [],
  /** Unix time in seconds when the opponent's fans in this round were last updated. 0 if they were never updated. */
  aiLastTime: 0,
  /** Id of the opponent's character. Empty while there is no opponent. */
  curRoundAiId: '',
}) {
  /** Index of the player's character, from 0 to 3. */
  get characterIndex(): number {
    return Number(this.characterId) || 0;
  }

  /** Returns how often the player has won fans in the last minute, and removes older entries. */
  countRecentGains(now: number): number {
    this.record = this.record.filter((time) => time > now - RECENT_SECONDS);
    return this.record.length;
  }

  endRound(): void {
    Object.assign(this, {
      curRoundAiId: '',
      curAiAccumScore: 0,
      aiLastTime: 0,
      curRoundAiScore: 0,
      curRoundPlayerScore: 0,
    });
  }
}
