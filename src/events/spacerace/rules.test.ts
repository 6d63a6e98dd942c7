/*
 * Tests the rules of the race on a simulated event run, without a server: requests and uploads are
 * replaced by mocks. Each test puts the saved record into a certain state with `race` or
 * `finished`, moves the clock with `event.at`, and then compares the record or the player's
 * energy. Times for `event.at` are in hours: play ends at 48, rewards can still be claimed at 50,
 * and the run is over at 73.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { SpaceStatus } from '#activity/match/races';
import { requestMatch } from '#activity/match/requestMatch';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import { MatchStageModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { TipsManager } from '#framework/views/TipsManager';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import { NsSearchFiveGroupLevelSchema } from '#schema/pb';
import { JoinSource } from '../racing/RaceController';
import { SpaceTravelController } from './SpaceTravelController';

vi.mock('#activity/match/requestMatch', () => ({ requestMatch: vi.fn() }));

let event: OpenEvent<SpaceTravelController>;
let rules: SpaceTravelController;
/**
 * `expect.fail` throws, so the tests can use the record without checking for undefined.
 */
const data = () => rules.record ?? expect.fail();
const energy = () => event.save.resData.getResourceByType(ResourceType.Power);
/**
 * Changes the live record in place and returns it, so fields that are not given keep their values
 * from earlier calls.
 */
const race = (more: object = {}) => Object.assign(data(), { status: SpaceStatus.FIGHTING, ...more });
/** Simulates a finished race whose reward for the rank is already claimed. */
const finished = () => race({ currentScore: rules.target, rankGift: true });

beforeEach(() => {
  event = openEvent(SpaceTravelController, { startsRules: true });
  rules = event.rules;
  vi.spyOn(PlayerManager, 'upload').mockResolvedValue(true);
});
afterEach(() => vi.restoreAllMocks());

/** Simulates a server response that moves the player to stage 5. */
async function hearOfAnotherStage(): Promise<void> {
  // The answers are used up in this order. The first request fails and the second one reports
  // stage 5, so a single `updatePlayers` has to ask twice to reach it.
  vi.mocked(requestMatch)
    .mockResolvedValueOnce({ code: EnErrorCode.CODE_INVALID_PARAM })
    .mockResolvedValueOnce({
      code: EnErrorCode.CODE_SUCCESS,
      content: make(NsSearchFiveGroupLevelSchema, { level: 5 }),
    });
  await rules.match.updatePlayers();
  expect([data().biStage, data().currentScore]).toEqual([5, 0]);
}

it('adds points only during a race, up to the target of the stage', async () => {
  rules.addUserScore();
  expect(data().currentScore).toBe(0);
  race();
  rules.addUserScore(rules.target - 1);
  // One point is missing at this moment, so only 1 of the 5 points counts. The next call adds
  // nothing.
  rules.addUserScore(5);
  rules.addUserScore();
  expect([data().currentScore, rules.isComplete]).toEqual([rules.target, true]);
  race({ currentScore: 0 });
  await event.at(48);
  rules.addUserScore();
  expect(data().currentScore).toBe(0);
});

it('uploads the save once for 51 points', () => {
  race({ currentStage: '1680008' });
  for (let i = 0; i < 50; i++) rules.addUserScore();
  expect(PlayerManager.upload).not.toHaveBeenCalled();
  // After 100 points there is still exactly one upload, so the count towards the next one starts
  // again after an upload.
  for (let i = 0; i < 50; i++) rules.addUserScore();
  expect(PlayerManager.upload).toHaveBeenCalledTimes(1);
});

it('leaves a stage only after its reward is claimed and its gifts are collected', () => {
  race({ currentScore: rules.target, rank: 1, biStage: 3 });
  expect(rules.checkNextStage()).toBe(false);
  data().getRankReward();
  expect(rules.checkNextStage()).toBe(false);
  const before = energy();
  // The elements are evaluated from left to right: the first call collects both gifts, the second
  // finds none, and only then is the energy compared.
  expect([rules.getStageRewards().length, rules.getStageRewards(), energy() - before]).toEqual([2, [], 5]);
  // The second call is false because the first one has already moved the record to a new stage
  // with a score of 0.
  expect([rules.checkNextStage(), rules.checkNextStage()]).toEqual([true, false]);
  expect(data()).toMatchObject({
    currentStage: '1680002',
    biStage: 4,
    currentScore: 0,
    status: SpaceStatus.WAITFORFIGHT,
    rankList: [2],
  });
});

it('grants only the second gift if the first one was collected before', () => {
  // `stageGift` counts the collected gifts. It goes from 1 to 2 here, and all 5 energy comes from
  // the second gift.
  finished().stageGift = 1;
  const before = energy();
  expect([rules.getStageRewards().length, energy() - before, data().stageGift]).toEqual([1, 5, 2]);
});

it('repeats the last stage, without gifts', () => {
  const currentStage = MatchStageModel.modelsArray.at(-1)?.id ?? '';
  race({ currentStage });
  // Must follow the change of the stage, because `finished` reads the target of the current stage.
  finished();
  expect([rules.hasStageReward(), rules.checkNextStage(), data().currentStage]).toEqual([false, true, currentStage]);
});

it.each([
  ['when the event run ends', () => event.at(73)],
  ['before the next event run', () => event.begin(2)],
  ['before the server moves the player to another stage', hearOfAnotherStage],
])('grants uncollected gifts once %s', async (_, leave) => {
  finished();
  const before = energy();
  await leave();
  // An exact 5 also rules out that the gifts are granted twice.
  expect(energy() - before).toBe(5);
});

it('keeps rewards claimable after play has ended', async () => {
  race({ currentScore: rules.target });
  await event.at(50);
  expect([rules.hasRankReward(), rules.canVisit(() => rules.hasRewardReceive()), rules.isPlayable]).toEqual([
    true,
    true,
    false,
  ]);
});

it('lets no player join a race in the last 10 minutes', async () => {
  const say = vi.fn();
  vi.spyOn(TipsManager, 'instance', 'get').mockReturnValue({ show: say } as never);
  const join = vi.spyOn(rules.match, 'join').mockResolvedValue(true);
  expect(await rules.join(JoinSource.Next)).toBe(true);
  // A twelfth of an hour is 5 minutes, so this is 47:55, inside the last 10 minutes.
  await event.at(48 - 1 / 12);
  // The count of 1 comes from the successful join above. The refused attempt does not reach
  // `match.join`.
  expect([await rules.join(JoinSource.Next), join.mock.calls.length]).toEqual([false, 1]);
  expect(say).toHaveBeenCalledWith('Space_Ten_Over', [expect.stringContaining('分')]);
});
