import { isMessage, type Message } from '@bufbuild/protobuf';
import { EnErrorCode } from '#schema/apiMsg';
import { decode, encode, make } from '#schema/codec';
import { idOfMessage, messageClassFrom, schemaOf } from '#schema/messages';
import {
  EnMid,
  type NcHead,
  type NcMessage,
  NcMessageSchema,
  type NcUserSaveData,
  type NsBody,
  NsBodySchema,
  type NsMessage,
  NsMessageSchema,
  NsUserDataSchema,
} from '#schema/pb';
import { type Account, tokensOf } from './accounts/Account';
import type { AccountStore } from './accounts/AccountStore';
import { isNewGame } from './accounts/deletion';
import { runningSeason } from './cards/season';
import type { Faults } from './Faults';
import type { GameTables } from './GameTables';
import { withWishStar } from './matches/wishStar';
import { Refusal } from './Refusal';
import type { Rankings } from './rank/Rankings';
import { checkLists } from './requests/checkLists';
import { handlers, openHandlers } from './requests/handlers';
import type { Handler, HandlerResult } from './requests/Request';
import { type SeenRequest, SeenRequests } from './SeenRequests';
import type { ServerLog } from './ServerLog';
import { applyUpload } from './save/applyUpload';
import { servedSave } from './save/servedSave';
import { md5 } from './sign';
import type { World } from './World';

export interface GameResponse {
  readonly mid: EnMid;
  readonly message: NsMessage;
  /** True if the signature of the request was checked and is correct. */
  readonly isSigned: boolean;
}

export type HandlerAdapter = (handler: Handler, mid: EnMid) => Handler;

/** Answers requests that arrive through a server room or over HTTP. */
export class RequestProcessor {
  private readonly seenRequests: SeenRequests;

  constructor(
    private readonly accounts: AccountStore,
    private readonly world: World,
    private readonly tables: GameTables,
    private readonly rankings: Rankings,
    private readonly faults: Faults,
    private readonly log: ServerLog,
    private readonly random: () => number,
    private readonly adaptHandler: HandlerAdapter = (handler) => handler,
  ) {
    this.seenRequests = new SeenRequests(() => world.clock.now());
  }

  /**
   * `roomUid` is the player's uid if the request came through a server room. Over HTTP, only the head names the account.
   */
  async process(bytes: Uint8Array, roomUid?: string): Promise<GameResponse> {
    let request: NcMessage;
    try {
      request = decode(NcMessageSchema, bytes);
    } catch {
      this.log.info(`${roomUid ?? 'somebody'} sent ${bytes.length} bytes that cannot be decoded`);
      return this.createResponse(
        EnMid.MID_UNKNOWN,
        undefined,
        refusalBodies(EnMid.MID_UNKNOWN, EnErrorCode.CODE_INVALID_REQUEST),
      );
    }
    const mid = request.body?.mid ?? EnMid.MID_UNKNOWN;
    if (mid === EnMid.MID_UNKNOWN && roomUid !== undefined) return this.createResponse(mid, request.head, []);
    let account: Account | undefined;
    try {
      if (mid === EnMid.MID_UNKNOWN || EnMid[mid] === undefined) {
        throw new Refusal(EnErrorCode.CODE_INVALID_PROTOCOL, 'unknown message id');
      }
      const open = openHandlers.get(mid);
      if (open) {
        this.checkState(mid);
        return this.createResponse(mid, request.head, [partOf(open(this.world))]);
      }
      account = this.identify(request.head, roomUid);
      const seen = this.seenRequests.register(request.head, bytes, roomUid !== undefined);
      this.checkState(mid, account);
      const bodies = await (seen.response ?? this.serve(mid, request, bytes.length, account, seen));
      return this.createResponse(mid, request.head, bodies, account);
    } catch (error) {
      const code = error instanceof Refusal ? error.code : EnErrorCode.CODE_SYSTEM_ERROR;
      const line = `${roomUid ?? account?.uid ?? 'somebody'} ${EnMid[mid] ?? mid}: ${EnErrorCode[code]}`;
      if (error instanceof Refusal) this.log.info(`${line} (${error.message})`);
      else this.log.error(line, error);
      return this.createResponse(mid, request.head, refusalBodies(mid, code), account);
    }
  }

  private checkState(mid: EnMid, account?: Account): void {
    if (this.world.maintenance) throw new Refusal(EnErrorCode.CODE_SERVER_CLOSED, 'maintenance');
    if (account?.ban) throw new Refusal(account.ban.code, 'banned');
    const code = this.faults.takeRefusal(mid);
    if (code !== undefined) throw new Refusal(code, 'refused by the controls');
  }

