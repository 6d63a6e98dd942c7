import { beforeEach, expect, it, vi } from 'vitest';
import { requestMatch } from '#activity/match/requestMatch';
import { showLater } from '#activity/paidAtLeaving';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import { type ClaimResult, claimFromServer } from '#common/rewards/serverRewards';
import { PlayerManager } from '#data/PlayerManager';
import { Label } from '#engine/components/Label';
import { Skeleton } from '#engine/components/Skeleton';
import { engine } from '#engine/Engine';
import { instantiate } from '#engine/prefab/instantiate';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { EventManager } from '#framework/hooks/EventManager';
import '#framework/views/ViewAnimators';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  NcHalloweenSearchPinataSchema,
  NsHalloweenSearchPinataSchema,
  NsReceiveHalloweenRewardSchema,
  NsSearchHalloweenSchema,
} from '#schema/pb';
import './HalloweenActivityView';
import { HalloweenActivityViewController } from './HalloweenActivityViewController';
import { HalloweenController } from './HalloweenController';
import { HalloweenStatus } from './HalloweenData';
import { HalloweenEndViewController } from './HalloweenEndViewController';
import { HalloweenEntrance } from './HalloweenEntrance';
import './HalloweenRewardView';
import { HalloweenRewardViewController } from './HalloweenRewardViewController';

vi.mock('#activity/match/requestMatch');
vi.mock('#activity/paidAtLeaving');
vi.mock('#activity/playerLocation', async (original) => ({
  ...(await original<typeof import('#activity/playerLocation')>()),
  isInBoard: () => true,
}));
vi.mock('#common/rewards/serverRewards', async (original) => ({
  ...(await original<typeof import('#common/rewards/serverRewards')>()),
  claimFromServer: vi.fn(),
}));

let event: OpenEvent<HalloweenController>;
let pots: HalloweenController;
let page: HalloweenActivityViewController;
let remainCount: number;
let isAnswered: boolean;
let claims: ClaimResult[];

const granted: ClaimResult = { outcome: 'granted', content: make(NsReceiveHalloweenRewardSchema, { newLevel: 1 }) };
const list = [
  { userId: 'me', value: 2, extraParam: '1' },
  { userId: 'a', value: 4 },
];
const isMasked = () => engine.root.find('mask')?.activeInHierarchy ?? false;
const node = (name: 'waiting' | 'gauge' | 'start_next') => page.getView()?.getNodeWithName(name)?.active;
const open = async () => {
  page.showView();
  await event.stage.seconds(4);
};

beforeEach(() => {
  event = openEvent(HalloweenController, { startsRules: true });
  pots = event.rules;
  event.save.playerData.userId = 'me';
  [remainCount, isAnswered, claims] = [6, true, []];
  vi.spyOn(PlayerManager, 'upload').mockResolvedValue(true);
  vi.mocked(claimFromServer).mockImplementation(async () => (claims.shift() ?? { outcome: 'unanswered' }) as never);
  vi.mocked(requestMatch).mockImplementation(async (question) => {
    if (!isAnswered) return undefined;
    const joinCnt = pots.halloweenData?.joinCnt ?? 0;
    const isLook = question.$typeName === NcHalloweenSearchPinataSchema.typeName;
    const content = isLook
      ? make(NsHalloweenSearchPinataSchema, { joinCnt, list, remainCount, maxCount: 12, joinReward: '1238001' })
      : make(NsSearchHalloweenSchema, { state: 1 });
    return { code: EnErrorCode.CODE_SUCCESS, content: content as never };
  });
  page = event.stage.controller(HalloweenActivityViewController);
  page.gameStart();
  event.stage.controller(HalloweenRewardViewController);
});

async function showCell(): Promise<HalloweenEntrance> {
  const path = 'remote/-activity/-halloween/entrance/prefab/halloween_entrance';
  const template = await event.stage.entry.getManager(AssetsManager)?.loadPrefabAsync(path);
  const cell = new HalloweenEntrance();
  cell.bindNode(instantiate(template ?? expect.fail()));
  return cell;
}

