/*
 * Runs a real server on a temporary folder and checks that it answers replayed, altered, late or
 * oversized messages with the right codes. The tests share this server and its clock, and those
 * that need a player join with a new one. `player.request` builds a message without sending it and
 * `post` sends it, so a test can send the same message twice or change it in between.
 */
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { Client } from 'colyseus.js';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { makeTicket } from '#net/joinTicket';
import { EnErrorCode, pbVersion } from '#schema/apiMsg';
import { encode, make } from '#schema/codec';
import { EnMid, NcLevelTicketValentineSchema, UserOperationSchema } from '#schema/pb';
import { GameServer } from './GameServer';
import { withSafeLines } from './ServerLog';
import { TestPlayer, uploadOf } from './testing/TestPlayer';

const folder = mkdtempSync(join(tmpdir(), 'game-server-'));
const server = new GameServer({ dataFolder: folder });
const guest = () => new TestPlayer(server.address).join();

beforeAll(() => server.start());
afterAll(async () => {
  // The server keeps its files in this folder, so it has to stop before the folder is removed.
  await server.stop();
  rmSync(folder, { recursive: true });
});

test('refuses an intercepted request', async () => {
  const player = await guest();
  const caught = player.request(await player.completeUpload(uploadOf(1, { playerData: { level: 2 } })));
  expect((await player.post(caught)).bodies[0]?.errCode).toBe(EnErrorCode.CODE_SUCCESS);
  // Keeps the head of the accepted request, with its message id and signature, but takes the body
  // of a different request.
  const another = { ...caught, body: player.request(EnMid.MID_NC_USER_DATA).body };
  for (const request of [caught, another])
    expect((await player.post(request)).bodies).toMatchObject([{ errCode: EnErrorCode.CODE_INVALID_REQUEST }]);

  // This request has not been sent before, so its age of an hour is what gets it refused, not a
  // repeated use.
  const unused = player.request(EnMid.MID_NC_USER_DATA);
  server.controls.forwardClock(3600);
  expect((await player.post(unused)).bodies).toMatchObject([{ errCode: EnErrorCode.CODE_INVALID_REQUEST }]);
});

const joinWith = (ticket: string) => {
  const client = new Client(`ws://${server.address}`, { headers: { Authorization: `Bearer ${ticket}` } });
  return client.create('SingleRoom', { type: 1, vPb: pbVersion, data: {} });
};
const expired = { code: EnErrorCode.CODE_MATCHMAKE_EXPIRED, message: expect.stringMatching(/^\d+$/) as string };

test('accepts a ticket once, and only shortly after it was created', async () => {
  const { uid, token, room } = await guest();
  await room?.leave();
  const now = server.world.clock.now();
  const ticket = makeTicket(uid, token, now, 'a');
  await (await joinWith(ticket)).leave();
  // `replace` changes only the first dot, which puts a zero in front of the time: `u.17` becomes
  // `u.017`. The number stays the same while the text differs, and both spellings must count as
  // expired.
  for (const again of [ticket, ticket.replace('.', '.0')]) await expect(joinWith(again)).rejects.toMatchObject(expired);
  await expect(joinWith(makeTicket(uid, token, now - 3600, 'b'))).rejects.toMatchObject(expired);
});

