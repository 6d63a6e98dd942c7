/*
 * Tests HTTP requests from `POST` to their outcome, with a server that exists only in memory. The
 * `http` port decodes each form into `posted`, and `reply` builds a signed response from `answer`,
 * which a test changes before it sends. Timestamps and timeouts come from a manual clock, so
 * expected signatures can be calculated exactly. `beforeEach` renews the ports and these shared
 * variables, and the tests set the account themselves because some requests must go out without
 * one.
 */
import { create, type Message } from '@bufbuild/protobuf';
import { base64Decode, base64Encode } from '@bufbuild/protobuf/wire';
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { Logger, LoggerLevel } from '#framework/host/Logger';
import { connectPorts, type HttpReply, resetPorts } from '#framework/host/ports';
import { TickManager } from '#framework/time/TickManager';
import { ManualClock } from '#hosts/headless/HeadlessHost';
import { EnErrorCode } from '#schema/apiMsg';
import { decode, encode } from '#schema/codec';
import { schemaOf } from '#schema/messages';
import * as pb from '#schema/pb';
import { HTTPResult } from './NetworkDefines';
import { NetworkManager } from './NetworkManager';
import type { NetworkRequest } from './NetworkRequest';
import { services } from './ports';
import { flushPromises } from './testing/flushPromises';

const { EnMid } = pb;

/**
 * Describes how the server responds. An omitted field takes the value of a correct response: the
 * id of the request, the token `secret` and status 200.
 */
interface Answer {
  readonly bodies?: readonly { mid: pb.EnMid; code?: number; errMsg?: string; message?: Message }[];
  readonly msgId?: string;
  readonly token?: string;
  readonly status?: number;
}

let clock: ManualClock;
let posted: pb.NcMessage[];
/**
 * With undefined the server does not respond at all; with an empty object it sends a signed
 * response without bodies.
 */
let answer: Answer | undefined;

/**
 * Makes one byte of each character, which is enough here because base64 text is pure ASCII.
 */
const bytesOf = (text: string): Uint8Array => Uint8Array.from(text, (letter) => letter.charCodeAt(0));

/** Creates a signed response, as the game server does. */
async function reply(message: pb.NcMessage): Promise<HttpReply> {
  // This promise stays pending, so the 15-second timer in `post` decides the race.
  if (!answer) return new Promise(() => {});
  const { bodies = [], msgId = message.head?.msgId ?? '', token = 'secret', status = 200 } = answer;
  const { createHash } = await import('node:crypto');
  // The signed text joins `cTime` 5, `sTime` 600, the uid, the message id and the token. With uid
  // 7 and id 0a1b2 it is `560070a1b2secret`. The id is taken from the request even if
  // `answer.msgId` puts another one into the response.
  const sign = createHash('md5')
    .update(`5600${message.head?.uid ?? ''}${message.head?.msgId}${token}`)
    .digest('hex');
  // Each body carries its code in both `code` and `errCode`, so the error is found whichever of
  // the two `parseMessage` reads.
  const sent = create(pb.NsMessageSchema, {
    msgId,
    cTime: 5,
    sTime: 600,
    sign,
    bodies: bodies.map(({ mid, code = 0, errMsg = '', message: part }) =>
      create(pb.NsBodySchema, { mid, code, errCode: code, errMsg, body: part && encode(schemaOf(part), part) }),
    ),
  });
  return { status, bytes: bytesOf(base64Encode(encode(pb.NsMessageSchema, sent))) };
}

beforeEach(() => {
  resetPorts();
  // 999 ms after second 1000: the expected `cTime` of 1000 shows that the time is rounded down,
  // since rounding to the nearest second would give 1001.
  clock = new ManualClock(1_000_999);
  posted = [];
  answer = {};
  connectPorts({
    clock,
    log: () => {},
    http: {
      post(_url, form) {
        // The form is `data=` followed by URI-encoded base64, so the layers are removed in reverse
        // order before the message is decoded.
        const message = decode(pb.NcMessageSchema, base64Decode(decodeURIComponent(form.replace(/^data=/, ''))));
        posted.push(message);
        // The timer runs on the manual clock, so it rejects only in a test that moves the clock
        // forward by 15 seconds.
        return {
          reply: Promise.race([reply(message), new Promise<never>((_, reject) => clock.after(15_000, reject))]),
          abort: () => {},
        };
      },
    },
  });
  // Removes the save that the tests of the hooks install, so that it does not react to responses
  // in other tests.
  services.save = undefined;
  NetworkManager.setupDefaultBaseURL('http://game/ormel/api/msg');
  NetworkManager.registerInterpolators();
  NetworkManager.session.configuration.addParamerter('os', 'iOS').addParamerter('vPb', 7);
});

