import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { SpaceStatus } from '#activity/match/races';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { ResourceType } from '#framework/ResourceDefine';
import { classByName, type NewClass } from '#framework/registry';
import type { BaseViewController } from '#framework/views/BaseViewController';
import '#framework/views/ViewAnimators';
import { make } from '#schema/codec';
import { RankEntrySchema } from '#schema/pb';
import { CAUGHT } from './Rainbow';
import './rows';
import './SkyCompetitionView';
import { SkyCompetitionViewController } from './SkyCompetitionViewController';
import { SkyController } from './SkyController';
import './SkyWishView';
import { SkyWishViewController } from './SkyWishViewController';

let event: OpenEvent<SkyController>;
let rules: SkyController;
let [page, prize, wish]: readonly BaseViewController[] = [];
const data = () => rules.record ?? expect.fail();
const diamonds = () => event.save.resData.getResourceByType(ResourceType.Diamond);
const node = (of: BaseViewController | undefined, name: string): Node | undefined =>
  of?.getView()?.boundNode.find(name);
const press = async (of: BaseViewController | undefined, name: string) => {
  expect(node(of, name)?.activeInHierarchy, name).toBe(true);
  node(of, name)?.emit('click');
  await event.stage.seconds(2);
};
const isMasked = () => engine.root.find('topUIContainer')?.find('mask')?.activeInHierarchy ?? false;

beforeEach(() => {
  event = openEvent(SkyController, { started: true });
  event.save.playerData.userId = 'me';
  rules = event.rules;
  page = event.stage.controller(SkyCompetitionViewController);
  wish = event.stage.controller(SkyWishViewController);
  const Prize = classByName('SkyTravelRankRewardViewController') as NewClass<BaseViewController>;
  prize = event.stage.controller(Prize);
});
afterEach(() => vi.restoreAllMocks());

it.each([1, 3, 6])('pays the rainbow once when the page closes %f seconds after a race under it', async (seconds) => {
  Object.assign(data(), { status: SpaceStatus.FIGHTING, currentScore: rules.target, rainbowEndTime: CAUGHT });
  const players = ['me', 'a', 'b', 'c', 'd'].map((userId) => make(RankEntrySchema, { userId }));
  vi.spyOn(rules.match, 'look').mockImplementation(async () => {
    rules.match.arrange(players);
    return true;
  });
  vi.spyOn(rules.match, 'claim').mockImplementation(async () => {
    data().getRankReward();
    return { outcome: 'unanswered' };
  });
  const before = diamonds();
  page?.showView();
  await event.stage.seconds(seconds);
  page?.hideView();
  await event.stage.seconds(2);
  page?.showView();
  await event.stage.seconds(6);
  prize?.hideView();
  await event.stage.seconds(6);
  expect([diamonds() - before, data().biStage, rules.status, isMasked()]).toEqual([
    1,
    2,
    SpaceStatus.WAITFORFIGHT,
    false,
  ]);
});

it('comes back to a wish that was left open, and gives the chosen star', async () => {
  data().wishPropId = '1246021';
  page?.showView();
  await event.stage.seconds(4);
  await press(wish, 'star_1');
  wish?.hideView();
  await event.stage.seconds(2);
  const before = diamonds();
  wish?.showView();
  await event.stage.seconds(2);
  expect([node(wish, 'tag_1')?.active, node(wish, 'tag_0')?.active]).toEqual([true, false]);
  await press(wish, 'cancel_btn');
  expect([diamonds() - before, rules.wish.isOpen, wish?.isViewVisible]).toEqual([8, false, false]);
});