test('accepts neither a request as a ticket nor a ticket as a request, and sends the token only at a login', async () => {
  const player = await guest();
  const { uid, token } = player;
  // The server learns the device's clock from this request.
  await player.save();
  const { head } = player.request(EnMid.MID_NC_USER_DATA);
  // Joins the parts of a request's head in the order of a ticket: uid, time, message id,
  // signature.
  const seat = joinWith([uid, head?.cTime, head?.msgId, head?.sign].join('.'));
  await expect(seat).rejects.toMatchObject({ code: EnErrorCode.CODE_INVALID_TOKEN });

  const ticket = makeTicket(uid, token, server.world.clock.now(), 'a');
  // The other way round: a login request gets the time, id and signature of a ticket.
  const [, cTime, msgId, sign] = ticket.split('.');
  const login = player.request(EnMid.MID_NC_VISITOR_LOGIN, { cTime: Number(cTime), msgId, sign });
  expect((await player.post(login)).bodies).toMatchObject([{ errCode: EnErrorCode.CODE_INVALID_TOKEN }]);

  const answers = [EnMid.MID_NC_VISITOR_LOGIN, EnMid.MID_NC_USER_DATA].map((id) => player.post(player.request(id)));
  for (const { bodies } of await Promise.all(answers)) {
    expect(bodies[0]?.errCode).toBe(EnErrorCode.CODE_SUCCESS);
    // Latin-1 maps each byte to one character, so the search also works on binary data that is not
    // valid UTF-8.
    expect(Buffer.from(bodies[0]?.body ?? []).toString('latin1')).not.toContain(token);
  }
});

test('limits the ledger lines of an upload and the length of log lines', async () => {
  const player = await guest();
  const gain = { type: 1, id: '2', source: 1, change: 5 };
  const gains = (oprs: readonly object[]) => ({
    operationData: { data: encode(UserOperationSchema, make(UserOperationSchema, { oprs })) },
  });
  // The elements are awaited one after the other. The id in the second upload contains a line
  // break and tabs, which would look like another line in the tab-separated ledger. The third
  // upload has 50,000 gains.
  const codes = [
    await player.requestErrorCode(uploadOf(1, gains([gain]))),
    await player.requestErrorCode(uploadOf(2, gains([{ ...gain, id: '2\n1\t1\t1\t2' }]))),
    await player.requestErrorCode(uploadOf(2, gains(Array<object>(50_000).fill(gain)))),
  ];
  const { CODE_SUCCESS, CODE_INVALID_PARAM } = EnErrorCode;
  expect(codes).toEqual([CODE_SUCCESS, CODE_INVALID_PARAM, CODE_INVALID_PARAM]);
  const ledger = readFileSync(join(folder, `accounts/${player.uid}.ledger.tsv`), 'utf8');
  // Only the accepted gain is in the ledger; the refused uploads have left nothing behind.
  expect(ledger.trim().split('\n')).toHaveLength(1);

  const lines: string[] = [];
  withSafeLines({ info: (line) => void lines.push(line), error: () => {} }).info(`a\nb${'x'.repeat(5000)}`);
  expect([lines[0]?.slice(0, 4), (lines[0]?.length ?? 0) < 500]).toEqual(['a bx', true]);
});

test('refuses channel logins that cannot be verified', async () => {
  const login = new TestPlayer(server.address).join({ type: 5, data: { openId: 'somebody' } });
  await expect(login).rejects.toMatchObject({ code: EnErrorCode.CODE_INVALID_LOGIN_TYPE });
});

test('refuses requests with too many list entries, nested lists included', async () => {
  const player = await guest();
  const level = Array.from({ length: 400 }, (_, i) => String(i));
  const ask = (kinds: number) => {
    const list = Array.from({ length: kinds }, (_, levelType) => ({ levelType, level }));
    return player.requestErrorCode(make(NcLevelTicketValentineSchema, { activityId: 1, list }));
  };
  // One kind has 400 levels and gets as far as the check of the event. Three kinds have 1,200
  // levels in total, although none of their lists is longer, so the limit must add up nested
  // lists.
  expect([await ask(1), await ask(3)]).toEqual([EnErrorCode.CODE_ACTIVITY_END, EnErrorCode.CODE_INVALID_PARAM]);
});

test('answers requests that are too large or have an invalid path', async () => {
  const options = JSON.stringify({ type: 2, vPb: pbVersion, data: { text: 'x'.repeat(5_000_000) } });
  const join = (body: string) =>
    fetch(`http://${server.address}/matchmake/create/SingleRoom`, { method: 'POST', body }).then(
      ({ status }) => status,
      // The server may close the connection before it has received the whole body.
      () => 413,
    );
  expect(await join(options)).toBe(413);
  expect((await fetch(`http://${server.address}//`)).status).toBe(404);
});
