import { savedRecord } from '#data/savedRecord';
import { FansWarDataSchema } from '#schema/pb';

/** A gain counts towards the rival's answer for so many seconds. */
const RECENT_SECONDS = 60;

/** What the save remembers of the fan meeting. */
export class FansWarData extends savedRecord(FansWarDataSchema, {
  activityId: '',
  /** The player has chosen a look and joined. */
  isParticipated: false,
  accumScore: 0,
  curAiAccumScore: 0,
  curRoundPlayerScore: 0,
  curRoundAiScore: 0,
  /** The present round counts, too. */
  accumRounds: 0,
  winRounds: 0,
  rewardLevel: 0,
  characterId: '',
  characterName: '',
  record: [],
  /** 0 until the rival has won fans in this round. */
  aiLastTime: 0,
  /** '' while a rival is being looked for. */
  curRoundAiId: '',
}) {
  /** From 0 to 3. */
  get look(): number {
    return Number(this.characterId) || 0;
  }

  /** How often the player has won fans in the last minute; forgets what is older. */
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
