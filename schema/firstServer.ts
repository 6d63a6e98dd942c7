// A small game server. Players can start, save their progress and return, also on another device.
// GAME_SERVER.md explains it, and says what to add. Run it with `npx tsx schema/firstServer.ts`.
import { createHash, randomBytes } from 'node:crypto';
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import { text } from 'node:stream/consumers';
import { fileURLToPath } from 'node:url';
import type { Message } from '@bufbuild/protobuf';
import { type Client, Room, Server, ServerError } from '@colyseus/core';
import { defineTypes, Schema } from '@colyseus/schema';
import { WebSocketTransport } from '@colyseus/ws-transport';
import { EnErrorCode as Code } from './apiMsg';
import { decode, encode, make } from './codec';
import { idOfMessage, messageClassFrom, schemaOf } from './messages';
import * as pb from './pb';

interface Account {
  readonly uid: string;
  readonly token: string;
  readonly save: pb.UserData;
  version: number;
  room?: SingleRoom;
}

/** In memory only. A real server needs a database. */
const accounts = new Map<string, Account>();
const usedTickets = new Set<string>();

const md5 = (value: string): string => createHash('md5').update(value).digest('hex');
const now = (): number => Math.floor(Date.now() / 1000);
const digestOf = (save: pb.UserData): string => md5(Buffer.from(encode(pb.UserDataSchema, save)).toString('base64'));

// The state of a room. The game reads these fields by their names.
class UserInfo extends Schema {}
defineTypes(UserInfo, { uid: 'string', token: 'string', isNew: 'boolean' });
class Player extends Schema {}
defineTypes(Player, { userInfo: UserInfo });
class Switches extends Schema {}
defineTypes(Switches, { enableIap: 'boolean', enableFirstBuyPowerFree: 'boolean' });
class State extends Schema {}
defineTypes(State, { player: Player, gameVersionConfig: Switches });

const switches = { enableIap: false, enableFirstBuyPowerFree: true };

class SingleRoom extends Room<State> {
  override maxClients = 1;

  static override async onAuth(ticket?: string): Promise<object> {
    return { ticket };
  }

  override onJoin(_client: Client, { type }: { type: number }, { ticket }: { ticket?: string } = {}): void {
    const isNew = type === 2;
    const account = isNew ? createAccount() : findAccount(ticket);
    void account.room?.disconnect(Code.CODE_ACCOUNT_LOGIN_ELSEWHERE);
    account.room = this;
    const { uid, token } = account;
    const player = new Player().assign({ userInfo: new UserInfo().assign({ uid, token, isNew }) });
    this.setState(new State().assign({ player, gameVersionConfig: new Switches().assign(switches) }));
    this.onMessage(1, (client, bytes: Uint8Array) => client.send(1, respond(bytes, account)));
  }

  override async onLeave(client: Client, consented: boolean): Promise<void> {
    if (!consented) await this.allowReconnection(client, 600).catch(() => {});
  }
}

function createAccount(): Account {
  const uid = String(100_001 + accounts.size);
  const save = make(pb.UserDataSchema, { operationData: {} });
  const account = { uid, token: randomBytes(16).toString('hex'), version: 0, save };
  accounts.set(uid, account);
  return account;
}

/** A ticket has the form "uid.time.random.signature". */
function findAccount(ticket = ''): Account {
  const [uid = '', time, random, sign] = ticket.split('.');
  const account = accounts.get(uid);
  if (!account || sign !== md5(`seat|${time}|${uid}|${random}|${account.token}`))
    throw new ServerError(Code.CODE_INVALID_TOKEN, 'unknown account');
  if (Math.abs(now() - Number(time)) > 300 || usedTickets.has(ticket))
    throw new ServerError(Code.CODE_MATCHMAKE_EXPIRED, String(now()));
  usedTickets.add(ticket);
  return account;
}

/** Returns the encoded response to an encoded request. `account` is undefined for requests over HTTP. */
function respond(bytes: Uint8Array, account?: Account): Uint8Array {
  const response = make(pb.NsMessageSchema, { sTime: now() });
  const refuse = (mid: pb.EnMid, code: Code) => [make(pb.NsBodySchema, { mid, code, errCode: code })];
  try {
    const { head, body: { mid = 0, body = new Uint8Array() } = {} } = decode(pb.NcMessageSchema, bytes);
    response.msgId = head?.msgId ?? '';
    // Sent only if `answer` throws an error.
    response.bodies = refuse(mid, Code.CODE_SYSTEM_ERROR);
    // undefined for requests without a message, such as NcUserData.
    const schema = messageClassFrom(mid);
    const answers = answer(mid, schema && decode(schema, body), account);
    response.bodies =
      typeof answers === 'number'
        ? refuse(mid, answers)
        : answers.map((part) => make(pb.NsBodySchema, { mid: idOfMessage(part), body: encode(schemaOf(part), part) }));
  } catch (error) {
    // Without this, an error in one request would stop the server for all players.
    console.error(error);
  }
  return encode(pb.NsMessageSchema, response);
}

/** Returns the messages of the response, or an error code. Add your requests here. */
function answer(mid: pb.EnMid, request: Message | undefined, account: Account | undefined): Message[] | Code {
  if (mid === pb.EnMid.MID_NC_GAME_VERSION_CONFIG) return [make(pb.NsGameVersionConfigSchema, switches)];
  if (!account) return Code.CODE_INVALID_REQUEST;
  const upload = mid === pb.EnMid.MID_NC_USER_SAVE_DATA ? request : Reflect.get(request ?? {}, 'saveData');
  if (upload && !storeUpload(upload as pb.NcUserSaveData, account)) return Code.CODE_INVALID_SYNC_STATE;
  // After a success, the game takes the items of the order, even if the response contains no reward.
  if (mid === pb.EnMid.MID_NC_COMPLETE_TASK) return Code.CODE_INVALID_REQUEST;
  const { version, save: data } = account;
  return mid === pb.EnMid.MID_NC_USER_DATA ? [make(pb.NsUserDataSchema, { version, data })] : [];
}

/** Returns false if the upload is not based on the stored save. */
function storeUpload({ preSign, version, validData, data }: pb.NcUserSaveData, account: Account): boolean {
  if (preSign !== digestOf(account.save)) return false;
  for (const { number, localName } of pb.UserDataSchema.fields)
    if (validData.includes(number)) Reflect.set(account.save, localName, Reflect.get(data ?? {}, localName));
  // The digest counts the log of gains as empty.
  account.save.operationData = make(pb.UserOperationDataSchema);
  account.version = version;
  return true;
}

/** Answers a form whose field `data` contains a request as Base64 text. */
async function answerHttp(request: IncomingMessage, response: ServerResponse): Promise<void> {
  const data = new URLSearchParams(await text(request)).get('data') ?? '';
  response.setHeader('Access-Control-Allow-Origin', '*');
  response.end(Buffer.from(respond(Buffer.from(data, 'base64'))).toString('base64'));
}

export async function startServer(port: number): Promise<Server> {
  const http = createServer((request, response) => void answerHttp(request, response).catch(console.error));
  const server = new Server({ transport: new WebSocketTransport({ server: http, maxPayload: 2 ** 21 }), greet: false });
  server.define('SingleRoom', SingleRoom);
  await server.listen(port);
  return server;
}

if (process.argv[1] === fileURLToPath(import.meta.url)) {
  const port = Number(process.argv[2] ?? 3000);
  await startServer(port);
  console.log(`The game server runs at http://localhost:${port}`);
}