  /** Runs the handler synchronously, so that no other request can change the account meanwhile. */
  private serve(mid: EnMid, { body }: NcMessage, size: number, account: Account, seen: SeenRequest): Promise<NsBody[]> {
    const known = mid === EnMid.MID_NC_USER_DATA ? this.faults.storedAccount(account) : account;
    const result = this.runHandler(mid, readBody(mid, body?.body), known);
    const { version } = (result.account ?? account).save;
    this.log.info(`${account.uid} ${EnMid[mid]}, ${size} bytes, save ${version}`);
    if (!result.account) return Promise.resolve(result.parts.map(partOf));
    const updated = this.rankings.withNewScores(
      withWishStar(result.account, this.tables, runningSeason(this.world)?.activityParam),
    );
    // If the save has changed again after the handler, the response must contain it.
    const parts =
      updated.save === result.account.save
        ? result.parts
        : [...result.parts.filter((part) => !isMessage(part, NsUserDataSchema)), servedSave(updated)];
    const bodies = parts.map(partOf);
    const stored = Promise.all([this.keep(updated, account, result), this.faults.waitForStorage(account)]);
    const response = stored.then(() => bodies);
    seen.response = response;
    // The write failed, for example because the disk is full. If the same request comes again through the server room,
    // it is handled again.
    response.catch(() => {
      seen.response = undefined;
    });
    return response;
  }

  /**
   * Applies the save that came with the request, then runs the handler. If the handler throws, the account does not
   * change.
   */
  private runHandler(mid: EnMid, body: Message | undefined, account: Account): HandlerResult {
    const upload = uploadIn(body);
    const appliedUpload = upload ? applyUpload(account, upload, this.world.clock.now()) : undefined;
    const handler = handlers.get(mid);
    if (!handler) this.log.info(`${EnMid[mid]} has no handler: answered with success and no content`);
    const { world, tables, rankings, random, accounts: players } = this;
    const request = { account: appliedUpload?.account ?? account, body, world, tables, rankings, players, random };
    return { ...appliedUpload, ...(handler ? this.adaptHandler(handler, mid)(request) : { parts: [] }) };
  }

  private async keep(account: Account, before: Account, { gains = [], giver, code }: HandlerResult): Promise<void> {
    const seen = { ...account, lastSeen: this.world.clock.now() };
    const isNew = isNewGame(before, account);
    const mates = isNew ? this.rankings.matches.rooms.matesAfterDeletion(before) : [];
    await Promise.all([
      ...mates.map((mate) => this.accounts.keep(mate)),
      isNew && this.accounts.deleteLog(account.uid),
      this.accounts.keep(seen, giver, code && [this.world.setCode(code)]),
      this.accounts.log(account.uid, account.save.version, gains),
    ]);
  }

  /** Returns the account that the head names. Throws if it belongs to another session or if the signature is wrong. */
  private identify(head: NcHead | undefined, roomUid: string | undefined): Account {
    const uid = head?.uid ?? '';
    const account = this.accounts.find(uid);
    if (!head || !account || (roomUid !== undefined && uid !== roomUid)) {
      throw new Refusal(EnErrorCode.CODE_INVALID_TOKEN, 'the request names another account than its session');
    }
    const signs = tokensOf(account).map((token) => md5(head.cTime ?? '', uid, head.msgId ?? '', token));
    if (!signs.includes(head.sign?.toLowerCase() ?? '')) {
      throw new Refusal(EnErrorCode.CODE_INVALID_TOKEN, 'wrong signature');
    }
    return account;
  }

  /**
   * Signs with the token only if the signature of the request was correct. Otherwise an attacker could get a valid
   * signature.
   */
  private createResponse(mid: EnMid, head: NcHead | undefined, bodies: NsBody[], account?: Account): GameResponse {
    const cTime = head?.cTime ?? 0;
    const sTime = this.world.clock.now();
    const msgId = head?.msgId ?? '';
    const sign = md5(cTime, sTime, head?.uid ?? '', msgId, account?.token ?? '');
    const message = make(NsMessageSchema, { msgId, cTime, sTime, sign, bodies });
    return { mid, message, isSigned: account !== undefined };
  }
}

function readBody(mid: EnMid, bytes: Uint8Array | undefined): Message | undefined {
  const schema = messageClassFrom(mid);
  if (!schema) return undefined;
  let message: Message;
  try {
    message = decode(schema, bytes ?? new Uint8Array());
  } catch {
    throw new Refusal(EnErrorCode.CODE_INVALID_PARAM, 'the message cannot be decoded');
  }
  checkLists(message);
  return message;
}

function uploadIn(body: Message | undefined): NcUserSaveData | undefined {
  return body && 'saveData' in body ? (body.saveData as NcUserSaveData | undefined) : undefined;
}

function partOf(part: Message): NsBody {
  return bodyOf(idOfMessage(part), EnErrorCode.CODE_SUCCESS, encode(schemaOf(part), part));
}

/** Unlike other responses, a refusal has the id of the request. Otherwise, the game would not notice the failure. */
function refusalBodies(mid: EnMid, code: EnErrorCode): NsBody[] {
  return [bodyOf(mid, code)];
}

function bodyOf(mid: number, code: number, body = new Uint8Array()): NsBody {
  return make(NsBodySchema, { mid, code, errCode: code, body });
}
