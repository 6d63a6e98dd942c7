/*
 * Plays the dice trip through its real pages on a test stage, while the shared `server` object
 * decides what the mocked requests return. The mocks read that object when they are called, so a
 * test steers later responses by changing its fields. beforeEach resets it, opens a new event and
 * creates the page controllers; openBoard then joins a match and shows the board, and playUntil
 * taps until a condition holds. The tests compare what is on the screen with the state of the trip
 * and its record.
 */
import type { Message } from '@bufbuild/protobuf';
import { beforeEach, expect, test, vi } from 'vitest';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import { BoardController } from '#board/registry/BoardController';
import type { ClaimResult } from '#common/rewards/serverRewards';
import { PlayerManager } from '#data/PlayerManager';
import { Label } from '#engine/components/Label';
import { engine } from '#engine/Engine';
import { ZERO } from '#engine/math';
import { instantiate } from '#engine/prefab/instantiate';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { BoardType } from '#framework/constants/BoardType';
import { ViewLayer } from '#framework/constants/FrameworkDefine';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import '#framework/views/ViewAnimators';
import type { Gain } from '#pass/entrance/Gain';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import * as pb from '#schema/pb';
import { ChristmasController } from './ChristmasController';
import { ChristmasEntrance } from './ChristmasEntrance';
import './ChristmasRewardView';
import { ChristmasRewardViewController } from './ChristmasRewardViewController';
import './LuckyDiceView';
import { LuckyDiceViewController } from './LuckyDiceViewController';
import './MonopolyRewardView';
import { MonopolyRewardViewController } from './MonopolyRewardViewController';
import './MonopolyView';
import { MonopolyViewController } from './MonopolyViewController';

/** The state of the server in these tests. Match requests get no response if `isThere` is false. */
const server = vi.hoisted(() => ({
  isThere: true,
  match: 0,
  /** Number of a match in the responses. 0 if the server leaves it out. */
  numberOf: (match: number): number => match,
  target: 10,
  players: 4,
  claim: { outcome: 'unanswered' } as unknown,
}));

vi.mock('#activity/match/requestMatch', () => ({
  requestMatch: async (question: Message) => {
    if (!server.isThere) return undefined;
    const { match: joinCount, target } = server;
    const players = ['me', 'a', 'b', 'c'].map((userId, i) => ({ userId, value: 0, extraParam: '1', rankId: i + 1 }));
    const answers: Readonly<Record<string, unknown>> = {
      NcSearchRichMan: { state: joinCount ? pb.EnActivityMatchType.ACTIVITY_MATCH_TYPE_SUCCESS : 0 },
      NcSearchRichManData: {
        joinCount: server.numberOf(joinCount),
        mapId: '2430001',
        config: { target, rankGift: Array(4).fill('1243101') },
      },
      NcGetActivityRank: { rankList: players.slice(0, server.players).map((each) => make(pb.RankEntrySchema, each)) },
    };
    // The answers above were built with the old count, so a join shows from the next request on.
    // The join itself has no entry in the table and gets a success without content.
    if (question.$typeName === 'NcJoinRichMan') server.match++;
    return { code: EnErrorCode.CODE_SUCCESS, content: answers[question.$typeName] };
  },
}));
vi.mock('#common/rewards/serverRewards', async (load) => ({
  ...(await load<object>()),
  claimFromServer: async () => server.claim as ClaimResult,
}));

let event: OpenEvent<ChristmasController>;
let rules: ChristmasController;
let page: MonopolyViewController;
let settlement: ChristmasRewardViewController;
const isMasked = () => Entry.instance?.viewContainerForLayer(ViewLayer.Top).find('mask')?.activeInHierarchy ?? false;
/**
 * Sends the click straight to the node. If no node has this name, nothing happens and nothing
 * fails, so a test has to check the effect of a tap.
 */
const tap = (name: string) => engine.root.find(name)?.emit('click');
const isOpen = (controller: { getView(): { isActive(): boolean } | undefined }) =>
  controller.getView()?.isActive() ?? false;
const hold = (dice: number) => event.save.resData.setResourceByType(ResourceType.IceDice, dice);

