/*
 * Tests the path of a gift from both sides: the player creates and shares one, or opens a link and
 * claims the piece. Requests and claims are mocked, so each test decides what the server answers
 * or whether it answers at all. Messages end up in `toasts` and opened receive windows in `shown`,
 * and most expectations compare these two with the links that are still stored.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { ActivityManager } from '#activity/ActivityManager';
import { openEvent } from '#activity/testing/openEvent';
import { PlayerManager } from '#data/PlayerManager';
import { PromiseError } from '#framework/async/PromiseError';
import { TipsManager } from '#framework/views/TipsManager';
import type { Stage } from '#hosts/headless/Stage';
import { openedLinks } from '#platform/openedLinks';
import { PlatformManager } from '#platform/PlatformManager';
import { WebPlatform } from '#platform/WebPlatform';
import { EnErrorCode } from '#schema/apiMsg';
import { GiveJigsawViewController } from './GiveJigsawView';
import { JigsawController } from './JigsawController';

/**
 * `vi.mock` calls are moved above the imports, so the functions that their factories use must be
 * created there too. Plain constants would not be initialized yet.
 */
const [askServer, claimFromServer] = vi.hoisted(() => [vi.fn(), vi.fn()]);
vi.mock('#net/askServer', () => ({ askServer }));
// Keeps the other exports of the real module and replaces only the claim.
vi.mock('#common/rewards/serverRewards', async (load) => ({ ...(await load<object>()), claimFromServer }));

/**
 * The last character of a record ID must match the event run: an ID that ends in 2 is refused
 * until the run has ID 2.
 */
const LINK = { recordId: '000000042abcdefg1', point: '4', activity: 'jigsaw' };
let toasts: string[];
let jigsaw: JigsawController;
let stage: Stage;
const shown = vi.fn();

beforeEach(() => {
  toasts = [];
  shown.mockReset();
  // By default, a link leads to a piece from user 42 that nobody has claimed. Tests override this
  // for other cases.
  askServer.mockReset().mockResolvedValue({ uid: '42', status: false });
  const event = openEvent(JigsawController);
  jigsaw = event.rules;
  stage = event.stage;
  // `toasts` is read when a message is shown, so the text lands in the list of the current test.
  vi.spyOn(TipsManager, 'instance', 'get').mockReturnValue({ show: (text: string) => toasts.push(text) } as never);
  vi.spyOn(event.stage.controller(GiveJigsawViewController), 'showReceived').mockImplementation(shown);
});

it('gives away one piece if the player taps again before the server has answered', async () => {
  const windows = stage.controller(GiveJigsawViewController);
  // This promise never settles, so the first request is still open when the second tap comes.
  const give = vi.spyOn(jigsaw.gifts, 'give').mockReturnValue(new Promise(() => {}));
  windows.showGift(4);
  // Gives the window time to open, because its button is looked up next.
  await stage.seconds(1);
  const place = windows.getView()?.getNodeWithName('give_btn')?.worldPosition ?? expect.fail('no button');
  for (let tap = 0; tap < 2; tap++) {
    stage.tap(place);
    await stage.seconds(1);
  }
  expect(give).toHaveBeenCalledTimes(1);
});

describe('a gift that no friend has got yet', () => {
  const PIECE = 4;
  /** Ids of all gifts at the server. */
  let list: string[];
  // Records in this list are reported with the user ID of a friend, all others with an empty one.
  let claimed: readonly string[];
  const share = vi.fn();

  beforeEach(() => {
    // Gifts are named after the list length. With this old entry the first new one is `gift 1`,
    // and no test expects the old one to be shared.
    list = ['shared long ago'];
    claimed = [];
    jigsaw.addJigsawRes(PIECE, 2);
    PlatformManager.instance.platform = Object.assign(new WebPlatform(), { share });
    askServer.mockImplementation(async () => ({
      list: list.map((recordId) => ({ jigsawId: PIECE, recordId, uid: claimed.includes(recordId) ? '42' : '' })),
    }));
    // Acts like the server: it puts the new record first in the list and takes one piece from the
    // player before it answers.
    claimFromServer.mockReset().mockImplementation(async () => {
      const recordId = `gift ${list.length}`;
      list.unshift(recordId);
      jigsaw.addJigsawRes(PIECE, -1);
      return { outcome: 'granted', content: { recordId } };
    });
  });

  // Runs both steps as one. If `give` returns no record ID, nothing is shared.
  const shareGift = async (isShared: boolean) => {
    share.mockResolvedValue(isShared);
    const recordId = await jigsaw.gifts.give(PIECE);
    if (recordId) await jigsaw.gifts.share(PIECE, recordId);
    return recordId;
  };

  it('is shared again before another one is created, also if the response was lost', async () => {
    // Only the first claim is lost: the server has the record, but the player gets neither its ID
    // nor a changed count.
    claimFromServer.mockImplementationOnce(async () => {
      list.unshift('lost');
      return { outcome: 'unanswered' };
    });
    expect([await shareGift(true), toasts]).toEqual([undefined, ['UI_wlyc']]);
    // The failed share must leave the gift open, so the second call returns the same record. Only
    // after a successful share may a new one be created.
    for (const isShared of [false, true]) expect(await shareGift(isShared)).toBe('lost');
    // The list now has two entries, hence `gift 2`. The two claims are the lost one and this one.
    expect([await shareGift(true), claimFromServer.mock.calls.length]).toEqual(['gift 2', 2]);
  });

  it('is found even if the player has given away another piece of this kind on a second device', async () => {
    expect(await shareGift(false)).toBe('gift 1');
    // The newest record is now a different gift, so taking the first entry of the list would share
    // the wrong one.
    list.unshift('from the second device');
    expect(await shareGift(true)).toBe('gift 1');
  });

  it('is not shared again if a friend has got it through a second device', async () => {
    // Leaves one of the two pieces. The gift uses it up, so when a friend has claimed `gift 1`
    // there is nothing left to give, and the number of claims stays at 1.
    jigsaw.addJigsawRes(PIECE, -1);
    await shareGift(false);
    claimed = ['gift 1'];
    expect([await shareGift(true), toasts.at(-1), claimFromServer.mock.calls.length]).toEqual([
      undefined,
      'gift_none_left',
      1,
    ]);
    expect(jigsaw.gifts.sender.canGive(String(PIECE))).toBe(false);
  });
});

