/*
 * Tests the rules of the sky event on an opened event with a simulated clock and save. Before each
 * test a fresh event is opened, uploads are made to succeed and the tab board is reported as
 * visible and on top. Most tests then write a state straight into the record, let time pass or
 * call the rules, and compare the record and resource amounts. The notebook tests replace the two
 * server calls, so each of them decides what the server answers, including no answer.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { SpaceStatus } from '#activity/match/races';
import { requestMatch } from '#activity/match/requestMatch';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import { BoardController } from '#board/registry/BoardController';
import { claimFromServer } from '#common/rewards/serverRewards';
import { SkyTaskModel } from '#config/generated/models';
import { SkyTaskType, skyTaskAt } from '#config/skyTaskAt';
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { TickManager } from '#framework/time/TickManager';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  type NcCommitTaskSky,
  NsCommitTaskSkySchema,
  NsGetReceivedTasksSkySchema,
  SkyActivityDataSchema,
} from '#schema/pb';
import { RAINBOW_CAUGHT, RainbowType } from './Rainbow';
import { SkyController } from './SkyController';
import { SkyData } from './SkyData';
import { SkyTaskController } from './SkyTaskController';

// Vitest moves these mocks above the imports, so the controllers already receive the replaced
// functions. This one returns undefined until a test gives it an answer.
vi.mock('#activity/match/requestMatch', () => ({ requestMatch: vi.fn() }));
// Loads the real module and swaps only claimFromServer, so the other exports keep working.
vi.mock('#common/rewards/serverRewards', async (load) => ({ ...(await load<object>()), claimFromServer: vi.fn() }));

let event: OpenEvent<SkyController>;
let rules: SkyController;
/**
 * Fails the test at once if there is no record, which also spares the callers a check for
 * undefined.
 */
const data = () => rules.record ?? expect.fail();
const amount = (type: ResourceType) => event.save.resData.getResourceByType(type);
/**
 * Puts the record into a race that starts now. Fields in `more` are applied last and win over the
 * defaults.
 */
const race = (more: object = {}) =>
  Object.assign(data(), { status: SpaceStatus.FIGHTING, matchStartTime: TickManager.timestamp, ...more });

beforeEach(() => {
  event = openEvent(SkyController, { startsRules: true });
  rules = event.rules;
  vi.spyOn(PlayerManager, 'upload').mockResolvedValue(true);
  vi.spyOn(BoardController, 'inTabBoardView').mockReturnValue(true);
  vi.spyOn(BoardController, 'isTabBoardViewTop').mockReturnValue(true);
});
// Puts the spied methods back. Otherwise the fake card controller from one test would still answer
// in the next.
afterEach(() => vi.restoreAllMocks());

it('shows a rainbow in the first race, and gives its reward once', async () => {
  race();
  await event.stage.seconds(125);
  expect([rules.inRainbowEvent, data().rainbowType, data().rainbowTriggerTimes]).toEqual([true, RainbowType.FIRST, 1]);
  // A full target score while the rainbow is running catches it, and the end time then holds the
  // marker RAINBOW_CAUGHT.
  rules.addUserScore(rules.target);
  expect([data().rainbowEndTime, rules.hasRainbowReward()]).toEqual([RAINBOW_CAUGHT, true]);
  const before = amount(ResourceType.Power);
  // The entries are evaluated from left to right: the first claim returns 2 rewards, the second
  // returns none, and the power read afterwards has risen by 10, not 20.
  expect([rules.claimRainbowReward().length, rules.claimRainbowReward(), amount(ResourceType.Power) - before]).toEqual([
    2,
    [],
    10,
  ]);
});

it('ends a rainbow after its duration', async () => {
  // The rainbow has 5 seconds left and 8 pass, so it runs out uncaught. Its end time goes back to
  // 0, and the full target score added afterwards earns no reward.
  race({ rainbowEndTime: TickManager.timestamp + 5, rainbowType: RainbowType.PAY, matchRainbowTrigger: true });
  await event.stage.seconds(8);
  expect([rules.inRainbowEvent, data().rainbowEndTime]).toEqual([false, 0]);
  rules.addUserScore(rules.target);
  expect(rules.hasRainbowReward()).toBe(false);
});

