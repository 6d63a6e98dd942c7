import { beforeEach, expect, it, vi } from 'vitest';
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

const [askServer, claimFromServer] = vi.hoisted(() => [vi.fn(), vi.fn()]);
vi.mock('#net/askServer', () => ({ askServer }));
vi.mock('#common/rewards/serverRewards', async (load) => ({ ...(await load<object>()), claimFromServer }));

const LINK = { recordId: '000000042abcdefg1', point: '4', activity: 'jigsaw' };
let toasts: string[];
let jigsaw: JigsawController;
let stage: Stage;
const shown = vi.fn();

beforeEach(() => {
  toasts = [];
  shown.mockReset();
  askServer.mockReset().mockResolvedValue({ uid: '42', status: false });
  const event = openEvent(JigsawController);
  jigsaw = event.rules;
  stage = event.stage;
  vi.spyOn(TipsManager, 'instance', 'get').mockReturnValue({ show: (text: string) => toasts.push(text) } as never);
  vi.spyOn(event.stage.controller(GiveJigsawViewController), 'showReceived').mockImplementation(shown);
});

it('gives away one piece if the player taps again before the server has answered', async () => {
  const windows = stage.controller(GiveJigsawViewController);
  const give = vi.spyOn(jigsaw.gifts, 'give').mockReturnValue(new Promise(() => {}));
  windows.showGift(4);
  await stage.seconds(1);
  const place = windows.getView()?.getNodeWithName('give_btn')?.worldPosition ?? expect.fail('no button');
  for (let tap = 0; tap < 2; tap++) {
    stage.tap(place);
    await stage.seconds(1);
  }
  expect(give).toHaveBeenCalledTimes(1);
});

it('shares the same gift again until a friend can have got it, and only then creates another one', async () => {
  const PIECE = 4;
  const list = ['shared long ago'];
  askServer.mockImplementation(async () => ({
    list: list.map((recordId) => ({ jigsawId: PIECE, recordId, uid: '' })),
  }));
  const share = vi.fn();
  PlatformManager.instance.platform = Object.assign(new WebPlatform(), { share });
  claimFromServer.mockImplementation(async () => {
    list.push(`gift ${list.length}`);
    return { outcome: 'unanswered' };
  });
  const shareGift = async () => {
    const recordId = await jigsaw.gifts.give(PIECE);
    if (recordId) await jigsaw.gifts.share(PIECE, recordId);
    return recordId;
  };
  expect(await shareGift()).toBeUndefined();
  for (const isShared of [false, true]) {
    share.mockResolvedValue(isShared);
    expect(await shareGift()).toBe('gift 1');
  }
  expect(await shareGift()).toBeUndefined();
  expect([await shareGift(), claimFromServer.mock.calls.length]).toEqual(['gift 2', 2]);
});

it("opens the window for the piece of a friend's link", async () => {
  openedLinks.add(LINK);
  await jigsaw.gifts.openLinks();
  expect([shown.mock.calls, toasts]).toEqual([[[4, LINK.recordId]], []]);
});

it('opens the next link when the player has claimed the piece of the first one', async () => {
  claimFromServer.mockResolvedValue({ outcome: 'granted', content: {} });
  const ids = ['000000042abcdefg1', '000000042abcdefh1'];
  for (const recordId of ids) openedLinks.add({ ...LINK, recordId });
  const opened: number[] = [];
  shown.mockImplementation((_point, recordId) => {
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
    expect([toasts, openedLinks.gifts('jigsaw').length]).toEqual([[told], left]);
  },
);
