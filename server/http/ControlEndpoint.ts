/*
 * Lets a person at this machine operate a running game server from a web page or with plain POST
 * requests. `start` listens on the loopback address and returns an address that contains a random
 * word. `handle` checks the headers first and then either returns the page or finds a function by
 * the last part of the path, runs it with a JSON list of arguments and answers with its result.
 * The table of functions is built once in the constructor; all of them except `restart` call the
 * server's controls.
 */
import { randomBytes } from 'node:crypto';
import { createServer, type IncomingMessage, type Server, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { messageOf } from '#framework/utils/messageOf';
import { EnErrorCode } from '#schema/apiMsg';
import { EnMid } from '#schema/pb';
import type { GameServer } from '../GameServer';
import type { CodeDraft } from '../social/codes';
import type { MailDraft } from '../social/Mail';
import { controlPage } from './controlPage';
import { end, pathOf, readText } from './GameEndpoint';

/**
 * The hostname of a parsed URL keeps the brackets of an IPv6 address, so they are part of the
 * entry here.
 */
const LOCAL_HOSTS: readonly string[] = ['localhost', '127.0.0.1', '[::1]'];

/** A function of the control page, with example arguments. */
export interface Action {
  readonly example: readonly unknown[];
  /**
   * `never[]` accepts functions with any parameter types. The values come from JSON and are not
   * compared with those types, so `example` is what tells the caller what to send.
   */
  readonly run: (...values: never[]) => unknown;
}

/**
 * Serves the control page and its functions to this machine only.
 * Each call needs the secret word from the page, because other web pages can send requests to this address but cannot
 * read the page.
 */
export class ControlEndpoint {
  /**
   * Each endpoint object makes its own word, so an address from an earlier run gets 403. The
   * base64url form contains no "/", so the word stays a single part of the path.
   */
  private readonly secret = randomBytes(12).toString('base64url');
  private readonly http: Server;
  private readonly actions: Readonly<Record<string, Action>>;

  constructor(private readonly server: GameServer) {
    this.actions = actionsOf(server);
    this.http = createServer((request, response) => {
      // Errors from `handle`, such as malformed JSON or an exception in a function, arrive here as
      // a rejected promise. The caller gets the message with status 400, and the server continues.
      this.handle(request, response).catch((error: unknown) => {
        end(response, 400, messageOf(error));
      });
    });
  }

  /** Resolves with the address of the control page. To call a function, append "/" and its name. */
  async start(port = 0): Promise<string> {
    // Port 0 lets the system choose a free port, so the real number can be read only after
    // listening has begun. If the port is in use, the "error" event rejects the promise.
    await new Promise<void>((resolve, reject) => {
      this.http.once('error', reject);
      this.http.listen(port, '127.0.0.1', resolve);
    });
    return `http://127.0.0.1:${(this.http.address() as AddressInfo).port}/${this.secret}`;
  }

  stop(): void {
    // `close` only stops new connections and lets active ones finish, so the open ones are ended
    // first.
    this.http.closeAllConnections();
    this.http.close();
  }

  private async handle(request: IncomingMessage, response: ServerResponse): Promise<void> {
    const { host = '', origin } = request.headers;
    // Refuses requests if their headers show that a foreign web page has sent them.
    if (!isLocal(`http://${host}`) || (origin !== undefined && !isLocal(origin)))
      return end(response, 403, 'Only for this machine');
    if (request.method !== 'POST' && request.method !== 'OPTIONS') {
      // Any path leads to the page, even without the secret word. No Access-Control-Allow-Origin
      // header may be set before this point, or pages from other local ports could read the word.
      response.setHeader('Content-Type', 'text/html; charset=utf-8');
      return end(response, 200, controlPage(this.secret, this.actions, this.server.accounts.all()));
    }
    const path = pathOf(request);
    if (!path.startsWith(`/${this.secret}/`)) return end(response, 403, 'Only the control page can call this');
    // Allows a game on another local port to read the answer. Its browser may first ask with
    // OPTIONS, which needs these headers too and must be answered without running a function.
    if (origin) response.setHeader('Access-Control-Allow-Origin', origin);
    response.setHeader('Access-Control-Allow-Headers', 'Content-Type');
    if (request.method === 'OPTIONS') return end(response, 204);
    const name = path.split('/').at(-1) ?? '';
    // Looks only at own keys, so that inherited names such as "constructor" count as unknown.
    const action = Object.hasOwn(this.actions, name) ? this.actions[name] : undefined;
    if (!action)
      return end(response, 404, `There is no function "${name}". Known are: ${Object.keys(this.actions).join(', ')}`);
    // The game's test panel names the player in the address instead of the body.
    const uids = new URLSearchParams(request.url?.split('?')[1]).getAll('uid');
    // A body with text takes precedence. With an empty one, "/delAccount?uid=7" gives the list
    // ["7"], and an address without a uid gives an empty list, which suits functions without
    // arguments.
    const values = JSON.parse((await readText(request)) || JSON.stringify(uids)) as never[];
    if (!Array.isArray(values)) throw new Error(`Expected a list, as in ${JSON.stringify(action.example)}`);
    const result: unknown = await action.run(...values);
    // `JSON.stringify(undefined)` returns no text, so functions without a result answer "done".
    // Results such as false or 0 are kept.
    end(response, 200, JSON.stringify(result ?? 'done'));
  }
}

function isLocal(address: string): boolean {
  return URL.canParse(address) && LOCAL_HOSTS.includes(new URL(address).hostname);
}

function actionsOf(server: GameServer): Readonly<Record<string, Action>> {
  const { controls } = server;
  // An omitted name gives undefined, so callers can leave out the last argument of `refuseNext`
  // and `loseNextResponse`.
  const mid = (name?: string) => (name === undefined ? undefined : EnMid[name as keyof typeof EnMid]);
  // Unknown names become CODE_FAIL.
  const code = (name: string) => EnErrorCode[name as keyof typeof EnErrorCode] ?? EnErrorCode.CODE_FAIL;
  // Read once, when the endpoint is created. The example event therefore lasts one day (86,400
  // seconds) from that moment, not from when the page is opened.
  const second = server.world.clock.now();
  const event = {
    activityId: '1',
    type: 50,
    startTime: second,
    endTime: second + 86_400,
    startShowTime: second,
    endShowTime: second + 86_400,
    activityName: '',
    activityDesc: '',
    activityParam: '1069001',
  };
  const settlement = { activityType: 40, rankType: 2, rank: 1, sRecordId: 'r1', propsId: '1200101', score: 9 };
  const notice = {
    id: 'n1',
    title: '花房开门啦',
    content: '星期四早上，<color=#D64A4A>花房</color>的门就打开了。',
    rewards: '1202301',
    style: 0,
    state: 0,
    noticeType: 0,
    bgImg: '',
  };
  const mail = { title: '给你的信', content: '今天的茶刚泡好。\n来坐坐吧。', rewards: '1202301', days: 7 };
  return {
    writeMail: {
      example: ['uid', mail],
      run: (uid: string, draft: MailDraft | string) => controls.writeMail(uid, draft),
    },
    writeCode: {
      example: ['TEA2026', { rewards: '1202301', uses: 100, days: 30, kind: '' }],
      run: (name: string, draft: CodeDraft) => controls.writeCode(name, draft),
    },
    forwardClock: { example: [3600], run: (seconds: number) => controls.forwardClock(seconds) },
    cutConnection: {
      example: ['uid', false],
      run: (uid: string, unnoticed: boolean) => controls.cutConnection(uid, unnoticed),
    },
    endSession: { example: ['uid'], run: (uid: string) => controls.endSession(uid) },
    delAccount: { example: ['uid'], run: (uid: string) => controls.deleteAccount(uid) },
    restart: { example: [], run: () => server.restart() },
    refuseNext: {
      example: ['CODE_INVALID_USER_DATA_VERSION', 'MID_NC_USER_SAVE_DATA'],
      run: (name: string, id?: string) => controls.refuseNext(code(name), mid(id)),
    },
    loseNextResponse: { example: ['MID_NC_USER_SAVE_DATA'], run: (id?: string) => controls.loseNextResponse(mid(id)) },
    delayResponses: { example: [500], run: (milliseconds: number) => controls.delayResponses(milliseconds) },
    holdResponses: { example: [], run: () => controls.holdResponses() },
    releaseResponses: { example: [], run: () => controls.releaseResponses() },
    setMaintenance: { example: [true], run: (on: boolean) => controls.setMaintenance(on) },
    setReview: { example: [true], run: (on: boolean) => controls.setReview(on) },
    ban: {
      example: ['uid', 'CODE_ACCOUNT_IS_BAN', 'text'],
      // An empty name passes undefined instead of a ban, and the text is ignored.
      run: (uid: string, name: string, text: string) =>
        controls.ban(uid, name ? { code: code(name), text } : undefined),
    },
    setEvents: { example: [[event]], run: (events?: []) => controls.setEvents(events) },
    setNotices: { example: [[notice]], run: (notices: []) => controls.setNotices(notices) },
    setTables: {
      example: [{ packs: [{ id: '30016', unlockprice: 5 }] }],
      run: (tables: Record<string, object[]>) => controls.setTables(tables),
    },
    giveGoods: {
      example: ['uid', { 2: 100 }, { 10001: 1 }],
      // Spreading turns null into an empty object, so a caller can pass null for resources or
      // items.
      run: (uid: string, resources: object, items: object) => controls.giveGoods(uid, { ...resources }, { ...items }),
    },
    settleRanking: {
      example: ['uid', settlement],
      run: (uid: string, record: typeof settlement) => controls.settleRanking(uid, record),
    },
    settleRankings: { example: ['uid'], run: (uid: string) => controls.settleRankings(uid) },
    settleLeague: { example: [], run: () => controls.settleLeague() },
    pay: { example: ['uid', 'order'], run: (uid: string, orderId: string) => controls.pay(uid, orderId) },
  };
}
