import type { Message } from '@bufbuild/protobuf';
import type { ClaimResult } from '#common/rewards/serverRewards';
import { isMe } from '#data/isMe';
import { PlayerManager } from '#data/PlayerManager';
import { withTimeout } from '#framework/async/withTimeout';
import { Logger } from '#framework/host/Logger';
import { TimerManager } from '#framework/time/TimerManager';
import { EnErrorCode } from '#schema/apiMsg';
import type { RankEntry } from '#schema/pb';
import type { BaseActivityController } from '../BaseActivityController';

/**
 * 'away': the player is in no match. 'over': the match has ended for the player, but the prize was not claimed yet.
 * Some events use 'playing' for this instead.
 */
export type MatchState = 'away' | 'searching' | 'playing' | 'over';

/** Access to an event's match in the save. Each event uses other fields for it. */
export interface MatchRecord<Reward extends Message = Message> {
  state: MatchState;
  /** Number of the match on the server: the level of a race, or the number within the event run. */
  readonly match: number;
  readonly score: number;
  /** The player's place, from 1. */
  place: number;
  /** Switches to another match and resets the data of the previous one. */
  begin(match: number): void;
  /**
   * Records that the prize was claimed, but does not grant its rewards. `reward` is undefined if the server had granted
   * it earlier.
   */
  markClaimed(reward?: Reward): void;
}

/**
 * What the server says about the player's match. 'none': the player is not in the requested match. If the server names
 * the right match, its number is in `match`. 'away': the player is in no match at all.
 */
export interface MatchUpdate {
  readonly state: 'none' | 'away' | 'searching' | 'playing';
  readonly match?: number;
  readonly players?: readonly RankEntry[];
}

/** Sends the match requests of one event. All except `claim` resolve to undefined if no usable response arrives. */
export interface MatchRequests<Reward extends Message = Message> {
  join(match: number): Promise<MatchUpdate | undefined>;
  search(match: number): Promise<MatchUpdate | undefined>;
  requestPlayers(match: number): Promise<MatchUpdate | undefined>;
  claim(match: number, place: number): Promise<ClaimResult<Reward>>;
}

export interface MatchRules<Reward extends Message = Message> {
  readonly event: Pick<BaseActivityController, 'isPlayable' | 'isActivityOnline'>;
  readonly record: MatchRecord<Reward>;
  readonly requests: MatchRequests<Reward>;
  /**
   * Seconds to wait before the next search for a match. The first wait is `first`. Each further wait is longer by
   * `step`, up to `most`.
   */
  readonly waits: {
    readonly first: number;
    readonly step: number;
    readonly most: number;
    /** True to keep the increased wait for the next match. By default, the wait starts with `first` again. */
    readonly keepsIncrease?: true;
  };
  /** Seconds between two requests for the list of players. */
  readonly updateIntervalSeconds: number;
  /** Called when a new list of players has arrived. */
  onMatchUpdate?(): void;
}

const MAX_JOIN_RETRIES = 3;
const PLACE_TIMEOUT_MS = 8000;
/**
 * Errors with which the server refuses a prize that it has granted before. CODE_ACTIVITY_NOT_JOIN is one of them, because
 * the match ends on the server when its prize is granted.
 */
const GRANTED_BEFORE_CODES: readonly number[] = [EnErrorCode.CODE_GOT_REWARD, EnErrorCode.CODE_ACTIVITY_NOT_JOIN];

/** The player's side of a match in a live event. Joins a match, requests the list of players, and claims the prize. */
export class EventMatch<Reward extends Message = Message> {
  /** The player's points that the server did not have yet when it last sent the list of players. */
  unreportedPoints = 0;
  private list: { readonly match: number; readonly players: readonly RankEntry[] } | undefined;
  private timer = 0;
  private wait: number;
  private secondsWaited = 0;
  private secondsSinceUpdate = Number.POSITIVE_INFINITY;
  private searchCount = 0;
  private updateCount = 0;
  private joining: Promise<boolean> | undefined;
  private claiming: Promise<ClaimResult<Reward>> | undefined;

  constructor(private readonly rules: MatchRules<Reward>) {
    this.wait = rules.waits.first;
  }

  /** Players of the current match, best player first. Empty before the first response. */
  get players(): readonly RankEntry[] {
    return this.list?.match === this.rules.record.match ? this.list.players : [];
  }

  /** Starts the timer for searches and updates, if it is not running yet. */
  start(): void {
    this.timer ||= TimerManager.instance?.loopCall(1, 1, () => this.tick()) ?? 0;
  }

  stop(): void {
    TimerManager.instance?.cancel(this.timer);
    this.timer = 0;
  }

  /** Joins a match. Resolves to true if the server has accepted the player. Simultaneous calls share one request. */
  join(): Promise<boolean> {
    this.joining ??= this.tryToJoin().finally(() => {
      this.joining = undefined;
    });
    return this.joining;
  }

  /** Requests the list of players. Resolves to false if no new list arrives. */
  async updatePlayers(): Promise<boolean> {
    const { requests, record } = this.rules;
    const { match } = record;
    const updateNumber = ++this.updateCount;
    this.secondsSinceUpdate = 0;
    const update = await requests.requestPlayers(match);
    if (!update || updateNumber !== this.updateCount || record.match !== match || isInNoMatch(record)) return false;
    // If the match is over, the server may have granted the prize although its response was lost. `claim` finds out.
    if (update.state === 'none' && record.state === 'over') return false;
    if (update.state === 'none') {
      this.applyUpdate({ ...update, state: 'searching' });
      await this.join();
      // If the search has found the same match again, the next request waits for the usual interval. Otherwise, a server
      // that refuses the list would get requests without end.
      this.secondsSinceUpdate = 0;
    } else if (update.state === 'away') this.applyUpdate(update);
    if (!update.players) return false;
    const { score } = record;
    this.unreportedPoints = Math.max(0, score - (update.players.find(isMe)?.value ?? score));
    this.sortPlayers(update.players);
    this.rules.onMatchUpdate?.();
    return true;
  }