const session = () => NetworkManager.session;

/**
 * Turns success and failure into text, so that one comparison covers both and an expected
 * rejection does not end the test.
 */
async function outcome(request: NetworkRequest): Promise<string> {
  return request.sendAsync().then(
    () => 'done',
    (error: Error) => `${error.name}: ${error.message}`,
  );
}

test('a request contains the build data, and a signature instead of the token', async () => {
  await session().POST(EnMid.MID_NC_VISITOR_LOGIN).sendAsync();
  session().setAccount('7', 'secret');
  await session()
    .POST(EnMid.MID_NC_IAP_FINISH_BUY, create(pb.NcIapFinishBuySchema, { pid: '3' }))
    .sendAsync();
  // Sent with the same account as the purchase, yet expected without a signature: an account alone
  // does not make a request signed, its id matters too.
  await session().POST(EnMid.MID_NC_GAME_CONFIG).sendAsync();
  const [before, after, config] = posted;
  expect(before?.head).toMatchObject({ os: 'iOS', vPb: 7, cTime: 1000, msgId: expect.stringMatching(/^[0-9a-f]{5}$/) });
  expect(before?.head?.sign).toBeUndefined();
  expect(before?.body?.body).toBeUndefined();
  const { createHash } = await import('node:crypto');
  // The text starts with `cTime` 1000 and uid 7, then come the message id and the token. The token
  // itself is absent from the expected head.
  const sign = createHash('md5').update(`10007${after?.head?.msgId}secret`).digest('hex');
  expect(after?.head).toMatchObject({ uid: '7', sign });
  expect(decode(pb.NcIapFinishBuySchema, after?.body?.body ?? new Uint8Array()).pid).toBe('3');
  expect(config?.head?.sign).toBeUndefined();
});

test("writes a player's purchases at a store into the request, but not into the log", async () => {
  const lines: unknown[] = [];
  connectPorts({ log: (...words) => lines.push(words) });
  Logger.setLogLevel(LoggerLevel.DEBUG);
  const data = '{"itemList":[{"inAppPurchaseData":"{}"}]}';
  const message = create(pb.NcHuaWeiObtainOwnedPurchaseDataVerifySchema, { data });
  session().setAccount('7', 'secret');
  await session().POST(EnMid.MID_NC_HUA_WEI_OBTAIN_OWNED_PURCHASE_DATA_VERIFY, message).sendAsync();
  expect(decode(pb.NcHuaWeiObtainOwnedPurchaseDataVerifySchema, posted[0]?.body?.body ?? new Uint8Array()).data).toBe(
    data,
  );
  // The asterisks show that the request was logged with its data masked. Without this check, the
  // next one would also pass if nothing had been logged.
  expect(JSON.stringify(lines)).toContain('***');
  expect(JSON.stringify(lines)).not.toContain('itemList');
});

test('sends the new message with the same head if a message changes after POST', async () => {
  session().setAccount('7', 'secret');
  const message = create(pb.NcIapFinishBuySchema, { pid: '3' });
  const request = session().POST(EnMid.MID_NC_IAP_FINISH_BUY, message);
  const { msgId } = request.msgRawData?.head ?? {};
  // `POST` has already encoded the message with pid 3, so the change reaches the server only
  // through `reencode`, which replaces the body and keeps the head.
  message.pid = '4';
  session().reencode(request);
  await request.sendAsync();
  expect(posted[0]?.head?.msgId).toBe(msgId);
  expect(decode(pb.NcIapFinishBuySchema, posted[0]?.body?.body ?? new Uint8Array()).pid).toBe('4');
});

