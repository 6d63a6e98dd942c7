import type { MatchRecord, MatchRequests, MatchState, MatchUpdate } from '#activity/match/EventMatch';
import { type MatchResponse, requestMatch } from '#activity/match/requestMatch';
import { claimKnownReward } from '#common/rewards/claimKnownReward';
import { GetType } from '#data/enums/GetType';
import { isMe } from '#data/isMe';
import { PlayerManager } from '#data/PlayerManager';
import { EventName } from '#framework/constants/GameEnum';
import { dispatch } from '#framework/hooks/EventManager';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  NcHalloweenSearchPinataSchema,
  NcJoinHalloweenSchema,
  NcReceiveHalloweenRewardSchema,
  NcSearchHalloweenSchema,
  type NsHalloweenHitPinata,
  type NsHalloweenSearchPinata,
  NsHalloweenSearchPinataSchema,
  NsReceiveHalloweenRewardSchema,
  NsSearchHalloweenSchema,
  type NsReceiveHalloweenReward as Prize,
} from '#schema/pb';
import { type HalloweenData, HalloweenStatus } from './HalloweenData';

/** State of the pot from the last server response. */
export interface Pot {
  /** Number of hits that the pot needs in total, and number of hits that are left. */
  readonly maxCount: number;
  readonly remainCount: number;
  /** IDs of the reward bundles for the last hit, and for taking part. */
  readonly lastHitReward: string;
  readonly joinReward: string;
}

const UNKNOWN_POT: Pot = { maxCount: 0, remainCount: 0, lastHitReward: '', joinReward: '' };

const STATES: Readonly<Record<number, MatchState>> = {
  [HalloweenStatus.MATCHING]: 'searching',
  [HalloweenStatus.FIGHTING]: 'playing',
};

/** Stores the state of a match in the save and sends the requests to the server, for `EventMatch`. */
export class PotMatch implements MatchRecord<Prize>, MatchRequests<Prize> {
  pot = UNKNOWN_POT;
  /** The player's hits that the server has counted. */
  private countedHits = 0;
  private rank = 1;

  constructor(
    /** A function, because the save can be replaced at any time. */
    private readonly data: () => HalloweenData | undefined,
    private readonly run: () => string,
    /** Called with the number of hits that came too late, to return their sticks. */
    private readonly returnSticks: (sticks: number) => void,
  ) {}

  get state(): MatchState {
    return STATES[this.data()?.status ?? 0] ?? 'away';
  }

  set state(state: MatchState) {
    const { MATCHING, FIGHTING, WAIT_FOR_MATCHING } = HalloweenStatus;
    const elsewhere = state === 'searching' ? MATCHING : WAIT_FOR_MATCHING;
    const status = state === 'playing' ? FIGHTING : elsewhere;
    const data = this.data();
    if (!data || data.status === status) return;
    data.status = status;
    dispatch(EventName.HALLOWEEN_STATUS_UPDATE, status);
  }

  get match(): number {
    return this.data()?.joinCnt ?? 0;
  }

  get score(): number {
    return this.data()?.score ?? 0;
  }

  get place(): number {
    return this.rank;
  }

  set place(place: number) {
    if (place === this.rank) return;
    this.rank = place;
    dispatch(EventName.HALLOWEEN_RANK_CHANGE);
  }

  /** Number of the player's hits that the server has not counted yet. */
  get unreportedPoints(): number {
    return Math.max(0, this.score - this.countedHits);
  }

  get isBroken(): boolean {
    return this.pot.maxCount > 0 && this.pot.remainCount <= 0;
  }

  /** True if the pot needs no more hits: it breaks at the latest when the server counts the player's last hits. */
  get hasEnoughHits(): boolean {
    return this.pot.maxCount > 0 && this.pot.remainCount <= this.unreportedPoints;
  }

  begin(match: number): void {
    Object.assign(this.data() ?? {}, { joinCnt: match, score: 0 });
    this.resetPot();
  }

  /** Resets the data of the last pot. The data of the new pot is unknown until the next response. */
  resetPot(): void {
    this.rank = 1;
    this.countedHits = 0;
    this.pot = UNKNOWN_POT;
  }

  /** Called when the reward of a pot was claimed. Switches to the next pot, whose match the player joins later. */
  markClaimed(): void {
    this.begin(this.match + 1);
    Object.assign(this.data() ?? {}, { status: HalloweenStatus.WAIT_FOR_MATCHING });
  }

  /** Updates the pot and the counted hits from a server response. */
  updatePot({ list, remainCount }: Pick<NsHalloweenHitPinata, 'list' | 'remainCount'>, pot = this.pot): void {
    this.pot = { ...pot, remainCount };
    const own = list.find(isMe);
    this.countedHits = own?.value ?? this.countedHits;
    if (!own || !this.isBroken) return;
    // Hits that arrived after the pot was broken do not count, and their sticks are returned.
    const lateHits = this.unreportedPoints;
    Object.assign(this.data() ?? {}, { score: own.value });
    if (lateHits) this.returnSticks(lateHits);
  }

  async join(match: number): Promise<MatchUpdate | undefined> {
    const response = await requestMatch(make(NcJoinHalloweenSchema, { activityId: this.run(), isGuide: match === 0 }));
    return response?.code === EnErrorCode.CODE_SUCCESS ? { state: 'searching' } : undefined;
  }

  async search(): Promise<MatchUpdate | undefined> {
    const response = await requestMatch(
      make(NcSearchHalloweenSchema, { activityId: this.run() }),
      NsSearchHalloweenSchema,
    );
    if (!response?.content) return this.stateOfRefusal(response);
    return { state: response.content.state === 1 ? 'playing' : 'searching' };
  }

  async requestPlayers(match: number): Promise<MatchUpdate | undefined> {
    const request = make(NcHalloweenSearchPinataSchema, { activityId: this.run() });
    let response = await requestMatch(request, NsHalloweenSearchPinataSchema);
    // The pot is broken on the server, but the player's last hits may not have arrived there yet. Uploads these hits
    // and loads the state again.
    if (response?.content && !this.isBroken && this.hasLateHits(response.content)) {
      if (!(await PlayerManager.upload())) return undefined;
      response = await requestMatch(request, NsHalloweenSearchPinataSchema);
    }
    if (!response?.content) return this.stateOfRefusal(response);
    const { joinCnt, list } = response.content;
    if (joinCnt !== match) return { state: 'none', match: joinCnt };
    if (match === this.match) this.updatePot(response.content, response.content);
    return list.length ? { state: 'playing', players: list } : undefined;
  }

  claim(_match: number, rank: number) {
    const message = make(NcReceiveHalloweenRewardSchema, { activityId: this.run(), rank });
    return claimKnownReward(message, NsReceiveHalloweenRewardSchema, GetType.HalloweenReward);
  }

  /** Returns true if the pot is broken and the server has not counted all of the player's hits. */
  private hasLateHits({ joinCnt, list, remainCount }: NsHalloweenSearchPinata): boolean {
    return joinCnt === this.match && remainCount <= 0 && (list.find(isMe)?.value ?? this.score) < this.score;
  }

  private stateOfRefusal(response: Pick<MatchResponse<never>, 'code'> | undefined): MatchUpdate | undefined {
    return response?.code === EnErrorCode.CODE_ACTIVITY_NOT_JOIN ? { state: 'away' } : undefined;
  }
}

declare module '#framework/hooks/EventPayloads' {
  interface EventPayloads {
    [EventName.HALLOWEEN_STATUS_UPDATE]: HalloweenStatus;
  }
}
