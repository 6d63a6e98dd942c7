import { EventMatch, type MatchRecord, type MatchState } from '#activity/match/EventMatch';
import { playerLevel } from '#activity/playerLevel';
import type { ClaimResult } from '#common/rewards/serverRewards';
import { RichmanmapsModel } from '#config/generated/models';
import { isMe } from '#data/isMe';
import { PlayerManager } from '#data/PlayerManager';
import { EventName } from '#framework/constants/GameEnum';
import { trackEvent } from '#framework/hooks/trackEvent';
import { Logger } from '#framework/host/Logger';
import { TipsManager } from '#framework/views/TipsManager';
import { EnErrorCode as Code } from '#schema/apiMsg';
import type { NsReceiveRichManReward as Prize, RankEntry } from '#schema/pb';
import type { ChristmasController } from './ChristmasController';
import type { ChristmasData, ChristmasMatchStatus } from './ChristmasData';
import { type Throw, TripBoard, type TripMatch } from './TripBoard';
import { TripMap } from './TripMap';
import { type MatchSettings, TripRequests } from './TripRequests';

/** The states of a match, in the order of `ChristmasMatchStatus`. */
const STATES: readonly MatchState[] = ['away', 'searching', 'playing', 'over'];
/** A match ends if fewer players than this are left. */
const PLAYER_COUNT = 4;
/** Errors with which the server refuses the reward of a match that is not finished, or whose last points it misses. */
const GOAL_NOT_REACHED_CODES: readonly number[] = [
  Code.CODE_INVALID_REWARD,
  Code.CODE_ACTIVITY_NOT_ARRIVE,
  Code.CODE_ACTIVITY_MATCH,
  Code.CODE_INVALID_PARAM,
];

/** The player's match in the dice trip, with its settings, its board and the player's throws. */
export class Trip implements TripMatch {
  readonly match: EventMatch<Prize>;
  private readonly requests: TripRequests;
  private readonly saved: SavedTrip;
  private readonly maps = new Map<string, TripMap>();
  /** The settings that the server has sent for the current match. undefined if they are not loaded. */
  settings: MatchSettings | undefined;
  /** The board of the current match. undefined until `open()` was called for this match. */
  board: TripBoard | undefined;
  private isJoining = false;

  constructor(private readonly event: ChristmasController) {
    this.requests = new TripRequests(
      () => String(event.activity?.id ?? ''),
      (settings, match) => {
        if (match && match !== this.saved.match) this.switchTo(match);
        this.settings = settings;
      },
      // The server has no open match for the player. If the match is over here, its reward was already granted, but the
      // response was lost. The match is then closed.
      () => this.state === 'over' && this.saved.markClaimed(),
    );
    this.saved = new SavedTrip(
      () => this.record,
      () => event.eventManager?.dispatchEvent(EventName.CHRISTMAS_STATE_CHANGE, this.record.matchStatus),
      () => {
        this.settings = undefined;
        this.board = undefined;
      },
    );
    this.match = new EventMatch<Prize>({
      event,
      record: this.saved,
      requests: this.requests,
      waits: { first: 0, step: 9, most: 30, keepsIncrease: true },
      updateIntervalSeconds: 60,
      onMatchUpdate: () => this.onMatchUpdate(),
    });
  }

  get record(): ChristmasData {
    const { record } = this.event;
    if (!record) throw new Error('The saved data of the dice trip is not loaded.');
    return record;
  }

  get state(): MatchState {
    return this.saved.state;
  }

  /** True if the board is ready, and the match is being played or its reward was not claimed. */
  get hasOpenMatch(): boolean {
    return this.board !== undefined && (this.state === 'playing' || this.state === 'over');
  }

  get target(): number {
    return this.settings?.target ?? Number.POSITIVE_INFINITY;
  }

  get level(): number {
    return playerLevel();
  }

  /** The players of the match, ordered by place. */
  get players(): readonly RankEntry[] {
    return this.match.players;
  }

  get hasReachedGoal(): boolean {
    return this.record.matchScore >= this.target;
  }

  isTaken(field: string): boolean {
    return this.players.some((player) => !isMe(player) && player.value < this.target && fieldOf(player) === field);
  }

  /** Joins a match. `openedBy` is a value for reports: 0 for a tutorial, 2 for the order bar, 3 after a match. */
  async join(openedBy: number): Promise<void> {
    if (this.state !== 'away' || this.isJoining) return;
    this.isJoining = true;
    // The server reads the points from the save. Those of the last match must not count in the new one.
    this.record.onMatchStart();
    const hasJoined = await this.match.join();
    this.isJoining = false;
    if (hasJoined) this.report('match_open', { open_type: openedBy });
    else TipsManager.instance?.show('UI_internet_error');
  }

  /** Loads the settings and the players. Returns false if this fails, or if there is no match. */
  async loadMatch(): Promise<boolean> {
    const settings = this.settings ?? (await this.requests.loadSettings());
    return settings !== undefined && (await this.match.updatePlayers()) && this.settings !== undefined;
  }

  /** Creates the board of the current match. */
  async open(): Promise<void> {
    const row = RichmanmapsModel.getModelById(this.settings?.mapId ?? '');
    if (!row) throw new Error(`There is no map "${this.settings?.mapId}".`);
    const map = this.maps.get(row.mapsType) ?? (await TripMap.load(row.mapsType));
    this.maps.set(row.mapsType, map);
    this.record.mapId = row.id;
    this.board = new TripBoard(map, row.groundThing, this);
    // The game may have closed after a refused claim, before the match was finished again.
    this.finishAtGoal();
  }