describe('result of an HTTP request', () => {
  const finish = EnMid.MID_NC_IAP_FINISH_BUY;
  const refused = { mid: finish, code: EnErrorCode.CODE_IAP_ORDER_NOT_FOUND };

  // `ends` is a fragment of the text from `outcome`, and `done` also means that `isSuccess` must
  // be true. In the case with two bodies, `parseMessage` finds a second body and leaves the
  // response successful, although the first body has an error code.
  test.each<[why: string, answer: Answer, ends: string]>([
    ['succeeds without content', {}, 'done'],
    [
      'fails if its only body has the id of the request and an error code',
      { bodies: [refused] },
      `[MID_NC_IAP_FINISH_BUY Error]: CODE_IAP_ORDER_NOT_FOUND`,
    ],
    [
      'fails with the message of the server',
      { bodies: [{ ...refused, errMsg: 'no such order' }] },
      'Error]: no such order',
    ],
    ['succeeds if the response has a second body', { bodies: [refused, { mid: EnMid.MID_NS_IAP_FINISH_BUY }] }, 'done'],
    ['fails if the response belongs to another request', { msgId: 'other' }, '[MID_NC_IAP_FINISH_BUY Error]: '],
    ['fails if the signature of the response is wrong', { token: 'guessed' }, '[MID_NC_IAP_FINISH_BUY Error]: '],
    ['fails with the HTTP status 502', { status: 502 }, 'Response not valid: 502'],
  ])('%s', async (_why, given, ends) => {
    // Gives the client the token with which `reply` signs, unless `answer` names another one.
    session().setAccount('7', 'secret');
    answer = given;
    const request = session().POST(finish);
    expect(await outcome(request)).toContain(ends);
    expect(request.isSuccess).toBe(ends === 'done');
  });

  test('fails after 15 seconds without a response', async () => {
    answer = undefined;
    // Not awaited yet, because the clock stands still until the next line moves it and the request
    // could not end before that.
    const ended = outcome(session().POST(EnMid.MID_NC_GAME_CONFIG));
    clock.forward(15_000);
    await flushPromises();
    expect(await ended).toBe('NetworkError: Request timeout.');
  });

  test('fails without being sent if the message does not match its id', async () => {
    const wrong = create(pb.NcUserSaveDataSchema) as Message;
    // The first id is unknown, and the other two do not fit a message of type `NcUserSaveData`.
    // `POST` still returns a request for each, and the error appears on sending.
    for (const request of [
      session().POST(99 as pb.EnMid),
      session().POST(EnMid.MID_NC_VISITOR_LOGIN, wrong),
      session().POST(finish, wrong),
    ]) {
      expect(await outcome(request)).toBe('NetworkError: Request invalid.');
    }
    // The failures come from the client itself: nothing has reached the `http` port.
    expect(posted).toEqual([]);
  });
});

describe('hooks on responses', () => {
  // Records the hooks and the feature in the order in which they run. It is shared by the tests
  // below, so it is emptied before each.
  const order: string[] = [];
  const save = create(pb.NsUserDataSchema, { version: 4 });
  const withSave = { bodies: [{ mid: EnMid.MID_NS_USER_DATA, message: save }] };

  beforeEach(() => {
    order.length = 0;
    session().setAccount('7', 'secret');
    // Replaces the real method, so the test sees the `sTime` of 600 without changing the game
    // time.
    vi.spyOn(TickManager, 'syncTimestamp').mockImplementation((seconds) => void order.push(`clock ${seconds}`));
    services.save = {
      updateLatestUserData: (reply: pb.NsUserData) => void order.push(`save ${reply.version}`),
      requestLatestUserData: async () => void order.push('fetch'),
    } as never;
  });

  test('run before the feature gets its response', async () => {
    answer = withSave;
    await session().POST(EnMid.MID_NC_USER_DATA).sendAsync();
    // Runs when the await has returned, which is the moment when a caller can first use the
    // response.
    order.push('feature');
    expect(order).toEqual(['clock 600', 'save 4', 'feature']);
  });

  test('do not run if the signature of the response is wrong', async () => {
    answer = { ...withSave, token: 'guessed' };
    const request = session().POST(EnMid.MID_NC_USER_DATA);
    // Waits for the failure without throwing, so the checks below can run.
    await outcome(request);
    expect(request.result).toBe(HTTPResult.Failure);
    expect(order).toEqual([]);
  });

  test('fetch the server save if the server reports that the saves differ', async () => {
    answer = { bodies: [{ mid: EnMid.MID_NC_USER_DATA, code: EnErrorCode.CODE_INVALID_SYNC_STATE }] };
    await outcome(session().POST(EnMid.MID_NC_USER_DATA));
    // The refused response leads to the fetch alone: the list contains neither a clock entry nor a
    // save entry.
    expect(order).toEqual(['fetch']);
  });
});