it('opens the page automatically after a drag if the cell is half full', async () => {
  await showCell();
  event.save.resData.setResourceByType(ResourceType.Hammer, pots.hammerMaxNum / 2);
  const finger = { id: 1, location: { x: 5, y: 5 }, screen: { x: 5, y: 5 } };
  engine.touches.start(finger);
  const stick = { itemId: '10001', animationPoint: { x: 0, y: 0 } };
  EventManager.instance?.dispatchEvent(EventName.HALLOWEEN_RES_CHANGE, stick);
  await event.stage.seconds(2);
  expect(page.isViewVisible).toBe(false);
  engine.touches.end(finger);
  await event.stage.seconds(2);
  expect(page.isViewVisible).toBe(true);
});

it('updates the rank in the order bar at once', async () => {
  const cell = await showCell();
  await open();
  const shown = () => cell.getComponentWithName('rank', Label)?.text;
  const before = shown();
  for (let tap = 0; tap < 5; tap++) page.getView()?.clickPumpkins();
  expect([before, shown()]).toEqual(['2', '1']);
});

it('joins a match when the page opens, and uses a stick only if there is a pot to hit', async () => {
  await open();
  expect([pots.halloweenStatus, node('gauge'), node('waiting')]).toEqual([HalloweenStatus.FIGHTING, true, false]);
  for (let tap = 0; tap < 4; tap++) page.getView()?.clickPumpkins();
  expect(pots.getResourceCount()).toBe(2);
  pots.match.stop();
  pots.halloweenData?.startAfresh({ activityId: '1', status: HalloweenStatus.WAIT_FOR_MATCHING, joinCnt: 1 });
  page.getView()?.clickPumpkins();
  expect(pots.getResourceCount()).toBe(2);
});

it.each([0, 6])(
  'claims the reward of a broken pot once, and repeats a failed claim after a tap, with %i sticks',
  async (sticks) => {
    event.save.resData.setResourceByType(ResourceType.Hammer, sticks);
    remainCount = 0;
    claims = [{ outcome: 'unanswered' }, granted, granted];
    await open();
    expect([pots.hasReward, pots.halloweenData?.joinCnt]).toEqual([true, 0]);
    page.getView()?.clickPumpkins();
    await event.stage.seconds(9);
    const window = event.stage.entry.getController(HalloweenRewardViewController);
    expect([window?.isViewVisible, pots.halloweenData?.joinCnt, claims.length]).toEqual([true, 1, 1]);
    window?.hideView();
    await event.stage.seconds(6);
    expect(node('start_next')).toBe(true);
  },
);

it('shows the reward of a pot if the server has granted it and only the response was lost', async () => {
  [remainCount, claims] = [0, [{ outcome: 'unanswered', isInSave: true }]];
  await open();
  await event.stage.seconds(9);
  const window = event.stage.entry.getController(HalloweenRewardViewController);
  expect([window?.isViewVisible, pots.halloweenData?.joinCnt]).toEqual([true, 1]);
});

it('does not open again by itself for a pot whose reward was refused', async () => {
  remainCount = 0;
  claims = Array(99).fill({ outcome: 'refused', code: EnErrorCode.CODE_INVALID_REWARD });
  await open();
  expect(claims).toHaveLength(98);
  await event.stage.seconds(20);
  page.hideView();
  for (let opened = 0; opened < 20; opened++) {
    pots.checkActivityAutoPop();
    await event.stage.seconds(10);
    expect(page.isViewVisible).toBe(false);
  }
  expect(claims).toHaveLength(98);
  // The player can claim it again.
  claims = [granted];
  await open();
  expect(pots.halloweenData?.joinCnt).toBe(1);
});