/** Plays until `check` returns true, and taps the buttons that appear on the way. */
async function playUntil(check: () => boolean): Promise<void> {
  // The condition is checked before the first tap, so nothing is tapped if it already holds. The
  // limit turns a match that got stuck into a failure instead of an endless loop.
  for (let seconds = 0; !check(); seconds++) {
    if (seconds > 400) expect.fail('The condition was still false after 400 seconds.');
    // The state of each button is read just before its tap, because an earlier tap in the same
    // round can hide it. The normal die comes last, after the buttons of open windows.
    for (const name of ['open_btn', 'face_6', 'dice_normal']) if (engine.root.find(name)?.activeInHierarchy) tap(name);
    await event.stage.seconds(1);
  }
}

async function openBoard(): Promise<void> {
  await rules.trip.join(2);
  await event.stage.seconds(3);
  expect(rules.trip.state).toBe('playing');
  page.showView(1);
  await event.stage.seconds(4);
}

beforeEach(() => {
  vi.restoreAllMocks();
  vi.spyOn(PlayerManager, 'upload').mockResolvedValue(true);
  Object.assign(server, { isThere: true, match: 0, target: 10, players: 4, claim: { outcome: 'unanswered' } });
  server.numberOf = (match) => match;
  event = openEvent(ChristmasController, { startsRules: true });
  // Must equal the first userId in the mocked rank list. That entry stays in the list even when a
  // test cuts it to three players.
  event.save.playerData.userId = 'me';
  rules = event.rules;
  page = event.stage.controller(MonopolyViewController);
  page.gameStart();
  settlement = event.stage.controller(ChristmasRewardViewController);
  event.stage.controller(LuckyDiceViewController);
  event.stage.controller(MonopolyRewardViewController);
  hold(200);
});

// The last value is the rewardCnt expected on the second board. If the server sends 1 and then 2,
// it is 2. If it sends 0 both times, it is still 2, so the record has to count by itself. If it
// sends 7 both times, it is 7.
test.each([
  ['counts the matches', (match: number) => match, 2],
  ['does not count the matches', () => 0, 2],
  ['always names the same match', () => 7, 7],
])('plays a match up to its reward, and the next one on a new board, if the server %s', async (_, numberOf, last) => {
  server.numberOf = numberOf;
  await openBoard();
  expect(isOpen(page)).toBe(true);
  await playUntil(() => isOpen(settlement));
  // Waits until the opening animation of the window has ended.
  await event.stage.seconds(1);
  expect([rules.trip.state, rules.record?.matchScore, isMasked()]).toEqual(['over', 10, false]);
  // Has to be set before the tap, because the mock reads the outcome at the moment of the claim.
  // Until here it was 'unanswered'.
  server.claim = { outcome: 'granted', content: make(pb.NsReceiveRichManRewardSchema) };
  tap('all_mask');
  await event.stage.seconds(1);
  expect(rules.trip.state).toBe('away');
  tap('goto');
  await event.stage.seconds(12);
  // The next match is already running with a score of 0 while both pages are closed; the board
  // opens with the showView below.
  expect([isOpen(settlement), isOpen(page), rules.trip.state, rules.record?.matchScore]).toEqual([
    false,
    false,
    'playing',
    0,
  ]);
  page.showView(1);
  await event.stage.seconds(4);
  expect([isOpen(page), rules.record?.rewardCnt, rules.record?.selfGridId]).toEqual([true, last, '1']);
});

test.each([
  [750, 1334],
  [360, 640],
  [390, 844],
])('shows all fields of the board on a screen of %i x %i', async (width, height) => {
  const { host } = event.stage;
  host.screen = { ...host.screen, window: { width, height } };
  host.events.emit('resize');
  await openBoard();
  const tiles = engine.root.find('grid_layer')?.children.flatMap((tile) => tile.visibleWorldBounds ?? []) ?? [];
  // The next two checks depend on this one: for an empty list Math.min gives Infinity and Math.max
  // gives -Infinity, and both would pass.
  expect(tiles.length).toBeGreaterThan(20);
  expect(Math.min(...tiles.map(({ x }) => x))).toBeGreaterThanOrEqual(0);
  expect(Math.max(...tiles.map((tile) => tile.x + tile.width))).toBeLessThanOrEqual(engine.screen.visibleSize.width);
});

