import { beforeEach, describe, expect, it, vi } from 'vitest';
import { ActivityManager } from '#activity/ActivityManager';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import albumPage from '#content/prefabs/remote/-card/cardmain/prefab/card_view';
import groupParts from '#content/prefabs/remote/-card/cardmain/prefab/layers';
import feast from '#content/prefabs/remote/-card/collectreward/prefab/card_collect_reward_view';
import feastParts from '#content/prefabs/remote/-card/collectreward/prefab/parts';
import closeUp from '#content/prefabs/remote/-card/give/give_card_view';
import groupPage from '#content/prefabs/remote/-card/groupdetail/prefab/group_detail_view';
import cardParts from '#content/prefabs/remote/-card/groupdetail/prefab/layers';
import singleCard from '#content/prefabs/remote/-card/singlecard/single_card_view';
import { Label } from '#engine/components/Label';
import { Opacity } from '#engine/components/Opacity';
import type { Node } from '#engine/Node';
import { AudioPath } from '#framework/generated/AudioPath';
import { i18nManager } from '#framework/i18nManager';
import { TickManager } from '#framework/TickManager';
import { EnActivityType } from '#schema/pb';
import '#framework/views/ViewAnimators';
import { CardController } from '../CardController';
import { CardGroupSelectType, CardState } from '../CardDefine';
import '../give/GiveCardView';
import { GiveCardViewController } from '../give/GiveCardViewController';
import type { CardGroupData } from '../records/CardGroupData';
import '../rows';
import '../UserCardDataModel';
import './CardCollectRewardView';
import { CardCollectRewardViewController } from './CardCollectRewardViewController';
import './CardView';
import { CardViewController } from './CardViewController';
import { fanOf } from './fan';
import './GroupDetailView';
import { GroupDetailViewController } from './GroupDetailViewController';

const { MATCH, MAIN } = CardGroupSelectType;
const FOLDER = 'remote/-card';
const heard = vi.hoisted((): string[] => []);
vi.mock('#framework/playSound', () => ({ playSound: (path: string) => void heard.push(path) }));

let event: OpenEvent<CardController>;
let cards: CardController;
let tab: CardViewController;

function season(seconds: number): void {
  const startTime = TickManager.timestamp - 10;
  const [endTime, endShowTime] = [startTime + seconds, startTime + 9_000_000];
  const type = EnActivityType.ACTIVITY_TYPE_MATCH_CARD;
  const windows = { startShowTime: startTime, startTime, endTime, endShowTime };
  ActivityManager.data = [{ activityId: '2801', type, activityParam: 's0002', ...windows }];
  event.stage.entry.getManager(ActivityManager)?.onInit();
  cards.setupCurMatchData();
}

beforeEach(async () => {
  heard.length = 0;
  event = openEvent(CardController);
  cards = event.rules;
  season(1_000_000);
  const { stage } = event;
  for (const [folder, parts] of [
    ['cardmain', groupParts],
    ['groupdetail', cardParts],
    ['collectreward', feastParts],
  ] as const) {
    for (const [name, part] of Object.entries(parts)) stage.prefab(`${FOLDER}/${folder}/prefab/${name}`, part);
  }
  stage.prefab(`${FOLDER}/singlecard/single_card_view`, singleCard);
  stage.prefab(`${FOLDER}/cardmain/prefab/card_view`, albumPage);
  stage.prefab(`${FOLDER}/groupdetail/prefab/group_detail_view`, groupPage);
  stage.prefab(`${FOLDER}/collectreward/prefab/card_collect_reward_view`, feast);
  tab = stage.controller(CardViewController);
  tab.viewManager?.showView(tab, undefined, () => tab.focus());
  await stage.seconds(1);
});

/** Returns the texts of all visible nodes called `name`. */
function seen(page: Node | undefined, name: string): readonly string[] {
  if (!page?.active) return [];
  const own = page.name === name ? [page.getComponent(Label)?.text ?? ''] : [];
  return [...own, ...page.children.flatMap((child) => seen(child, name))];
}
const album = () => tab.getView()?.node;
const namesOf = (groups: readonly { readonly name: string }[]) =>
  groups.slice(0, 9).map(({ name }) => i18nManager.getLabel(name));

it('turns to the other album, and no group of the first one stays', async () => {
  expect(seen(album(), 'name')).toEqual(namesOf(tab.sortCurMatchGroupDatas));
  void tab.getView()?.changeAlbum(MAIN);
  await event.stage.seconds(0.5);
  void tab.getView()?.changeAlbum(MATCH);
  void tab.getView()?.changeAlbum(MAIN);
  await event.stage.seconds(3);
  expect(seen(album(), 'name')).toEqual(namesOf(tab.sortMainGroupDatas));
});

it('has readers below a short list alone', async () => {
  const readers = () => tab.getView()?.getNodeWithName('readers')?.active;
  expect([tab.sortCurMatchGroupDatas.length <= 6, readers()]).toEqual([true, true]);
  void tab.getView()?.changeAlbum(MAIN);
  await event.stage.seconds(3);
  expect([tab.sortMainGroupDatas.length <= 6, readers()]).toEqual([false, false]);
});

it('the list reaches down to the tabs on a screen that has grown taller', async () => {
  const { stage } = event;
  const foot = () => {
    const table = tab.getView()?.getNodeWithName('group_table_view');
    return table ? Math.round(table.toWorld().y - table.height) : Number.NaN;
  };
  const before = foot();
  stage.host.screen = { ...stage.host.screen, window: { width: 750, height: 1624 } };
  stage.host.events.emit('resize');
  await stage.frames(2);
  expect(foot()).toBe(before);
});

