import type { MatchRecord, MatchRequests, MatchState, MatchUpdate } from '#activity/match/EventMatch';
import { type MatchResponse, requestMatch } from '#activity/match/requestMatch';
import { claimFromServer } from '#common/rewards/serverRewards';
import { GetType } from '#data/GetType';
import { isMe } from '#data/isMe';
import { PlayerManager } from '#data/PlayerManager';
import { dispatch } from '#framework/EventManager';
import { EventName } from '#framework/GameEnum';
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

/** The pot as the server last told of it. */
export interface Pot {
  /** Hits that it takes in all, and those that it still takes. */
  readonly maxCount: number;
  readonly remainCount: number;
  /** Bundles: for whoever makes the last hit, and for everybody. */
  readonly lastHitReward: string;
  readonly joinReward: string;
}

const UNKNOWN: Pot = { maxCount: 0, remainCount: 0, lastHitReward: '', joinReward: '' };

const STATES: Readonly<Record<number, MatchState>> = {
  [HalloweenStatus.MATCHING]: 'searching',
  [HalloweenStatus.FIGHTING]: 'playing',
};

/** The match around a pot: what the save knows of it, and the messages about it. */
export class PotMatch implements MatchRecord<Prize>, MatchRequests<Prize> {
  pot = UNKNOWN;
  /** The player's hits as the server has counted them. */
  private counted = 0;
  private rank = 1;

  constructor(
    /** Asked anew each time: the server may replace the save. */
    private readonly data: () => HalloweenData | undefined,
    private readonly run: () => string,
    /** Gives back the sticks of hits that count no more. */
    private readonly giveBack: (sticks: number) => void,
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

  /** Hits of which the server has not heard. */
  get unreportedPoints(): number {
    return Math.max(0, this.score - this.counted);
  }

  get isBroken(): boolean {
    return this.pot.maxCount > 0 && this.pot.remainCount <= 0;
  }

  /** The own hits are enough for it, though the server may not know of them yet. */
  get isWornOut(): boolean {
    return this.pot.maxCount > 0 && this.pot.remainCount <= this.unreportedPoints;
  }

  begin(match: number): void {
    Object.assign(this.data() ?? {}, { joinCnt: match, score: 0 });
    this.forget();
  }

  /** Another pot hangs there, of which nothing is known yet. */
  forget(): void {
    this.rank = 1;
    this.counted = 0;
    this.pot = UNKNOWN;
  }

  /** Whoever shows how the pot broke says when the next one may come. */
  pay(): void {
    this.begin(this.match + 1);
    Object.assign(this.data() ?? {}, { status: HalloweenStatus.WAIT_FOR_MATCHING });
  }

  /** What an answer says of the pot and those around it. */
  hear({ list, remainCount }: Pick<NsHalloweenHitPinata, 'list' | 'remainCount'>, pot = this.pot): void {
    this.pot = { ...pot, remainCount };
    const own = list.find(isMe);
    this.counted = own?.value ?? this.counted;
    if (!own || !this.isBroken) return;
    // Hits that came too late for it count no more.
    const late = this.unreportedPoints;
    Object.assign(this.data() ?? {}, { score: own.value });
    if (late) this.giveBack(late);
  }

  async join(match: number): Promise<MatchUpdate | undefined> {
    const answer = await requestMatch(make(NcJoinHalloweenSchema, { activityId: this.run(), isGuide: match === 0 }));
    return answer?.code === EnErrorCode.CODE_SUCCESS ? { state: 'searching' } : undefined;
  }

  async search(): Promise<MatchUpdate | undefined> {
    const answer = await requestMatch(
      make(NcSearchHalloweenSchema, { activityId: this.run() }),
      NsSearchHalloweenSchema,
    );
    if (!answer?.content) return this.elsewhere(answer);
    return { state: answer.content.state === 1 ? 'playing' : 'searching' };
  }

  async look(match: number): Promise<MatchUpdate | undefined> {
    // A prize whose answer got lost counts as fetched until the save arrives without it.
    if (this.isBroken && !(await PlayerManager.upload())) return undefined;
    const question = make(NcHalloweenSearchPinataSchema, { activityId: this.run() });
    let answer = await requestMatch(question, NsHalloweenSearchPinataSchema);
    // Hits that are still on their way may have come in time.
    if (answer?.content && !this.isBroken && this.isLate(answer.content)) {
      if (!(await PlayerManager.upload())) return undefined;
      answer = await requestMatch(question, NsHalloweenSearchPinataSchema);
    }
    if (!answer?.content) return this.elsewhere(answer);
    const { joinCnt, list } = answer.content;
    if (joinCnt !== match) return { state: 'none', match: joinCnt };
    if (match === this.match) this.hear(answer.content, answer.content);
    return list.length ? { state: 'playing', players: list } : undefined;
  }

  claim(_match: number, rank: number) {
    const message = make(NcReceiveHalloweenRewardSchema, { activityId: this.run(), rank });
    return claimFromServer(message, NsReceiveHalloweenRewardSchema, GetType.HalloweenReward);
  }

  /** The pot is broken, and not all own hits count. */
  private isLate({ joinCnt, list, remainCount }: NsHalloweenSearchPinata): boolean {
    return joinCnt === this.match && remainCount <= 0 && (list.find(isMe)?.value ?? this.score) < this.score;
  }

  private elsewhere(answer: Pick<MatchResponse<never>, 'code'> | undefined): MatchUpdate | undefined {
    return answer?.code === EnErrorCode.CODE_ACTIVITY_NOT_JOIN ? { state: 'away' } : undefined;
  }
}

declare module '#framework/EventPayloads' {
  interface EventPayloads {
    [EventName.HALLOWEEN_STATUS_UPDATE]: HalloweenStatus;
    [EventName.HALLOWEEN_RANK_CHANGE]: undefined;
  }
}
