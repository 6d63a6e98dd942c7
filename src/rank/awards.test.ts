/*
 * Plays through the window that hands out ranking rewards, with a mock in place of the server call
 * and recorders in place of the reward box and the prompts. Each test starts with a new game and
 * empty recorders. The helper `play` queues server answers, opens the window and acts as the
 * player until the window's promise resolves. The tests then compare claimed ids, boxes, visible
 * nodes and reports.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Activity } from '#activity/Activity';
import { ActivityManager } from '#activity/ActivityManager';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import type { ClaimResult } from '#common/rewards/serverRewards';
import { classByName, type NewClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { eventTracked } from '#framework/hooks/trackEvent';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import { NsReceiveActivityRankRewardSchema, EnRankType as Type } from '#schema/pb';
import { type CommonTipOptions, CommonViewController } from '#shell/prompt/CommonViewController';
import type { BaseRankAwardViewController } from './BaseRankAwardViewController';
import { openRanking } from './testing/openRanking';

/**
 * Vitest moves `vi.mock` above the imports, so its factory runs before ordinary constants exist.
 * `vi.hoisted` creates the mock early enough.
 */
const claims = vi.hoisted(() => vi.fn());
vi.mock('#common/rewards/serverRewards', async (original) => ({ ...(await original()), claimFromServer: claims }));

const granted: ClaimResult = { outcome: 'granted', content: make(NsReceiveActivityRankRewardSchema) };
const unanswered: ClaimResult = { outcome: 'unanswered' };
/**
 * Unanswered as well, but the flag changes the result: the table below expects a box for it
 * without a second claim.
 */
const inSave: ClaimResult = { outcome: 'unanswered', isInSave: true };
const refused = (code: EnErrorCode): ClaimResult => ({ outcome: 'refused', code });
const taken = refused(EnErrorCode.CODE_GOT_REWARD);

const record = (sRecordId: string, rankType = Type.RANK_TYPE_DAY) => ({
  activityType: 26,
  rankType,
  rank: 1,
  sRecordId,
  propsId: '1202001',
  score: 9,
});

let game: ReturnType<typeof openRanking>;
let boxes: number;
let prompts: CommonTipOptions[];

beforeEach(() => {
  [boxes, prompts] = [0, []];
  game = openRanking(() => undefined);
  // Closes the box as soon as it is shown, so that a flow waiting for its callback can go on.
  vi.spyOn(FunctionsUtils, 'showFullScreenRewardViewReOrder').mockImplementation((_rewards, _layer, closed) => {
    boxes++;
    closed?.();
  });
  vi.spyOn(game.stage.controller(CommonViewController), 'showView').mockImplementation((options) => {
    prompts.push(options);
  });
});
afterEach(() => vi.restoreAllMocks());

const awards = () => Entry.getController('MainRankAwardViewController');
const tap = async () => {
  awards()?.getView()?.getNodeWithName('all_mask')?.emit('click');
  await game.stage.seconds(1);
};

/**
 * Claims the rewards in the window. `answers` are the responses of the server, and `choices` are the player's answers
 * to the prompts. Returns the record id of each claim.
 */
async function play(answers: readonly ClaimResult[], choices: readonly ('again' | 'later')[] = []): Promise<string[]> {
  // The mock is shared by all tests, so unused answers and recorded calls of an earlier test must
  // go first.
  claims.mockReset();
  for (const answer of answers) claims.mockResolvedValueOnce(answer);
  let hasEnded = false;
  // Not awaited, because the promise can resolve only after the taps and prompt answers that the
  // loop supplies.
  void awards()
    ?.showRankAwards()
    .then(() => (hasEnded = true));
  await game.stage.seconds(1);
  const left = [...choices];
  // A waiting prompt is answered before the window is tapped again. Once `choices` is used up, a
  // prompt is closed, as for 'later'. The limit of nine steps makes a window that never ends fail
  // the check below instead of looping forever.
  for (let step = 0; step < 9 && !hasEnded; step++) {
    const prompt = prompts.pop();
    if (!prompt) await tap();
    else if (left.shift() === 'again') prompt.greenBtnCall?.();
    else prompt.closeCall?.();
    await game.stage.seconds(1);
  }
  expect([hasEnded, awards()?.isViewVisible]).toEqual([true, false]);
  return claims.mock.calls.map(([{ sRecordId }]) => sRecordId);
}