it('shows the end page to a player who has never opened the opening page', async () => {
  const farewell = event.stage.controller(HalloweenEndViewController);
  await open();
  page.hideView();
  await event.at(49);
  expect(farewell.isDue).toBe(true);
});

it('notices later that the pot is broken if the response to the last hit was lost', async () => {
  await open();
  for (let tap = 0; tap < 6; tap++) page.getView()?.clickPumpkins();
  await event.stage.seconds(3);
  expect([pots.getResourceCount(), pots.hasReward]).toEqual([0, false]);
  [remainCount, claims] = [0, [granted]];
  await event.stage.seconds(12);
  expect(pots.halloweenData?.joinCnt).toBe(1);
});

it('removes the touch block if the page closes during the claim, and shows the rewards later', async () => {
  remainCount = 0;
  let answer: (claim: ClaimResult) => void = () => expect.fail('nothing was claimed');
  vi.mocked(claimFromServer).mockReturnValue(new Promise((resolve) => (answer = resolve as never)));
  await open();
  page.hideView();
  await event.stage.seconds(4);
  answer(granted);
  await event.stage.seconds(4);
  expect([pots.halloweenData?.joinCnt, page.isViewVisible, isMasked()]).toEqual([1, false, false]);
  expect(vi.mocked(showLater).mock.lastCall?.[0].length).toBeGreaterThan(1);
});

it('opens without a connection, and after play has ended only if a reward is unclaimed', async () => {
  isAnswered = false;
  await open();
  expect([page.getView()?.isActive(), node('start_next')]).toEqual([true, true]);
  await event.at(49);
  expect(page.getView()?.isActive() ?? false).toBe(false);
  await open();
  expect(page.getView()?.isActive() ?? false).toBe(false);
  Object.assign(pots.halloweenData ?? {}, { status: HalloweenStatus.FIGHTING });
  [isAnswered, remainCount] = [true, 0];
  await pots.match.updatePlayers();
  await open();
  expect(page.getView()?.isActive()).toBe(true);
  event.save.resData.setResourceByType(ResourceType.Hammer, 3);
  page.getView()?.clickPumpkins();
  expect(pots.getResourceCount()).toBe(3);
});

it('removes the touch block if the page closes during the explosion', async () => {
  // With this mock, the animation of the explosion runs until it is stopped.
  const figure = vi.spyOn(Skeleton.prototype, 'has').mockReturnValue(true);
  [remainCount, claims] = [0, [granted]];
  await open();
  expect([pots.halloweenData?.joinCnt, isMasked()]).toEqual([1, true]);
  page.hideView();
  await event.stage.seconds(4);
  expect([page.isViewVisible, isMasked()]).toEqual([false, false]);
  figure.mockRestore();
});

it('stays open for the last pot when play ends', async () => {
  await open();
  [remainCount, claims] = [0, [granted]];
  await event.at(49);
  await event.stage.seconds(3);
  const window = event.stage.entry.getController(HalloweenRewardViewController);
  expect([page.isViewVisible, window?.isViewVisible, pots.halloweenData?.joinCnt]).toEqual([true, true, 1]);
  window?.hideView();
  await event.stage.seconds(6);
  expect(page.isViewVisible).toBe(false);
});

it('keeps no nodes or tweens of earlier pots', async () => {
  const nodesIn = (node: typeof engine.root): number => node.children.reduce((sum, each) => sum + nodesIn(each), 1);
  const counts: (readonly number[])[] = [];
  await open();
  for (remainCount = 0; counts.length < 20; ) {
    claims = [granted];
    await pots.joinAndRefresh(1);
    await event.stage.seconds(8);
    event.stage.entry.getController(HalloweenRewardViewController)?.hideView();
    await event.stage.seconds(6);
    counts.push([nodesIn(engine.root), engine.tweens.count]);
  }
  expect([pots.halloweenData?.joinCnt, counts.at(-1)]).toEqual([20, counts[1]]);
});
