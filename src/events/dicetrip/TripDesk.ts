/*
 * Sends the match requests to the server and turns the answers into updates with the state
 * 'searching', 'playing' or 'none'. An answer that settles nothing becomes undefined, which
 * callers must keep apart from 'none'. Both the search and the look at a running match can lead to
 * the request for the room, which hands a complete room to the `onRoom` callback before the update
 * is returned.
 */
import type { MatchRequests, MatchUpdate } from '#activity/match/EventMatch';
import { requestMatch } from '#activity/match/requestMatch';
import { claimFromServer } from '#common/rewards/serverRewards';
import { GetType } from '#data/GetType';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  NcGetActivityRankSchema,
  NcJoinRichManSchema,
  NcReceiveRichManRewardSchema,
  NcSearchRichManDataSchema,
  NcSearchRichManSchema,
  NsGetActivityRankSchema,
  NsReceiveRichManRewardSchema,
  NsSearchRichManDataSchema,
  NsSearchRichManSchema,
  type NsReceiveRichManReward as Prize,
  EnActivityMatchType as State,
} from '#schema/pb';

/** What the server has decided for a match. */
export interface Room {
  readonly match: number;
  readonly mapId: string;
  readonly target: number;
  /** A bundle for each place. */
  readonly rankGift: readonly string[];
}

/** Speaks the messages of the journey. The server knows by itself in which match the player is. */
export class TripDesk implements MatchRequests<Prize> {
  constructor(
    private readonly run: () => string,
    private readonly onRoom: (room: Room) => void,
    /** The server knows of no match that is played or not paid yet. */
    private readonly onNone: () => void,
  ) {}

  /** Refused when the player has a match already; a search then tells which. */
  async join(): Promise<MatchUpdate | undefined> {
    const answer = await requestMatch(make(NcJoinRichManSchema, { activityId: this.run() }));
    return answer?.code === EnErrorCode.CODE_SUCCESS ? { state: 'searching' } : undefined;
  }

  async search(): Promise<MatchUpdate | undefined> {
    const question = make(NcSearchRichManSchema, { activityId: this.run() });
    const state = (await requestMatch(question, NsSearchRichManSchema))?.content?.state;
    if (state === undefined) return undefined;
    // Any state other than success or matching counts as 'none'. Only success goes on to ask for
    // the room.
    if (state !== State.ACTIVITY_MATCH_TYPE_SUCCESS)
      return { state: state === State.ACTIVITY_MATCH_TYPE_MATCH ? 'searching' : 'none' };
    const room = await this.askForRoom();
    // The update needs the match number, which comes with the room. Without a room the result is
    // undefined, not 'none'.
    return room && { state: 'playing', match: room.match };
  }

  async look(match: number): Promise<MatchUpdate | undefined> {
    const question = make(NcGetActivityRankSchema, { activityId: this.run(), activityParam: String(match) });
    const answer = await requestMatch(question, NsGetActivityRankSchema);
    if (answer?.content) return { state: 'playing', players: answer.content.rankList };
    // Only an invalid parameter means that the match is over. Any other answer without content
    // leaves the state open.
    if (answer?.code !== EnErrorCode.CODE_INVALID_PARAM) return undefined;
    const room = await this.askForRoom();
    // The number comes from the room just received, so it can differ from `match`. Without a room,
    // the spread adds no `match` key.
    return { state: 'none', ...(room && { match: room.match }) };
  }

  async askForRoom(): Promise<Room | undefined> {
    const question = make(NcSearchRichManDataSchema, { activityId: this.run() });
    const { code, content } = (await requestMatch(question, NsSearchRichManDataSchema)) ?? {};
    if (code === EnErrorCode.CODE_ACTIVITY_NOT_JOIN) this.onNone();
    // A target of 0 or an empty `rankGift` counts as no room, so `onRoom` only gets settings with
    // a positive or at least nonzero target and one or more bundles.
    if (!content?.config?.target || !content.config.rankGift.length) return undefined;
    const { joinCount: match, mapId, config } = content;
    const room = { match, mapId, target: config.target, rankGift: config.rankGift };
    this.onRoom(room);
    return room;
  }

  /**
   * Sends only the run and the rank. The match number is there for the interface.
   */
  claim(_match: number, rank: number) {
    const message = make(NcReceiveRichManRewardSchema, { activityId: this.run(), rank });
    return claimFromServer(message, NsReceiveRichManRewardSchema, GetType.Monopoly);
  }
}