  /** Throws the dice and saves the result. Returns undefined if the player can't throw now or has no dice. */
  throwDice(): Throw | undefined {
    if (!this.board || !this.canThrow || !this.event.consumeNormalDice()) return undefined;
    this.record.matchUseDiceNumber++;
    return this.saveThrow(this.board.throwDice(), 'icedice_num');
  }

  /** Throws a die with a chosen number. If the player has won this throw, no die is used up. */
  throwFace(face: number): Throw | undefined {
    const { board, record } = this;
    if (!board || !this.canThrow || !(record.luckyDice || this.event.consumeLuckyDice())) return undefined;
    if (record.luckyDice) record.luckyDice = false;
    else record.matchUseDiceNumber++;
    return this.saveThrow(board.throwFace(face), 'luckdice_num');
  }

  /**
   * Claims the reward for the player's place. If the server refuses the claim, the state of the match can change, for
   * example back to 'playing'.
   */
  async claim(): Promise<ClaimResult<Prize>> {
    const { rankId } = this.record;
    const claim = await this.match.claim();
    if (claim.outcome === 'granted') this.report('match_rankgift_get', { match_rank: rankId });
    if (claim.outcome !== 'refused') return claim;
    if (GOAL_NOT_REACHED_CODES.includes(claim.code)) {
      this.saved.state = 'playing';
      // If the server has closed the match, this changes the state. Otherwise, the match is finished again, so that the
      // player can repeat the claim, even after the end of play.
      await this.match.updatePlayers();
      this.finishAtGoal();
    }
    return claim;
  }

  private get canThrow(): boolean {
    return this.event.isPlayable && this.state === 'playing' && !this.hasReachedGoal;
  }

  /** Reports a throw and saves the game, because players could otherwise undo a bad throw with a restart. */
  private saveThrow(diceThrow: Throw, dice: 'icedice_num' | 'luckdice_num'): Throw {
    const { record } = this;
    const last = diceThrow.legs[0]?.effects.at(-1);
    const isOnIt = last?.field === diceThrow.legs[0]?.path.at(-1);
    trackEvent('throw_dice', {
      thing_type: String(isOnIt ? last?.thing.eventType : 0),
      icedice_num: 0,
      luckdice_num: 0,
      [dice]: diceThrow.dice.reduce((sum, face) => sum + face, 0),
      maps_id: record.mapId,
      match_stage: record.rewardCnt,
    });
    this.match.sortPlayers();
    this.finishAtGoal();
    PlayerManager.sync();
    return diceThrow;
  }

  /** Called when the server names another match than the saved one. */
  private switchTo(match: number): void {
    this.saved.begin(match);
    if (this.state === 'over') this.saved.state = 'playing';
  }

  private finishAtGoal(): void {
    if (!this.hasReachedGoal || this.state !== 'playing') return;
    const { rankId, mapId, matchUseDiceNumber } = this.record;
    this.report('match_finish', { match_rank: rankId || 1, maps_id: mapId, resources_num: matchUseDiceNumber });
    this.saved.state = 'over';
  }

  private onMatchUpdate(): void {
    if (this.players.length < PLAYER_COUNT && this.state === 'playing') {
      Logger.warn(`Only ${this.players.length} players are left, so the match ends.`);
      this.saved.state = 'away';
    }
    this.event.eventManager?.dispatchEvent(EventName.RICHMAN_DATA_CHANGE);
  }

  private report(event: string, more: Readonly<Record<string, number | string>>): void {
    trackEvent(event, {
      match_stage: Math.max(1, this.record.rewardCnt),
      icedice_num: this.event.iceDiceCount,
      luckdice_num: this.event.luckyDiceCount,
      activity_name: 'christmas',
      ...more,
    });
  }
}

/** The saved data of the match, in the form that `EventMatch` needs. */
class SavedTrip implements MatchRecord<Prize> {
  constructor(
    private readonly record: () => ChristmasData,
    private readonly onChange: () => void,
    /** Called when a new match begins. */
    private readonly onNewMatch: () => void,
  ) {}

  get state(): MatchState {
    return STATES[this.record().matchStatus] ?? 'away';
  }

  set state(state: MatchState) {
    // A match was found. It begins here, because not every response of the server contains the number of the match.
    if (state === 'playing' && (this.state === 'away' || this.state === 'searching')) this.begin(this.match + 1);
    this.record().matchStatus = STATES.indexOf(state);
    this.onChange();
  }

  get match(): number {
    return this.record().rewardCnt;
  }

  get score(): number {
    return this.record().matchScore;
  }

  get place(): number {
    return this.record().rankId;
  }

  set place(place: number) {
    this.record().rankId = place;
  }

  begin(match: number): void {
    const record = this.record();
    record.rewardCnt = match;
    record.onMatchStart();
    this.onNewMatch();
  }

  markClaimed(): void {
    this.state = 'away';
  }
}

/** Id of a player's field, as last sent by the server. */
export const fieldOf = ({ extraParam }: RankEntry): string => extraParam;

declare module '#framework/hooks/EventPayloads' {
  interface EventPayloads {
    [EventName.CHRISTMAS_STATE_CHANGE]: ChristmasMatchStatus;
  }
}
