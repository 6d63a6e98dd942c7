/*
 * Checks how `MailViewController` restores, sorts and opens mails without a server. Before each
 * test, the clock is set to `NOW`, the cache of preferences is emptied and requests to the server
 * are made to fail. The tests then put text into the preferences with `read`, which makes the
 * controller parse it, and compare the ids that remain in `mailDatas`.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { PlayerManager } from '#data/PlayerManager';
import { fillSaveTables } from '#data/testing/testTables';
import { PrefUtils } from '#framework/host/PrefUtils';
import { TickManager } from '#framework/time/TickManager';
import { Stage } from '#hosts/headless/Stage';
import { MailState } from './MailDefine';
import { MailDetailViewController } from './MailDetailViewController';
import { MailViewController } from './MailViewController';

const NOW = 1_800_000_000;
let stage: Stage;
let mails: MailViewController;

beforeEach(() => {
  stage = new Stage();
  fillSaveTables();
  TickManager.syncTimestamp(NOW);
  stage.entry.addManager(PlayerManager);
  vi.spyOn(MailViewController.prototype, 'requestMailDatas').mockRejectedValue(new Error('No server here'));
  PrefUtils.prefCache.clear();
  mails = stage.controller(MailViewController);
});

/**
 * `more` is spread last, so a test can replace the defaults: an unread mail without rewards that
 * was written at `NOW`.
 */
const stored = (id: string, more: object = {}) => ({ id, title: id, state: 0, rewards: [], initTime: NOW, ...more });

function read(text: string, key = 'mail_data_key'): string[] {
  PrefUtils.setString(key, text);
  mails.deserialization();
  return mails.mailDatas.map(({ id }) => id);
}

// A broken text must give an empty list instead of an exception, and one bad entry must not cost
// the others. A mail whose `invalidTime` equals `NOW` has already expired, while 0 means that it
// does not expire.
test.each([
  ['nothing', '', []],
  ['no list', '{"id":"a"}', []],
  ['half a list', '[{"id":"a"', []],
  ['other values than mails', '[1, null, "x", {"id":"a"}]', ['a']],
  ['expired mails', JSON.stringify([stored('a', { invalidTime: NOW }), stored('b', { invalidTime: 0 })]), ['b']],
])('reads stored mails: %s', (_what, text, ids) => {
  expect(read(text)).toEqual(ids);
});

test('reads mails of old versions once, and stores the mails of each player separately', () => {
  expect(read(JSON.stringify([stored('a')]))).toEqual(['a']);
  mails.serialization();
  expect([read(''), PrefUtils.getString('mail_data_key')]).toEqual([['a'], '']);
  const player = PlayerManager.instance?.userData.playerData ?? expect.fail('No player');
  // Changes the id without a new save, so the list of the first player must disappear from
  // `mailDatas` when the mails are read again.
  player.userId = 'other';
  mails.deserialization();
  expect(mails.mailDatas).toEqual([]);
});

test('sorts the newest unread mail first, and continues with it after the last one', () => {
  const { READ, REWARD } = MailState;
  // The state counts before the time: "taken" is the newest with `NOW + 9` but goes last, while
  // "new" with `NOW + 5` precedes "old" with `NOW`.
  const list = [
    stored('taken', { state: REWARD, initTime: NOW + 9 }),
    stored('old'),
    stored('read', { state: READ }),
    stored('new', { initTime: NOW + 5 }),
  ];
  read(JSON.stringify(list));
  mails.sortMailData();
  expect(mails.mailDatas.map(({ id }) => id)).toEqual(['new', 'old', 'read', 'taken']);
  expect(['new', 'read', 'gone'].map((id) => mails.findNextMailData(id)?.id)).toEqual(['new', 'new', undefined]);
});

test('opens a mail automatically only if the server has just written it', async () => {
  const opened = vi.spyOn(stage.controller(MailDetailViewController), 'showView').mockImplementation(() => {});
  read(JSON.stringify([stored('old')]));
  const ask = vi.spyOn(mails, 'requestMailDatas').mockResolvedValue();
  await mails.openNewMail();
  expect(opened).not.toHaveBeenCalled();
  // Simulates an answer that adds "end" to the stored mails. Both mails have the same `initTime`,
  // so the controller can't recognize the new one by its time.
  ask.mockImplementation(async () => void read(JSON.stringify([stored('old'), stored('end')])));
  await mails.openNewMail();
  expect(opened.mock.lastCall?.[0]).toMatchObject({ id: 'end' });
});
