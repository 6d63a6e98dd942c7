/*
 * Runs the game's pages over real HTTP against the server from startServer, which is started on a
 * fixed port before each test and shut down after it. Most tests earn coins on one page and then
 * check on another that the player's id and coins are the same. What a browser remembers is in a
 * MemoryStore, so passing the same store means the same device. The last test needs no page: it
 * recomputes the examples in the guide with the code that the game uses.
 */
import { readFileSync } from 'node:fs';
import { Room } from '@colyseus/core';
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { GetType } from '#data/enums/GetType';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { MemoryStore } from '#hosts/headless/HeadlessHost';
import { WebHttp } from '#hosts/web/WebHttp';
import { makeTicket } from '#net/joinTicket';
import { decode } from '#schema/codec';
import { startServer } from '#schema/firstServer';
import { EnMid, NcMessageSchema, NsMessageSchema, NsNewNoticeSchema } from '#schema/pb';
import { md5 } from '../sign';
import { eventually } from '../testing/eventually';
import { tables } from './freshServer';
import { GamePage } from './GamePage';

/* The small server with which GAME_SERVER.md starts, and the examples in this document. */

const PORT = 24_871;
let server: Awaited<ReturnType<typeof startServer>>;
let pages: GamePage[];

beforeEach(async () => {
  server = await startServer(PORT);
  pages = [];
});
afterEach(async () => {
  // The pages go first, so that none of them tries to reconnect while the server shuts down. The
  // argument false keeps Colyseus from ending the process, which also runs the tests.
  for (const page of pages) page.crash();
  await server.gracefullyShutdown(false);
});

async function open(store: MemoryStore): Promise<GamePage> {
  const page = await GamePage.open({ address: `localhost:${PORT}`, store, speed: 10, tables, http: new WebHttp() });
  pages.push(page);
  return page;
}

/** Earns coins and uploads them. Returns the player's id and coins. */
async function earn(page: GamePage): Promise<readonly [uid: string, coins: number]> {
  // Adds 25 coins in the page and uploads them. A new player has 25 afterwards, and 50 after a
  // second call on a page that has loaded the first result.
  page.save.userData.resData.addResource(ResourceType.Coin, 25, GetType.Task);
  expect(await page.game.PlayerManager.upload()).toBe(true);
  return [page.uid, page.amount(ResourceType.Coin)];
}
const whoIs = (page: GamePage) => [page.uid, page.amount(ResourceType.Coin)];

test('lets a player return to the open session, and log in on another device', async () => {
  const phone = new MemoryStore();
  const newcomer = await open(phone);
  let known = await earn(newcomer);
  newcomer.close();
  const reloaded = await open(phone);
  expect(whoIs(reloaded)).toEqual(known);
  known = await earn(reloaded);
  const tablet = new MemoryStore();
  // Copies everything except the keys for reconnecting. The tablet therefore knows the account but
  // not the open session, and has to log in.
  for (const [key, value] of phone.values) if (!key.includes('reconnect')) tablet.set(key, value);
  const elsewhere = await open(tablet);
  expect(whoIs(elsewhere)).toEqual(known);
  await earn(elsewhere);
  // The login on the tablet ends the session on the phone, which learns of it a moment later.
  await eventually(() => expect(reloaded.game.Socket.isOver).toBe(true));
});

test('lets nobody play without an account if the server sends everything else first', async () => {
  // Keeps the real method before the spy replaces it, so that the replacement can still call it.
  const { setState } = Room.prototype;
  const delayed = vi.spyOn(Room.prototype, 'setState').mockImplementation(function (this: Room, state) {
    const { player } = state as { player?: object };
    // Sends the state without the player first and adds the player 1.5 seconds later. A page that
    // started too early would have no account during this time.
    setState.call(this, Object.assign(state as object, { player: undefined }));
    setTimeout(() => Object.assign(state as object, { player }), 1500);
  });
  // Restores the method even if the test fails, because the prototype is shared by all rooms of
  // the following tests.
  onTestFinished(() => delayed.mockRestore());
  const phone = new MemoryStore();
  const newcomer = await open(phone);
  const known = await earn(newcomer);
  // The id must be one that the server assigns, and exactly 25 coins show that the save began
  // empty and was uploaded once.
  expect(known).toEqual([expect.stringMatching(/^10000\d$/), 25]);
  newcomer.close();
  expect(whoIs(await open(phone))).toEqual(known);
});

test('continues after a message that is not a request', async () => {
  const page = await open(new MemoryStore());
  // Silences the error that the nonsense is expected to cause, and records it for the check below.
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  const answer = await fetch(`http://localhost:${PORT}`, { method: 'POST', body: 'data=nonsense' });
  expect(answer.ok).toBe(true);
  expect(log).toHaveBeenCalled();
  log.mockRestore();
  // An upload from the page that was open all along shows that the server still works.
  await earn(page);
});

test('sends a request only once if the server does not have the feature', async () => {
  const page = await open(new MemoryStore());
  const { askServer, retryUntilAnswered } = await import('#net/askServer');
  const ask = vi.fn(() => askServer(EnMid.MID_NC_NEW_NOTICE, NsNewNoticeSchema));
  // Not awaited, because only the number of calls matters here. A second call within the wait
  // would mean that the request was repeated.
  void retryUntilAnswered('The notices', ask);
  await page.wait(10_000);
  expect(ask).toHaveBeenCalledTimes(1);
});

test('GAME_SERVER.md shows valid tickets, digests and HTTP messages', () => {
  const guide = readFileSync('GAME_SERVER.md', 'utf8');
  // The ticket must stand in the guide as an indented line of its own, exactly as makeTicket
  // returns it for these values.
  expect(guide).toContain(`    ${makeTicket('100001', 'secret', 1_767_571_200, '3fa01')}\n`);
  // Finds the table rows with a text and its digest of 32 hexadecimal digits, and computes each
  // digest again from the text beside it.
  const digests = [...guide.matchAll(/\| `(\S+)` \| `([0-9a-f]{32})` \|/g)];
  expect(digests.map(([, save = '']) => md5(save))).toEqual(digests.map(([, , digest]) => digest));
  // Takes the indented line that starts with data= and the line right below it. The request is
  // Base64 inside URL encoding, the response plain Base64, and both must carry the same message
  // id.
  const [, request = '', response = ''] = /^ {4}data=(.+)\n {4}(.+)$/m.exec(guide) ?? [];
  const { msgId } = decode(NsMessageSchema, Buffer.from(response, 'base64'));
  expect(decode(NcMessageSchema, Buffer.from(decodeURIComponent(request), 'base64')).head?.msgId).toBe(msgId);
});
