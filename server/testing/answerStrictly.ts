import { isMessage, type Message } from '@bufbuild/protobuf';
import { EnErrorCode } from '#schema/apiMsg';
import { encode } from '#schema/codec';
import { schemaOf } from '#schema/messages';
import { EnMid, EnActivityType as Event, NsUserDataSchema, NsUserLoginSchema } from '#schema/pb';
import { tokensOf } from '../accounts/Account';
import { isGranted } from '../accounts/isGranted';
import { claimOf, runOf } from '../matches/MatchRun';
import { Refusal } from '../Refusal';
import type { Handler, HandlerResult, Request } from '../requests/Request';
import { servedSave } from '../save/servedSave';

/** Requests whose responses list the changed amounts instead of the save. */
const LISTS_CHANGES: readonly EnMid[] = [EnMid.MID_NC_EXCHANGE_BORN_PIECE, EnMid.MID_NC_RECEIVE_BORN_REWARD];

/** Requests of events with matches that need no match. */
const NEEDS_NO_MATCH: readonly EnMid[] = [
  EnMid.MID_NC_JOIN_FIVE_GROUP_RANK,
  EnMid.MID_NC_SEARCH_FIVE_GROUP_LEVEL,
  EnMid.MID_NC_JOIN_CANDY_ADVENTURE,
  EnMid.MID_NC_JOIN_RICH_MAN,
  EnMid.MID_NC_JOIN_FIREFLY_FOREST,
  EnMid.MID_NC_JOIN_HALLOWEEN,
  EnMid.MID_NC_GET_RECEIVED_TASKS_SKY,
  EnMid.MID_NC_COMMIT_TASK_SKY,
];
const RACES: readonly number[] = [Event.ACTIVITY_TYPE_SPACE_TRAVEL, Event.ACTIVITY_TYPE_SKY];

/**
 * Makes a handler answer like the game servers that are hardest for the game. GAME_SERVER.md allows all of this: after
 * a grant, the response contains the save, but neither a list of the changed amounts nor an empty message. Finished
 * orders and matches are unknown. Each login during the game changes the token.
 */
export function answerStrictly(handler: Handler, mid: EnMid): Handler {
  return (request) => {
    if (mid === EnMid.MID_NC_IAP_FINISH_BUY) checkOrder(request);
    if (!NEEDS_NO_MATCH.includes(mid)) checkMatch(request);
    const result = handler(request);
    if (mid === EnMid.MID_NC_USER_SAVE_DATA) return { ...result, parts: [] };
    if (result.parts.some((part) => isMessage(part, NsUserLoginSchema))) return withNewToken(result, request);
    return LISTS_CHANGES.includes(mid) ? result : withSaveOnly(result, request);
  };
}

/** Changes the token of the account with each login during the game. */
function withNewToken({ parts }: HandlerResult, { account }: Request): HandlerResult {
  const { uid, oldTokens } = account;
  const token = `${uid}-${oldTokens.length + 1}`;
  return {
    parts: parts.map((part) => Object.assign(part, { token })),
    account: { ...account, token, oldTokens: tokensOf(account) },
  };
}

function withSaveOnly(result: HandlerResult, request: Request): HandlerResult {
  const { account } = result;
  if (!account || account.save.version === request.account.save.version) return result;
  const parts = result.parts.filter(({ $typeName }) => $typeName !== NsUserDataSchema.typeName).map(withoutChange);
  // The next upload must be based on the sent save, and no longer on the uploaded one.
  const changed = { ...account, save: { ...account.save, sign: '' } };
  return { ...result, parts: [...parts.filter(hasContent), servedSave(changed)], account: changed };
}

const withoutChange = (part: Message): Message => Object.assign({ ...part }, 'change' in part && { change: undefined });

const hasContent = (part: Message): boolean => encode(schemaOf(part), part).length > 0;

function checkOrder({ account, body }: Request): void {
  const { orderId } = { orderId: '', ...body };
  if (account.orders.some((order) => order.orderId === orderId && order.state === 'finished'))
    throw new Refusal(EnErrorCode.CODE_IAP_ORDER_NOT_FOUND, `order ${orderId} was finished before`);
}

/** Throws if the player has claimed the prize of the match that the request is about. */
function checkMatch({ account, body }: Request): void {
  const { activityId, level, activityParam } = { activityId: '', level: 0, activityParam: '', ...body };
  const run = runOf(account, activityId);
  const last = run?.seats.at(-1);
  if (!run || !last || !isGranted(account, claimOf(run, last))) return;
  const isRace = RACES.includes(run.type);
  if (isRace && (level || Number(activityParam)) > last.match) return;
  const code = isRace ? EnErrorCode.CODE_INVALID_PARAM : EnErrorCode.CODE_ACTIVITY_NOT_JOIN;
  throw new Refusal(code, `${account.uid} has claimed the prize of match ${last.match} of ${activityId}`);
}