test('moves the countdown of an elk to its new field', async () => {
  await openBoard();
  const positionsIn = (layer: string) =>
    engine.root.find(layer)?.children.flatMap(({ active, x, y }) => (active ? [{ x, y: Math.round(y) }] : [])) ?? [];
  const before = positionsIn('countdown_layer');
  // The elks jump 15 minutes after the start of the match.
  await event.at(0.25);
  await event.stage.seconds(10);
  const after = positionsIn('countdown_layer');
  expect(after).toHaveLength(before.length);
  expect(after).not.toEqual(before);
  // A countdown has the x of its figure and a y that is 22 less. arrayContaining allows figures
  // without a countdown, but no countdown without a figure.
  expect(positionsIn('figure_layer').map(({ x, y }) => ({ x, y: y - 22 }))).toEqual(expect.arrayContaining(after));
});

test('throws one die for two taps, and none if the player has no dice', async () => {
  await openBoard();
  hold(1);
  // Both taps come without a pause. The first uses up the die and masks the screen; the second
  // must change nothing, although its click reaches the button.
  for (let i = 0; i < 2; i++) tap('dice_normal');
  expect([rules.iceDiceCount, rules.record?.matchUseDiceNumber, isMasked()]).toEqual([0, 1, true]);
  // The record holds the end of the move as soon as the die is thrown, so this value must not
  // change during the animation or by the later tap without dice.
  const field = rules.record?.selfGridId;
  await event.stage.seconds(30);
  tap('dice_normal');
  expect([rules.record?.selfGridId === field, isMasked()]).toEqual([true, false]);
});

test('shows new dice at once if the server adds them to the save while the board is open', async () => {
  await openBoard();
  hold(7);
  PlayerManager.dispathUserDataUpdate();
  expect(page.getView()?.getComponentWithName('normal_count', Label)?.text).toBe('7');
});

test('keeps the golden die if the player leaves before its window has opened', async () => {
  await openBoard();
  event.save.resData.setResourceByType(ResourceType.LuckyDice, 1);
  tap('dice_lucky');
  // Hides the page while the window for the number is still on its way. No number gets chosen, so
  // the golden die must not be used up.
  page.hideView();
  await event.stage.seconds(3);
  tap('face_6');
  await event.stage.seconds(3);
  expect([engine.root.find('face_6')?.activeInHierarchy ?? false, rules.luckyDiceCount]).toEqual([false, 1]);
});

test('closes the board and unblocks touches if play ends during a throw', async () => {
  await openBoard();
  tap('dice_normal');
  await event.stage.seconds(1);
  // The argument is in hours, and hour 49 lies after the end of play. The throw was counted when
  // it began, so the record keeps its one die.
  await event.at(49);
  await event.stage.seconds(20);
  expect([isOpen(page), isMasked(), rules.record?.matchUseDiceNumber]).toEqual([false, false, 1]);
  page.showView(1);
  await event.stage.seconds(3);
  expect(isOpen(page)).toBe(false);
});

test('lets the player claim a reward after play, and closes both pages if the claim fails', async () => {
  await openBoard();
  await playUntil(() => isOpen(settlement));
  await event.at(49);
  await event.stage.seconds(3);
  expect([isOpen(settlement), isOpen(page), rules.hasUnclaimedGift]).toEqual([true, true, true]);
  // The claim is still 'unanswered' from beforeEach, so this tap fails. Both pages close, but the
  // gift stays unclaimed and the next showView offers it again.
  tap('all_mask');
  await event.stage.seconds(5);
  expect([isOpen(settlement), isOpen(page), rules.hasUnclaimedGift]).toEqual([false, false, true]);
  page.showView(1);
  await event.stage.seconds(10);
  expect(isOpen(settlement)).toBe(true);
  server.claim = { outcome: 'granted', content: make(pb.NsReceiveRichManRewardSchema) };
  tap('all_mask');
  await event.stage.seconds(1);
  // After the end of play there is no next match to go to, so 'over_btn' is active instead of
  // 'goto'.
  expect([engine.root.find('goto')?.active, engine.root.find('over_btn')?.active, rules.hasUnclaimedGift]).toEqual([
    false,
    true,
    false,
  ]);
});

