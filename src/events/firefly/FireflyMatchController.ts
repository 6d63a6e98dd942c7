import {
  EventMatch,
  type MatchRecord,
  type MatchRequests,
  type MatchState,
  type MatchUpdate,
} from '#activity/match/EventMatch';
import { requestMatch } from '#activity/match/requestMatch';
import { claimKnownReward } from '#common/rewards/claimKnownReward';
import type { ClaimResult } from '#common/rewards/serverRewards';
import { GetType } from '#data/enums/GetType';
import { isMe } from '#data/isMe';
import { PlayerManager } from '#data/PlayerManager';
import { BaseController } from '#framework/classes/BaseController';
import { controller } from '#framework/classes/decorators';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { dispatch } from '#framework/hooks/EventManager';
import { trackEvent } from '#framework/hooks/trackEvent';
import { TickManager } from '#framework/time/TickManager';
import { TimerManager } from '#framework/time/TimerManager';
import { TipsManager } from '#framework/views/TipsManager';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  NcJoinFireflyForestSchema,
  NcReceiveFireflyForestRewardSchema,
  NcSearchFireflyForestDataSchema,
  NcSearchFireflyForestMatchSchema,
  NsJoinFireflyForestSchema,
  NsReceiveFireflyForestRewardSchema,
  NsSearchFireflyForestDataSchema,
  NsSearchFireflyForestMatchSchema,
  type NsReceiveFireflyForestReward as Prize,
  type RankEntry,
  RankEntrySchema,
} from '#schema/pb';
import type { FireflyData } from './FireflyData';
import { FireflyMatchStatus as Status } from './FireflyDefine';

/** Data about a match, from the server. */
export interface MatchData {
  /** Number of the match in this event run, from 0. */
  readonly match: number;
  readonly targetScore: number;
  readonly level: number;
  readonly groupReward: string;
  readonly rankReward: string;
  readonly rivals: readonly RankEntry[];
}

/** Values that the page shows: the totals of both teams, the player's score and the highest score in their team. */
export interface ShownValues {
  readonly ownTotal: number;
  readonly rivalTotal: number;
  readonly ownScore: number;
  readonly bestScore: number;
}

/** Where the player started the search for a match. The numbers are used in reports. */
export enum JoinSource {
  Cell = 1,
  Window = 2,
}

/** If the last response is at most this many seconds old, `upMatchData()` sends no new request. */
const MAX_DATA_AGE_SECONDS = 3;
/** Seconds until the next request if the server has not counted the last fireflies yet. */
const RETRY_SECONDS = 10;

export const totalOf = (team: readonly RankEntry[]): number => team.reduce((sum, { value }) => sum + value, 0);

const rules = () => Entry.getController('FireflyController');

/**
 * The match of the fireflies: two teams collect fireflies, and the first team at the goal wins. The game notices the
 * end of the match, and the server decides about the reward.
 */
@controller('FireflyMatchController')
export class FireflyMatchController extends BaseController {
  private readonly saved = new SavedMatch();
  private readonly requests = new ForestRequests(this.saved);
  private readonly match = new EventMatch<Prize>({
    event: {
      get isPlayable() {
        return rules()?.isPlayable ?? false;
      },
      get isActivityOnline() {
        return rules()?.isActivityOnline ?? false;
      },
    },
    record: this.saved,
    requests: this.requests,
    waits: { first: 0, step: 9, most: 30, keepsIncrease: true },
    updateIntervalSeconds: 60,
    onMatchUpdate: () => this.onMatchUpdate(),
  });
  /** True while the page of the match is open. Then the page itself checks whether the match is over. */
  matchViewShowing = false;
  private lastUpdateTime = 0;
  private lastSeen: (ShownValues & { readonly match: number }) | undefined;

  get status(): Status {
    return this.saved.data?.matchStatus ?? Status.WAITING;
  }

  /** True if the match is over and its reward is not claimed yet. */
  get getIsGameOver(): boolean {
    return this.saved.state === 'over';
  }

  get getIsWin(): boolean {
    return this.status === Status.WIN;
  }

  /** The player's place in their team, from 1. */
  get place(): number {
    return this.saved.place;
  }

  get isBest(): boolean {
    return this.place === 1;
  }

  /**
   * The values that the page showed last. If it has not shown this match since the start of the game, the current
   * values.
   */
  get seen(): ShownValues {
    return this.lastSeen?.match === this.saved.match ? this.lastSeen : this.now;
  }

  set seen(seen: ShownValues) {
    this.lastSeen = { ...seen, match: this.saved.match };
  }