it("opens the window for the piece of a friend's link", async () => {
  openedLinks.add(LINK);
  await jigsaw.gifts.openLinks();
  expect([shown.mock.calls, toasts]).toEqual([[[4, LINK.recordId]], []]);
});

it('opens a link when the server lists its event run, if the list is older than the link', async () => {
  const recordId = '000000042abcdefg2';
  openedLinks.add({ ...LINK, recordId });
  await jigsaw.gifts.openLinks();
  expect([shown.mock.calls, toasts]).toEqual([[], ['activity_offline']]);
  // Gives the run the ID that the link needs. Applying the list must then open the stored link
  // without another call of `openLinks`.
  ActivityManager.data = ActivityManager.data?.map((run) => ({ ...run, activityId: '2' }));
  stage.entry.getManager(ActivityManager)?.applyList();
  await stage.seconds(1);
  expect([shown.mock.calls, toasts.length]).toEqual([[[4, recordId]], 1]);
});

it('opens the next link when the player has claimed the piece of the first one', async () => {
  claimFromServer.mockResolvedValue({ outcome: 'granted', content: {} });
  const ids = ['000000042abcdefg1', '000000042abcdefh1'];
  for (const recordId of ids) openedLinks.add({ ...LINK, recordId });
  const opened: number[] = [];
  shown.mockImplementation((_point, recordId) => {
    // Counted before the claim: 2 links at the first window, 1 at the second. This shows that a
    // claimed link is removed before the next one opens.
    opened.push(openedLinks.gifts('jigsaw').length);
    void jigsaw.gifts.receive(recordId);
  });
  await jigsaw.gifts.openLinks();
  expect([opened, openedLinks.gifts('jigsaw')]).toEqual([[2, 1], []]);
});

it.each([
  ['a card', { ...LINK, activity: 'card' }, undefined, []],
  ['a piece of another event run', { ...LINK, recordId: '000000042abcdefg2' }, undefined, ['activity_offline']],
  ['a piece that is already claimed', LINK, { uid: '42', status: true }, ['UI_JIGSAW_SLOW_BIG']],
  ['a piece from the player', LINK, 'own', []],
  [
    'a piece of an event run that has ended',
    LINK,
    PromiseError.errorWith('over', EnErrorCode.CODE_ACTIVITY_END),
    ['activity_offline'],
  ],
] as const)('opens no window for %s', async (_, link, answer, told) => {
  // An error rejects the request, `own` answers with the player's own ID, and undefined keeps the
  // default answer.
  if (answer instanceof Error) askServer.mockRejectedValue(answer);
  else if (answer === 'own') askServer.mockResolvedValue({ uid: PlayerManager.instance?.userData.userId });
  else if (answer) askServer.mockResolvedValue(answer);
  openedLinks.add(link);
  await jigsaw.gifts.openLinks();
  expect([shown.mock.calls, toasts]).toEqual([[], told]);
});

it.each([
  ['granted', 0, 'tishi_collect', 0],
  ['refused', EnErrorCode.CODE_INVALID_REWARD, 'UI_JIGSAW_SLOW_BIG', 0],
  ['refused', EnErrorCode.CODE_SERVER_CLOSED, 'UI_wlyc', 1],
  ['unanswered', 0, 'UI_wlyc', 1],
])(
  'shows a message after a claim that was %s (code %i), and keeps the link if the piece may still be open',
  async (outcome, code, told, left) => {
    openedLinks.add(LINK);
    claimFromServer.mockResolvedValue({ outcome, content: {}, code });
    await jigsaw.gifts.receive(LINK.recordId);
    // A refusal because of an invalid reward is final and removes the link. A closed server or a
    // missing answer leaves 1 link, so the player can try again.
    expect([toasts, openedLinks.gifts('jigsaw').length]).toEqual([[told], left]);
  },
);