test('shows a reward as claimed if the server has granted it and only the response was lost', async () => {
  await openBoard();
  await playUntil(() => isOpen(settlement));
  await event.stage.seconds(1);
  // Without isInSave this outcome counts as a failure and closes both pages, as in the test above.
  // With it, the window stays open and shows the reward as claimed.
  server.claim = { outcome: 'unanswered', isInSave: true };
  tap('all_mask');
  await event.stage.seconds(1);
  expect([isOpen(settlement), engine.root.find('nextNode')?.active, rules.hasUnclaimedGift]).toEqual([
    true,
    true,
    false,
  ]);
});

test.each([
  ['during play', EnErrorCode.CODE_ACTIVITY_NOT_ARRIVE, 1],
  ['during play', EnErrorCode.CODE_ACTIVITY_MATCH, 1],
  ['after the end of play', EnErrorCode.CODE_ACTIVITY_NOT_ARRIVE, 49],
])('offers a reward again if the server has refused it %s with the error %i', async (_, code, hour) => {
  await openBoard();
  await playUntil(() => isOpen(settlement));
  await event.at(hour);
  await event.stage.seconds(3);
  server.claim = { outcome: 'refused', code };
  tap('all_mask');
  await event.stage.seconds(5);
  // showActivity has to stay true, because the event center shows the event by it and the player
  // needs a way back to the reward.
  expect([isOpen(settlement), isOpen(page), rules.showActivity]).toEqual([false, false, true]);
  page.showView(1);
  await event.stage.seconds(10);
  expect([isOpen(settlement), rules.hasUnclaimedGift]).toEqual([true, true]);
});

test('allows the next match if the server has refused the reward and closed the match', async () => {
  await openBoard();
  await playUntil(() => isOpen(settlement));
  // With three of four players left, the refusal ends the match and the player is free for the
  // next one. The refusals in the test above come with a full match and keep the gift.
  server.players = 3;
  server.claim = { outcome: 'refused', code: EnErrorCode.CODE_INVALID_REWARD };
  tap('all_mask');
  await event.stage.seconds(5);
  expect([isOpen(settlement), isOpen(page), rules.trip.state]).toEqual([false, false, 'away']);
});

test('closes the board if too few players are left in the match', async () => {
  await openBoard();
  server.players = 3;
  // The page can learn about the missing player only from another response with the rank list, so
  // the wait has to be long enough for that request.
  await event.stage.seconds(70);
  expect([isOpen(page), isMasked(), rules.trip.state]).toEqual([false, false, 'away']);
});

test('lets the player continue on an open board without a connection, but does not open a closed one', async () => {
  await openBoard();
  // From here on requestMatch returns undefined. A throw on the open board still counts without a
  // response, but opening the board again needs one.
  server.isThere = false;
  tap('dice_normal');
  await event.stage.seconds(30);
  expect(rules.record?.matchUseDiceNumber).toBe(1);
  page.hideView();
  await event.stage.seconds(3);
  page.showView(1);
  await event.stage.seconds(3);
  expect([isOpen(page), isMasked()]).toEqual([false, false]);
});

test('animates snow only to the order bar of the current board', async () => {
  const path = 'remote/-activity/-christmas/entrance/prefab/christmas_entrance';
  const template = (await event.stage.entry.getManager(AssetsManager)?.loadPrefabAsync(path)) ?? expect.fail();
  hold(0);
  const comes = vi.spyOn(ChristmasEntrance.prototype, 'scrollIntoView');
  const cells = [BoardType.MAIN, BoardType.CUP].map((boardType) => {
    const cell = Object.assign(new ChristmasEntrance(), { boardType });
    cell.bindNode(instantiate(template));
    return cell;
  });
  // Both cells receive the same event. With the cup board entered, the cell of the main board must
  // not scroll into view.
  BoardController.enterBoard(BoardType.CUP);
  EventManager.instance?.dispatchEvent(EventName.UP_PASSCARD_RES, {
    passCardId: String(rules.activity?.id),
    resourceType: ResourceType.IceDice,
    addValue: 3,
    isNotShowAnimation: false,
    animationPoint: ZERO,
  } as Gain);
  await event.stage.seconds(1);
  expect(comes.mock.contexts).toEqual([cells[1]]);
  BoardController.exitBoard(BoardType.CUP);
});