it('marks only the other album, and only while a gift waits there', async () => {
  const { stage } = event;
  const dots = () => seen(album(), 'red_dot').length;
  const turn = async (to: CardGroupSelectType) => {
    void tab.getView()?.changeAlbum(to);
    await stage.seconds(3);
  };
  expect(dots()).toBe(0);
  await turn(MAIN);
  expect(dots()).toBe(0);
  const group = tab.sortCurMatchGroupDatas[0] ?? expect.fail();
  for (const card of group.cardDatas) card.read({ state: CardState.UNLOCK, count: 1 });
  refreshRedDots(RedDotType.CardMatchReward);
  expect(dots()).toBe(1);
  await turn(MATCH);
  expect(dots()).toBe(0);
});

it('goes back to the album of the main line when the season ends under the eyes of the player', async () => {
  expect(tab.getView()?.selectIndex).toBe(MATCH);
  await event.at(24 * 20);
  expect(tab.getView()?.selectIndex).toBe(MAIN);
  expect([seen(album(), 'match_select').length, seen(album(), 'match_over_prompt').length]).toEqual([0, 1]);
});

it('shows the album of the main line after a season that ended behind one of its groups', async () => {
  const pages = event.stage.controller(GroupDetailViewController);
  pages.showViewWithLoadCardAtlas(tab.sortCurMatchGroupDatas[0] ?? expect.fail());
  await event.stage.seconds(1);
  await event.at(24 * 20);
  pages.hideView();
  await event.stage.seconds(1);
  expect([seen(album(), 'name'), seen(album(), 'match_select')]).toEqual([namesOf(tab.sortMainGroupDatas), []]);
});

describe('a complete group', () => {
  let group: CardGroupData;
  let answers: (string | undefined)[];

  beforeEach(async () => {
    group = tab.sortCurMatchGroupDatas[0] ?? expect.fail();
    for (const card of group.cardDatas) card.read({ state: CardState.UNLOCK, count: 1 });
    answers = [];
    vi.spyOn(CardController, 'requestCardGroupGatherReward').mockImplementation(async () => {
      const answer = answers.shift();
      if (answer) group.setRewarded();
      return answer;
    });
  });

  it('is celebrated, and can be claimed again after a refusal, which sounds like none', async () => {
    const feasts = event.stage.controller(CardCollectRewardViewController);
    answers = [undefined, group.id];
    for (const [isPaid, sounds] of [
      [false, 0],
      [true, 1],
    ] as const) {
      void feasts.showViewWithData(group);
      await event.stage.seconds(3);
      const page = feasts.getView()?.node;
      expect(seen(page, 'index')).toHaveLength(group.cardDatas.length);
      page?.find('reward_btn')?.emit('click');
      await event.stage.seconds(1);
      expect([feasts.isViewVisible, group.isRewarded()]).toEqual([false, isPaid]);
      expect(heard.filter((path) => path === AudioPath.WILD_CARD_CLAIM)).toHaveLength(sounds);
    }
  });
});

it('a new card asks for its energy once, however often it is tapped', async () => {
  const group = tab.sortCurMatchGroupDatas[0] ?? expect.fail();
  const [card] = group.cardDatas;
  card?.addCount();
  let answer = (_: string | undefined): void => {};
  const asked = vi.spyOn(CardController, 'requestCardUnlockReward').mockImplementation(
    () =>
      new Promise((done) => {
        answer = done;
      }),
  );
  const pages = event.stage.controller(GroupDetailViewController);
  pages.showViewWithLoadCardAtlas(group);
  await event.stage.seconds(2);
  expect(seen(pages.getView()?.node, 'number')).toEqual([`x${card?.powerReward}`]);
  const tap = () => pages.getView()?.node?.find('click_btn')?.emit('click');
  tap();
  tap();
  expect(asked).toHaveBeenCalledTimes(1);
  answer(undefined);
  await event.stage.seconds(0.1);
  tap();
  expect(asked).toHaveBeenCalledTimes(2);
  card?.read({ state: CardState.REWARD, count: 1 });
  answer(card?.id);
  await event.stage.seconds(1);
  expect(seen(pages.getView()?.node, 'number')).toEqual([]);
});

it('cards that were to be seen close up and never were lie in their group again', async () => {
  const { stage } = event;
  stage.prefab(`${FOLDER}/give/give_card_view`, closeUp);
  const [pages, large] = [stage.controller(GroupDetailViewController), stage.controller(GiveCardViewController)];
  const group = tab.sortMainGroupDatas[0] ?? expect.fail();
  pages.showViewWithLoadCardAtlas(group);
  await stage.seconds(2);
  const parts = () => pages.getView()?.node?.getComponentsInChildren(Opacity) ?? [];
  const hidden = () => parts().filter(({ opacity }) => opacity === 0).length;
  const before = hidden();
  for (const card of group.cardDatas.slice(0, 2)) pages.getView()?.touch(card);
  expect(hidden()).toBeGreaterThan(before);
  large.hideView();
  await stage.seconds(1);
  expect(hidden()).toBe(before);
});

it('nine cards spread to both sides, each further out, lower, smaller and more turned', () => {
  const poses = fanOf(9);
  for (const side of [poses.filter((_, i) => i % 2 === 1), poses.filter((_, i) => i % 2 === 0)]) {
    const rests = side.reverse().map(({ to }) => to);
    for (const [i, rest] of rests.slice(1).entries()) {
      const before = rests[i] ?? expect.fail();
      expect(Math.abs(rest.x)).toBeGreaterThan(Math.abs(before.x));
      expect(Math.abs(rest.angle)).toBeGreaterThan(Math.abs(before.angle));
      expect([rest.y < before.y, rest.scale < before.scale]).toEqual([true, true]);
    }
  }
});