// The columns are the server's answers, the player's choices, the claimed ids and the number of
// boxes. `taken` counts differently by history: as the first answer for a it gives no box, so only
// b adds one; after an unanswered attempt it counts as granted, so a, a, b gives two.
test.each([
  ['granted', [granted, granted], [], ['a', 'b'], 2],
  ['already claimed', [taken, granted], [], ['a', 'b'], 1],
  ['unknown to the server', [refused(EnErrorCode.CODE_INVALID_REWARD), granted], [], ['a', 'b'], 1],
  ['granted at the second attempt', [unanswered, granted, granted], ['again'], ['a', 'a', 'b'], 2],
  ['granted, but the response was lost', [unanswered, taken, granted], ['again'], ['a', 'a', 'b'], 2],
  ['in the save, and only the response was lost', [inSave, granted], [], ['a', 'b'], 2],
  ['refused by a busy server', [refused(EnErrorCode.CODE_NET_BUSY)], ['later'], ['a'], 0],
  ['postponed', [unanswered], ['later'], ['a'], 0],
] as const)('shows the right rewards if the first one is %s', async (_what, answers, choices, asked, shown) => {
  const both = [record('a'), record('b', Type.RANK_TYPE_GROUP)];
  // The balance is set twice, first with a alone and then with both records. The expected ids
  // therefore also show that a repeated record is not claimed twice.
  for (const records of [both.slice(0, 1), both]) Object.assign(awards() ?? {}, { rankBalance: records });
  expect(await play(answers, choices)).toEqual(asked);
  expect([boxes, awards()?.canShowView]).toEqual([shown, false]);
});

test.each([
  ['MainRankAwardViewController', 'rosebp'],
  ['ButtlyRankAwardViewController', 'Butterfly days'],
] as const)('%s reports a claim for the event "%s"', async (name, activity_name) => {
  const report = vi.fn();
  eventTracked.attach('test', report);
  // Has the prototype of `Activity` without running its constructor. The first controller must
  // report 'rosebp' despite this activity's name, while the second must report the name given
  // here.
  vi.spyOn(ActivityManager.prototype, 'getActivityByType').mockReturnValue(
    Object.assign(Object.create(Activity.prototype), { activityName: 'Butterfly days' }),
  );
  const controller = game.stage.controller(classByName(name) as NewClass<BaseRankAwardViewController>);
  controller.record = record('a');
  claims.mockReset().mockResolvedValueOnce(granted);
  await controller.onGoOnHandle();
  expect(report).toHaveBeenCalledWith('rank_summarize', expect.objectContaining({ activity_name, rank: 1, score: 9 }));
});

// The flags follow the order of `nodes` below. The total list shares the ribbon of the group list,
// but not the message that the cup is over.
test.each([
  [Type.RANK_TYPE_DAY, [true, false, false]],
  [Type.RANK_TYPE_GROUP, [false, true, true]],
  [Type.RANK_TYPE_TOTAL, [false, true, false]],
])('shows the ribbon of ranking type %i, and says that the cup is over only for groups', async (type, shown) => {
  Object.assign(awards() ?? {}, { rankBalance: [record('a', type)] });
  void awards()?.showRankAwards();
  await game.stage.seconds(1);
  const view = awards()?.getView();
  const nodes = ['day_ranking_sprite', 'group_ranking_sprite', 'challenge_over_node'] as const;
  expect(nodes.map((name) => view?.getNodeWithName(name)?.active)).toEqual(shown);
});

test('sends one claim for two taps', async () => {
  Object.assign(awards() ?? {}, { rankBalance: [record('a')] });
  let answer = (_claim: ClaimResult): void => {};
  // The promise stays open until `answer` is called, so both taps fall within the first claim. A
  // second claim would raise the call count to 2.
  claims.mockReset().mockReturnValueOnce(new Promise<ClaimResult>((resolve) => (answer = resolve)));
  const ended = awards()?.showRankAwards();
  await game.stage.seconds(1);
  await tap();
  await tap();
  answer(granted);
  await game.stage.seconds(1);
  await ended;
  expect([claims.mock.calls.length, boxes]).toEqual([1, 1]);
});
