/*
 * Checks how the player receives the results of last week: chests first, one at a time, then all
 * titles together. A test fills `rankBalance`, starts `settle` and taps through the windows. The
 * two ways to the server are replaced: claims for chests take their results from `answers`, and
 * requests through `POST` succeed or fail as `received` says. What is left in `rankBalance` shows
 * which records were settled.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { RedDotManager } from '#common/redDots/RedDotManager';
import { RedDotType } from '#common/redDots/RedDotType';
import type { ClaimResult } from '#common/rewards/serverRewards';
import { ClientConfigManager } from '#config/ClientConfigManager';
import rewardItem from '#content/prefabs/gameassets/-views/reward-2/prefab/reward_item';
import honorCard from '#content/prefabs/remote/-tabrank/main/prefab/reward/tab_honor_reward_view';
import rewardView from '#content/prefabs/remote/-tabrank/main/prefab/reward/tab_rank_reward_view';
import { engine } from '#engine/Engine';
import { Stage } from '#hosts/headless/Stage';
import { NetworkManager } from '#net/NetworkManager';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import { NsReceiveActivityRankRewardSchema } from '#schema/pb';
import { readConfig } from '#tools/schema/packConfig';
import '#framework/views/ViewAnimators';
import './TabRankRewardView';
import { TabRankRewardViewController } from './TabRankRewardViewController';

const claims: string[] = [];
let answers: ClaimResult[] = [];
// Vitest moves this call above the imports, so `claims` and `answers` may be used only inside the
// inner function, which runs later. The other exports stay real.
vi.mock('#common/rewards/serverRewards', async (importOriginal) => ({
  ...(await importOriginal<object>()),
  claimFromServer: async ({ sRecordId }: { readonly sRecordId: string }) => {
    claims.push(sRecordId);
    return answers.shift();
  },
}));

const granted: ClaimResult = { outcome: 'granted', content: make(NsReceiveActivityRankRewardSchema) };
const FOLDER = 'remote/-tabrank/main/prefab/reward';
const chest = (sRecordId: string, propsId = '1202101') => ({
  ...{ activityType: 40, rankType: 2, rank: 1, sRecordId, propsId, score: 300 },
});
/**
 * A title has neither a record id nor a chest, only its `activityParam`.
 */
const honor = (activityParam: string) => ({ ...chest('', ''), activityParam });

let stage: Stage;
let rewards: TabRankRewardViewController;
/**
 * One entry for each request through `POST`. If it is empty, the request fails.
 */
let received: boolean[];
const isShown = (name: string) => rewards.getView()?.isActive() && engine.root.find(name)?.activeInHierarchy;
const tap = (name: string) => rewards.getView()?.node?.find(name)?.emit('click');
const isDue = () => RedDotManager.showFactor(RedDotType.TabRankReward);
/**
 * Returns a function, not the promise: an async function would wait for a returned promise, which
 * stays open until the player has tapped through everything.
 */
async function settle(): Promise<() => boolean> {
  let isOver = false;
  void rewards.settle({ x: 0, y: 0 }).then(() => {
    isOver = true;
  });
  await stage.seconds(1);
  return () => isOver;
}
async function openChest(): Promise<void> {
  tap('all_mask');
  await stage.seconds(2);
  tap('screen');
  await stage.seconds(1.5);
}

const tables = readConfig(['content/tables']);

beforeEach(() => {
  stage = new Stage();
  ClientConfigManager.override(tables);
  stage.prefab('gameassets/-views/reward-2/prefab/reward_item', rewardItem);
  stage.prefab(`${FOLDER}/tab_honor_reward_view`, honorCard);
  stage.prefab(`${FOLDER}/tab_rank_reward_view`, rewardView);
  rewards = stage.controller(TabRankRewardViewController);
  claims.length = 0;
  received = [];
  vi.spyOn(NetworkManager.session, 'POST').mockImplementation(
    () =>
      ({
        sendAsync: () => (received.shift() ? Promise.resolve({}) : Promise.reject(new Error('no line'))),
      }) as never,
  );
});

it('shows one chest after another, then the titles, and removes what was claimed', async () => {
  // Chests and titles are mixed, yet both chests must come first. The title with an empty
  // `activityParam` gets no card, so there are two cards for three records, but it is removed with
  // the others.
  rewards.rankBalance = [chest('a'), honor('1_0'), chest('b'), honor('3_13'), honor('')];
  answers = [granted, granted];
  received = [true];
  const isOver = await settle();
  await openChest();
  expect([claims, isShown('prop_award_panel')]).toEqual([['a'], true]);
  await openChest();
  expect([claims, isShown('honor_panel'), isOver()]).toEqual([['a', 'b'], true, false]);
  expect(rewards.getView()?.getNodeWithName('honor_layout')?.children).toHaveLength(2);
  tap('confirm');
  await stage.seconds(1);
  expect([isOver(), rewards.HasUnclaimed, isDue()]).toEqual([true, false, false]);
});

it('sends one claim for two taps, and shows no error if the chest was claimed before', async () => {
  rewards.rankBalance = [chest('a')];
  // This refusal means that the player already has the reward, so the record is removed as if it
  // were granted.
  answers = [{ outcome: 'refused', code: EnErrorCode.CODE_GOT_REWARD }];
  const isOver = await settle();
  tap('all_mask');
  await stage.seconds(2);
  tap('screen');
  // Comes while the first claim is still running. A second claim would add another "a" to
  // `claims`.
  tap('screen');
  await stage.seconds(1);
  expect([claims, isOver(), rewards.HasUnclaimed]).toEqual([['a'], true, false]);
});

it.each<[string, ClaimResult]>([
  ['does not respond', { outcome: 'unanswered' }],
  ['has a temporary error', { outcome: 'refused', code: EnErrorCode.CODE_SYSTEM_ERROR }],
])('keeps a record for the next visit if the server %s', async (_what, failure) => {
  rewards.rankBalance = [chest('a'), honor('1_0')];
  answers = [failure, granted];
  let isOver = await settle();
  await openChest();
  // The failed chest ends the whole visit, so the title is not shown either and both records stay.
  expect([isOver(), rewards.rankBalance.length]).toEqual([true, 2]);
  isOver = await settle();
  await openChest();
  tap('confirm');
  await stage.seconds(1);
  // Now the chest is granted, but `received` is empty, so confirming the title fails and its
  // record stays for another visit.
  expect([isOver(), rewards.rankBalance.length]).toEqual([true, 1]);
});

it('can claim a chest without rewards', async () => {
  // No rewards are found for this `propsId`, and the visit must still come to its end.
  rewards.rankBalance = [chest('a', 'nothing')];
  answers = [granted];
  const isOver = await settle();
  await openChest();
  expect(isOver()).toBe(true);
});