  /**
   * Sorts the players by score, with the player's own latest score. Players with equal scores keep the order of their
   * last places. Updates the player's place.
   */
  sortPlayers(latestPlayers = this.players): void {
    const { record } = this.rules;
    const players = latestPlayers
      .map((player) => (isMe(player) ? { ...player, value: Math.max(player.value, record.score) } : player))
      .sort((a, b) => b.value - a.value || a.rankId - b.rankId)
      .map((player, i) => ({ ...player, rankId: i + 1 }));
    this.list = { match: record.match, players };
    const place = players.findIndex(isMe) + 1;
    if (place) record.place = place;
  }

  /** Uploads the save and requests the final place, for 8 s at most. Call this when the player has reached the goal. */
  async onFinished(): Promise<void> {
    const placeUpdate = PlayerManager.upload().then(() => this.updatePlayers());
    try {
      await withTimeout(placeUpdate, PLACE_TIMEOUT_MS, 'No response with the final place.');
    } catch (error) {
      Logger.warn('A finished match is shown with the place that the game has computed.', error);
    }
  }

  /**
   * Claims the prize of a finished match. Simultaneous calls share one request. If the server has granted the prize
   * earlier, it counts as claimed, and the result has the code CODE_GOT_REWARD.
   */
  claim(): Promise<ClaimResult<Reward>> {
    this.claiming ??= this.requestReward().finally(() => {
      this.claiming = undefined;
    });
    return this.claiming;
  }

  private tick(): void {
    const { event, updateIntervalSeconds, record, waits } = this.rules;
    if (!event.isActivityOnline) return;
    this.secondsSinceUpdate++;
    if (record.state === 'playing' && this.secondsSinceUpdate >= updateIntervalSeconds) void this.updatePlayers();
    if (record.state !== 'searching' || !event.isPlayable) {
      this.secondsWaited = 0;
      if (!waits.keepsIncrease) this.wait = waits.first;
    } else if (!this.joining && ++this.secondsWaited >= this.wait) {
      this.secondsWaited = 0;
      this.wait = Math.min(this.wait + waits.step, waits.most);
      void this.search();
    }
  }

  /** Asks the server whether a match was found. Joins one if the response is 'none'. */
  async search(): Promise<void> {
    const { requests, record } = this.rules;
    const search = ++this.searchCount;
    const update = await requests.search(record.match);
    if (!update || search !== this.searchCount) return;
    this.handleUpdate(update);
    if (update.state === 'none') await this.join();
  }

  private async tryToJoin(): Promise<boolean> {
    const { requests, event, record } = this.rules;
    // Uploads the save first, because the server sees in it that the last match is over.
    if (!event.isPlayable || !isInNoMatch(record) || !(await PlayerManager.upload())) return false;
    for (let tries = 0; tries <= MAX_JOIN_RETRIES && event.isPlayable && isInNoMatch(record); tries++) {
      this.searchCount++;
      // If the response to the join was lost, the search shows whether the player has joined.
      const update = (await requests.join(record.match)) ?? (await requests.search(record.match));
      if (!update) return false;
      this.handleUpdate(update);
      if (update.state === 'searching' || update.state === 'playing') return true;
    }
    return false;
  }

  /**
   * Applies an update from the server. Ignores it if the player is in a match or has a prize to claim, unless the
   * server names another match.
   */
  private handleUpdate(update: MatchUpdate): void {
    if (isInNoMatch(this.rules.record) || this.isOtherMatch(update)) this.applyUpdate(update);
  }

  private applyUpdate(update: MatchUpdate): void {
    const { record } = this.rules;
    // The player is not in the match of the last list any more. The next match can have the same number, if the server
    // does not count the matches.
    this.list = undefined;
    this.updateCount++;
    if (update.match !== undefined && this.isOtherMatch(update)) record.begin(update.match);
    if (update.state === 'none') return;
    if (update.state === 'playing') this.secondsSinceUpdate = Number.POSITIVE_INFINITY;
    record.state = update.state;
    PlayerManager.sync();
  }

  private isOtherMatch({ match = this.rules.record.match }: MatchUpdate): boolean {
    return match !== this.rules.record.match;
  }

  private async requestReward(): Promise<ClaimResult<Reward>> {
    const { requests, record } = this.rules;
    const { match, place } = record;
    const claim = await requests.claim(match, place);
    const wasGranted = claim.outcome === 'refused' && GRANTED_BEFORE_CODES.includes(claim.code);
    if (record.match === match && (wasGranted || claim.outcome === 'granted')) {
      record.markClaimed(claim.outcome === 'granted' ? claim.content : undefined);
      PlayerManager.sync();
    } else if (claim.outcome === 'refused') await this.updatePlayers();
    return wasGranted ? { outcome: 'refused', code: EnErrorCode.CODE_GOT_REWARD } : claim;
  }
}

const isInNoMatch = ({ state }: MatchRecord): boolean => state === 'away' || state === 'searching';