it('leaves the chosen star and the bought ones to the server', () => {
  const cards = { randomMatchCard: () => 'card', randomMatchCardNotGot: () => 'missing', addCard: vi.fn() };
  // Bound before the spy is installed. Taken later, it would be the spy itself, and each lookup of
  // another controller would call itself without end.
  const getController = Entry.getController.bind(Entry) as (name: never) => unknown;
  vi.spyOn(Entry, 'getController').mockImplementation(((name: never) =>
    name === 'CardController' ? cards : getController(name)) as typeof Entry.getController);
  data().wishPropId = '1246021';
  const { wish } = rules;
  // Of three stars one can be chosen: the choice of star 1 succeeds, and the later choice of star
  // 0 is refused.
  expect([wish.stars.length, wish.choose(1), wish.choose(0)]).toEqual([3, true, false]);
  // The two stars that were not chosen are for sale. One of them is the card that the fake
  // randomMatchCardNotGot returned.
  expect(wish.rewardsForSale.map(({ itemId }) => itemId)).toEqual(['', 'missing']);
  const before = [amount(ResourceType.Power), amount(ResourceType.Diamond)];
  const bought = wish.rewardsForSale;
  expect(wish.keepBought(bought)).toBe(true);
  // The 3 rewards are the chosen star and the two bought ones. Ending again returns nothing, and
  // the wish is closed.
  expect([wish.end().length, wish.end(), wish.isOpen]).toEqual([3, [], false]);
  wish.open('1246021');
  // These stars belong to the last wish, so the new one stays unchanged.
  expect([wish.keepBought(bought), wish.isOpen, wish.keptRewards]).toEqual([false, true, []]);
  // Ending the wish returned the rewards without adding them to the local resources, so power and
  // diamonds are as before.
  expect([amount(ResourceType.Power), amount(ResourceType.Diamond)]).toEqual(before);
});

it('keeps a chosen star in the save after the event, so that the server can still grant it', async () => {
  data().wishPropId = '1246021';
  rules.wish.choose(1);
  event.save.resData.addResource(ResourceType.MeteorPiece, 30, { getType: GetType.SkyWish, price: 0 });
  const before = amount(ResourceType.Power);
  await event.at(73);
  // The chosen star is still kept after the event, ready for the server, while the power has risen
  // by 180.
  expect([rules.wish.keptRewards.length, amount(ResourceType.Power) - before]).toEqual([1, 180]);
});

it('grants the rewards of rainbow and wish, and removes the meteor pieces, if the player returns after the event', async () => {
  race({ currentScore: rules.target, rankGift: true, rainbowEndTime: RAINBOW_CAUGHT, wishPropId: '1246021' });
  event.save.resData.addResource(ResourceType.MeteorPiece, 37, { getType: GetType.SkyWish, price: 0 });
  const before = amount(ResourceType.Power);
  await event.at(73);
  // Energy from the rainbow, from the first star of the unfinished wish, and from the first star of a new wish.
  expect([amount(ResourceType.Power) - before, amount(ResourceType.MeteorPiece)]).toEqual([370, 0]);
  // The next event must not grant anything a second time: the gain is still 370, and the record
  // now belongs to event 2.
  event.begin(2);
  expect([amount(ResourceType.Power) - before, amount(ResourceType.MeteorPiece), data().activityId]).toEqual([
    370,
    0,
    '2',
  ]);
});

it('continues the tasks after the end of the table', () => {
  const rows = SkyTaskModel.modelsArray;
  const conditionOf = (type: SkyTaskType, id: number) => skyTaskAt(rows, type, id)?.condition;
  // Past the table the goal grows by one with each task: task 7 asks for 9 and task 9 for 11. Rank
  // tasks are not continued, so number 5 does not exist.
  expect([conditionOf(SkyTaskType.COUNT, 7), conditionOf(SkyTaskType.COUNT, 9)]).toEqual([[9], [11]]);
  expect([conditionOf(SkyTaskType.WISH, 5), conditionOf(SkyTaskType.RANK, 5)]).toEqual([[30], undefined]);
});