  get now(): ShownValues {
    const { team, rivals } = this;
    return {
      ownTotal: totalOf(team),
      rivalTotal: totalOf(rivals),
      ownScore: this.saved.score,
      bestScore: team[0]?.value ?? 0,
    };
  }

  /** The data of the current match. undefined until the server has sent it. */
  get matchData(): MatchData | undefined {
    const { matchData } = this.requests;
    return matchData?.match === this.saved.match ? matchData : undefined;
  }

  /** The player's team, sorted by score. */
  get team(): readonly RankEntry[] {
    return this.match.players;
  }

  get rivals(): readonly RankEntry[] {
    return this.matchData?.rivals ?? [];
  }

  override onGameStart(): void {
    this.match.start();
  }

  override onDestroy(): void {
    this.match.stop();
  }

  /** Joins a match. Returns true if it worked. */
  async matchBegin(from = JoinSource.Cell): Promise<boolean> {
    const { status } = this;
    if (!rules()?.isActivityOpen) TipsManager.instance?.show('activity_offline');
    else if (this.getIsGameOver) TipsManager.instance?.show('firefly_prize_waits');
    else if (status === Status.MATCHING) TipsManager.instance?.show('firefly_match_runs');
    else if (status === Status.WAITING) {
      this.saved.begin(this.saved.match);
      this.requests.matchData = undefined;
      this.requests.from = from;
      if (await this.match.join()) return true;
      TipsManager.instance?.show('UI_internet_error');
    }
    return false;
  }

  /**
   * Requests the current values of both teams, unless they arrived a few seconds ago. Returns false if no values
   * arrive.
   */
  async upMatchData(): Promise<boolean> {
    if (this.matchData && Math.abs(TickManager.timestamp - this.lastUpdateTime) <= MAX_DATA_AGE_SECONDS) return true;
    return this.match.updatePlayers();
  }

  /**
   * Adds new fireflies to the player's score if the match is running. Ends the match if a team has reached the goal.
   */
  tryAddMatchValue(count: number): void {
    const { data } = this.saved;
    if (!data || this.status !== Status.MATCHING || !rules()?.isPlayable) return;
    data.matchValue += count;
    this.match.sortPlayers();
    this.checkGameOver();
    dispatch(EventName.FIREFLY_MATCH_SCORE_ADD, count);
  }

  /**
   * Ends the match if a team has reached the goal, and returns true. If both teams have reached it, the player's team
   * wins.
   */
  checkGameOver(): boolean {
    const { matchData } = this;
    if (this.status !== Status.MATCHING || !matchData?.targetScore) return false;
    const isWon = totalOf(this.team) >= matchData.targetScore;
    if (!isWon && totalOf(matchData.rivals) < matchData.targetScore) return false;
    this.saved.setStatus(isWon ? Status.WIN : Status.FAILED);
    PlayerManager.sync();
    return true;
  }

  /** Claims the reward. If it was granted, it is in the save when the promise resolves. */
  async receiveReward(): Promise<ClaimResult<Prize>> {
    const claim = await this.match.claim();
    // The server has counted fewer fireflies than the game, so the match continues.
    if (claim.outcome === 'refused' && claim.code === EnErrorCode.CODE_INVALID_REWARD && this.getIsGameOver) {
      this.saved.setStatus(Status.MATCHING);
      PlayerManager.sync();
      Entry.getManager(TimerManager)?.delayCall(RETRY_SECONDS, () => void this.match.updatePlayers());
    }
    return claim;
  }

  private onMatchUpdate(): void {
    this.lastUpdateTime = TickManager.timestamp;
    // The other players see only uploaded fireflies.
    if (this.match.unreportedPoints) PlayerManager.sync();
    if (!this.matchViewShowing) this.checkGameOver();
    dispatch(EventName.FIREFLY_UPDATA);
  }
}

class SavedMatch implements MatchRecord<Prize> {
  get data(): FireflyData | undefined {
    return PlayerManager.instance?.userData.activityData.fireflyData;
  }

  get state(): MatchState {
    switch (this.data?.matchStatus ?? Status.WAITING) {
      case Status.WAITING:
        return 'away';
      case Status.SEARCHING:
        return 'searching';
      case Status.MATCHING:
        return 'playing';
      default:
        return 'over';
    }
  }

  set state(state: MatchState) {
    if (state !== 'over')
      this.setStatus({ away: Status.WAITING, searching: Status.SEARCHING, playing: Status.MATCHING }[state]);
  }

  get match(): number {
    return this.data?.rewardCnt ?? 0;
  }

  get score(): number {
    return this.data?.matchValue ?? 0;
  }

  get place(): number {
    return (this.data?.ranking ?? 0) + 1;
  }

  set place(place: number) {
    if (this.data) this.data.ranking = place - 1;
  }

  begin(match: number): void {
    if (this.data) Object.assign(this.data, { rewardCnt: match, matchValue: 0, ranking: 0 });
  }

  markClaimed(): void {
    this.begin(this.match + 1);
    this.setStatus(Status.WAITING);
  }

  setStatus(status: Status): void {
    if (!this.data || this.data.matchStatus === status) return;
    this.data.matchStatus = status;
    dispatch(EventName.UP_FIREFLY_MATCH_STATUS, status);
  }
}

class ForestRequests implements MatchRequests<Prize> {
  matchData: MatchData | undefined;
  from = JoinSource.Cell;

  constructor(private readonly saved: SavedMatch) {}

  async join(): Promise<MatchUpdate | undefined> {
    const response = await requestMatch(make(NcJoinFireflyForestSchema, this.run), NsJoinFireflyForestSchema);
    if (!response?.content) return undefined;
    trackEvent('match_open', { match_stage: response.content.level, open_type: this.from });
    return { state: 'searching' };
  }

  async search(): Promise<MatchUpdate | undefined> {
    const response = await requestMatch(
      make(NcSearchFireflyForestMatchSchema, this.run),
      NsSearchFireflyForestMatchSchema,
    );
    if (response?.code === EnErrorCode.CODE_ACTIVITY_NOT_JOIN && this.saved.state === 'searching') {
      this.saved.state = 'away';
      TipsManager.instance?.show('match_not_joined');
    }
    const { content } = response ?? {};
    return content && { state: content.state ? 'playing' : 'searching', match: content.rewardCnt || this.saved.match };
  }

  async requestPlayers(match: number): Promise<MatchUpdate | undefined> {
    const request = make(NcSearchFireflyForestDataSchema, { ...this.run, needRankInfo: true });
    const response = await requestMatch(request, NsSearchFireflyForestDataSchema);
    const state = this.saved.match === match ? this.saved.state : 'away';
    const isRunning = state === 'playing';
    const { code, content } = response ?? {};
    // The server can leave out the number of the match. Then the match is the one that was requested.
    const currentMatch = content?.rewardCnt || match;
    const isElsewhere = code === EnErrorCode.CODE_ACTIVITY_NOT_JOIN;
    if (isElsewhere && isRunning) this.saved.state = 'away';
    // The server has already completed the claim, but its response did not arrive. So the game completes the claim now,
    // too.
    if (state === 'over' && (isElsewhere || currentMatch > match)) this.saved.markClaimed();
    if (!content) return undefined;
    const { selfRank, enemyRank, ...more } = content;
    // If the server names another match, the game switches to it only if the current match is still running.
    if (currentMatch !== match) return isRunning ? { state: 'none', match: currentMatch } : undefined;
    this.matchData = { ...more, match, rivals: enemyRank?.list ?? [] };
    return { state: 'playing', players: withPlayer(selfRank?.list ?? []) };
  }

  claim(_match: number, rank: number): Promise<ClaimResult<Prize>> {
    const isWin = this.saved.data?.matchStatus === Status.WIN;
    const message = make(NcReceiveFireflyForestRewardSchema, { ...this.run, rank, isWin });
    // The data of the match contains the rewards for a win, but not those for a defeat.
    const { groupReward = '', rankReward = '' } = (isWin ? this.matchData : undefined) ?? {};
    const knownReward = make(NsReceiveFireflyForestRewardSchema, { groupReward, rankReward });
    return claimKnownReward(message, NsReceiveFireflyForestRewardSchema, GetType.FireflySend, knownReward);
  }

  private get run() {
    return { activityId: String(rules()?.activity?.id ?? '') };
  }
}

/** Adds the player to the list of their team if the server did not include them. */
function withPlayer(team: readonly RankEntry[]): readonly RankEntry[] {
  const { userId = '' } = PlayerManager.instance?.userData ?? {};
  return team.some(isMe) ? team : [...team, make(RankEntrySchema, { userId })];
}

declare module '#framework/hooks/EventPayloads' {
  interface EventPayloads {
    [EventName.UP_FIREFLY_MATCH_STATUS]: Status;
    [EventName.FIREFLY_MATCH_SCORE_ADD]: number;
  }
}