it('keeps the notebook if the server does not respond, and sorts claimed tasks to the end', async () => {
  const notes = event.stage.controller(SkyTaskController);
  const taskCount = [
    { taskType: SkyTaskType.COUNT, countList: [2], taskIds: [1] },
    { taskType: SkyTaskType.RANK, countList: [0, 1, 1, 2, 2], taskIds: [] },
  ];
  const content = make(NsGetReceivedTasksSkySchema, { taskCount });
  // The first refresh gets the list and the second gets no response. The expectations below hold
  // only if the second one leaves the notebook as it was.
  vi.mocked(requestMatch)
    .mockResolvedValueOnce({ code: EnErrorCode.CODE_SUCCESS, content })
    .mockResolvedValue(undefined);
  await notes.refresh();
  await notes.refresh();
  // Task 1 is listed as received, so the open tasks start at 2.
  expect(notes.openTasks(SkyTaskType.COUNT).map(({ taskId }) => taskId)).toEqual([2, 3, 4]);
  expect(notes.dueTasks.map(({ taskType, taskId }) => [taskType, taskId])).toEqual([
    [SkyTaskType.COUNT, 2],
    [SkyTaskType.RANK, 1],
  ]);
  // Each entry reads state, task type and task id, so "due 2.2" is the second COUNT task and "due
  // 3.1" the first RANK task. Due lines come first, then open, locked and paid ones. A locked line
  // has no task, hence the undefined parts.
  expect(notes.lines.map(({ state, task }) => `${state} ${task?.taskType}.${task?.taskId}`)).toEqual([
    'due 2.2',
    'due 3.1',
    'open 2.3',
    'open 2.4',
    'locked undefined.undefined',
    'paid 2.1',
  ]);
});

it('sends one request for a task that is tapped twice, even after the end of the table', async () => {
  const notes = event.stage.controller(SkyTaskController);
  // Marks as many wishes as the whole table has rows as received, which pushes the next wish
  // beyond the table.
  const ids = SkyTaskModel.modelsArray.map((_, i) => i + 1);
  const content = make(NsGetReceivedTasksSkySchema, { taskCount: [{ taskType: SkyTaskType.WISH, taskIds: ids }] });
  vi.mocked(requestMatch).mockResolvedValueOnce({ code: EnErrorCode.CODE_SUCCESS, content });
  vi.mocked(claimFromServer).mockResolvedValue({ outcome: 'unanswered' });
  await notes.refresh();
  event.save.resData.addResource(ResourceType.MeteorPiece, 30, { getType: GetType.SkyWish, price: 0 });
  const tap = () => notes.commit(notes.wishTask ?? expect.fail());
  // Both taps start before either claim has settled, so the second one must notice that the first
  // is still under way.
  await Promise.all([tap(), tap()]);
  expect(claimFromServer).toHaveBeenCalledTimes(1);
});

// `listed` holds the wishes in the server's list, `requests` the ids the notebook should offer in
// turn, and `wishes` how many of them should open.
it.each([
  {
    title: 'offers the next wish although the list of the server has no wishes',
    listed: [],
    requests: [1, 2],
    wishes: 2,
  },
  { title: 'opens no wish that another device has made and ended', listed: [1], requests: [1], wishes: 0 },
])('$title', async ({ listed, requests, wishes }) => {
  const notes = event.stage.controller(SkyTaskController);
  const taskCount = listed.length ? [{ taskType: SkyTaskType.WISH, taskIds: listed }] : [];
  const content = make(NsGetReceivedTasksSkySchema, { taskCount });
  vi.mocked(requestMatch).mockResolvedValue({ code: EnErrorCode.CODE_SUCCESS, content });
  // Plays the server's memory. An id already in it is refused as already rewarded, and a granted
  // id is added, so the same wish cannot be granted twice.
  const made: number[] = [...listed];
  vi.mocked(claimFromServer).mockImplementation(async (request) => {
    const { taskId } = request as NcCommitTaskSky;
    if (made.includes(taskId)) return { outcome: 'refused', code: EnErrorCode.CODE_GOT_REWARD };
    made.push(taskId);
    return { outcome: 'granted', content: make(NsCommitTaskSkySchema) as never };
  });
  event.save.resData.addResource(ResourceType.MeteorPiece, 70, { getType: GetType.SkyWish, price: 0 });
  let opened = 0;
  for (const taskId of requests) {
    // The test has not refreshed the notebook, so in the second case wish 1 is still offered
    // although the server lists it. The refusal then has to keep it from opening.
    expect(notes.wishTask?.taskId).toBe(taskId);
    await notes.commit(notes.wishTask ?? expect.fail());
    // Counts 1 if the commit opened a wish. Ending it right after keeps an open wish from being
    // counted again in the next round.
    opened += Number(rules.wish.isOpen);
    rules.wish.end();
  }
  expect(opened).toBe(wishes);
});

it('accepts only the rewards of a wish when the server corrects the save', () => {
  // The local score 9 differs from the server's 1 and must survive, while the one local reward
  // must give way to the server's empty list.
  const record = Object.assign(new SkyData(), { currentScore: 9, rewards: [{}] });
  record.override(make(SkyActivityDataSchema, { currentScore: 1 }));
  expect([record.currentScore, record.rewards]).toEqual([9, []]);
});
