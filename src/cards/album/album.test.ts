/*
 * Checks the album page and the pages opened from it by running their real controllers and views
 * on a test stage. Before each test, a season is started, the prefabs are registered and the album
 * is opened on the stage. The tests then change tabs, tap nodes or let the season end, advance the
 * time of the stage and compare the visible nodes with the data of the controller. Requests for
 * rewards are replaced by spies, so a test decides how they are answered. The last test needs no
 * page and checks only the poses of `createFan`.
 */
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
import { EventName } from '#framework/constants/GameEnum';
import { AudioPath } from '#framework/generated/AudioPath';
import { EventManager } from '#framework/hooks/EventManager';
import { i18nManager } from '#framework/texts/i18nManager';
import { TickManager } from '#framework/time/TickManager';
import { EnActivityType } from '#schema/pb';
import '#framework/views/ViewAnimators';
import { CardController } from '../CardController';
import { CardGroupSelectType, CardState } from '../CardDefine';
import '../give/GiveCardView';
import { GiveCardViewController } from '../give/GiveCardViewController';
import type { CardGroupData } from '../records/CardGroupData';
import '../register';
import '../UserCardDataModel';
import './CardCollectRewardView';
import { CardCollectRewardViewController } from './CardCollectRewardViewController';
import './CardView';
import { CardViewController } from './CardViewController';
import { createFan } from './fan';
import './GroupDetailView';
import { GroupDetailViewController } from './GroupDetailViewController';

const { MATCH, MAIN } = CardGroupSelectType;
const FOLDER = 'remote/-card';
/**
 * Vitest moves `vi.mock` above the imports. The array is hoisted as well, so that it exists
 * whenever the mocked module is used.
 */
const playedSounds = vi.hoisted((): string[] => []);
vi.mock('#framework/sound/playSound', () => ({ playSound: (path: string) => void playedSounds.push(path) }));

let event: OpenEvent<CardController>;
let cards: CardController;
let tab: CardViewController;

/**
 * Makes a season that began 10 seconds ago and ends `seconds` after that start. With 1,000,000 it
 * lasts about 11.6 days. It remains on show long after its end, up to 9,000,000 seconds.
 */
function season(seconds: number): void {
  const startTime = TickManager.timestamp - 10;
  const [endTime, endShowTime] = [startTime + seconds, startTime + 9_000_000];
  const type = EnActivityType.ACTIVITY_TYPE_MATCH_CARD;
  const windows = { startShowTime: startTime, startTime, endTime, endShowTime };
  ActivityManager.data = [{ activityId: '2801', type, activityParam: 's0002', ...windows }];
  event.stage.entry.getManager(ActivityManager)?.onInit();
  // Comes last, so that the cards are set up from the activity that was just entered.
  cards.setupCurMatchData();
}

beforeEach(async () => {
  // Emptied in place, because the mock keeps writing to this same array.
  playedSounds.length = 0;
  event = openEvent(CardController);
  cards = event.rules;
  // Has to precede the opening of the page, which starts on the tab of the season.
  season(1_000_000);
  const { stage } = event;
  for (const [folder, parts] of [
    ['cardmain', groupParts],
    ['groupdetail', cardParts],
    ['collectreward', feastParts],
  ] as const) {
    // The rows and layers of the lists are prefabs of their own, so each is registered under the
    // folder of its page.
    for (const [name, part] of Object.entries(parts)) stage.prefab(`${FOLDER}/${folder}/prefab/${name}`, part);
  }
  stage.prefab(`${FOLDER}/singlecard/single_card_view`, singleCard);
  stage.prefab(`${FOLDER}/cardmain/prefab/card_view`, albumPage);
  stage.prefab(`${FOLDER}/groupdetail/prefab/group_detail_view`, groupPage);
  stage.prefab(`${FOLDER}/collectreward/prefab/card_collect_reward_view`, feast);
  tab = stage.controller(CardViewController);
  // The focus matters later: when a group page closes, it brings the album back only if the album
  // is focused.
  tab.viewManager?.showView(tab, undefined, () => tab.focus());
  await stage.seconds(1);
});

/** Returns the texts of all visible nodes called `name`. */
function visibleTexts(page: Node | undefined, name: string): readonly string[] {
  // An inactive node ends the search, so nothing below it counts as visible. A matching node
  // without a label yields an empty text, which lets tests count nodes such as red dots by the
  // length of the result.
  if (!page?.active) return [];
  const own = page.name === name ? [page.getComponent(Label)?.text ?? ''] : [];
  return [...own, ...page.children.flatMap((child) => visibleTexts(child, name))];
}
const album = () => tab.getView()?.node;
/**
 * Compares nine groups at most, the ones the list shows at its top. A shorter album yields all of
 * its names.
 */
const namesOf = (groups: readonly { readonly name: string }[]) =>
  groups.slice(0, 9).map(({ name }) => i18nManager.getLabel(name));

it('shows only groups of the other album after the tab was changed several times', async () => {
  expect(visibleTexts(album(), 'name')).toEqual(namesOf(tab.sortCurMatchGroupDatas));
  // Not awaited, so that the next change comes while this one is still running.
  void tab.getView()?.changeAlbum(MAIN);
  await event.stage.seconds(0.5);
  void tab.getView()?.changeAlbum(MATCH);
  // Follows without any pause, so the change before it is overtaken at once. The last call must
  // win.
  void tab.getView()?.changeAlbum(MAIN);
  await event.stage.seconds(3);
  expect(visibleTexts(album(), 'name')).toEqual(namesOf(tab.sortMainGroupDatas));
});

it('shows the picture with readers only below a short list', async () => {
  const readers = () => tab.getView()?.getNodeWithName('readers')?.active;
  // The length is checked along with the picture, so that the test fails if the album no longer
  // has the size the case depends on.
  expect([tab.sortCurMatchGroupDatas.length <= 6, readers()]).toEqual([true, true]);
  void tab.getView()?.changeAlbum(MAIN);
  await event.stage.seconds(3);
  expect([tab.sortMainGroupDatas.length <= 6, readers()]).toEqual([false, false]);
});

it('the list ends at the tab bar after the screen has become taller', async () => {
  const { stage } = event;
  const lowerEdge = () => {
    const table = tab.getView()?.getNodeWithName('group_table_view');
    // World position minus height gives the lower edge, with the origin of the node at its top and
    // y pointing upwards.
    return table ? Math.round(table.toWorld().y - table.height) : Number.NaN;
  };
  const before = lowerEdge();
  stage.host.screen = { ...stage.host.screen, window: { width: 750, height: 1624 } };
  stage.host.events.emit('resize');
  // Gives the layout time to react to the new size.
  await stage.frames(2);
  expect(lowerEdge()).toBe(before);
});

it('shows a red dot only on the other tab, and only if a reward can be claimed there', async () => {
  const { stage } = event;
  const dots = () => visibleTexts(album(), 'red_dot').length;
  const changeTab = async (to: CardGroupSelectType) => {
    void tab.getView()?.changeAlbum(to);
    await stage.seconds(3);
  };
  expect(dots()).toBe(0);
  await changeTab(MAIN);
  // Neither tab has a dot yet, which shows that the dot further below comes from the completed
  // group.
  expect(dots()).toBe(0);
  const group = tab.sortCurMatchGroupDatas[0] ?? expect.fail();
  // Unlocking every card completes the group, so that its reward can be claimed while the other
  // tab is open.
  for (const card of group.cardDatas) card.read({ state: CardState.UNLOCK, count: 1 });
  refreshRedDots(RedDotType.CardMatchReward);
  expect(dots()).toBe(1);
  await changeTab(MATCH);
  // The reward is still unclaimed. The dot disappears only because its tab is now the selected
  // one.
  expect(dots()).toBe(0);
});

it('keeps the placeholder of a cover that is still loading when a card of its group changes', () => {
  const pictures = () => visibleTexts(album(), 'icon').length;
  const before = pictures();
  const [group] = tab.sortCurMatchGroupDatas;
  // No time passes on the stage between the two counts, so a difference could come only from this
  // event.
  event.stage.entry.getManager(EventManager)?.dispatchEvent(EventName.CARD_VIEW_UPDATE, { groupId: group?.id ?? '' });
  expect(pictures()).toBe(before);
});

it('changes to the permanent albums when the season ends while the page is open', async () => {
  expect(tab.getView()?.selectIndex).toBe(MATCH);
  // Has to jump past the end of the season, which is about 11.6 days after its start.
  await event.at(24 * 20);
  expect(tab.getView()?.selectIndex).toBe(MAIN);
  // The tab of the season is gone, and the notice that it is over appears once.
  expect([visibleTexts(album(), 'match_select').length, visibleTexts(album(), 'match_over_prompt').length]).toEqual([
    0, 1,
  ]);
});

it('shows the permanent albums if the season has ended while one of its groups was open', async () => {
  const pages = event.stage.controller(GroupDetailViewController);
  // The group page hides the album, so the season ends while the album cannot be seen.
  pages.showViewWithLoadCardAtlas(tab.sortCurMatchGroupDatas[0] ?? expect.fail());
  await event.stage.seconds(1);
  await event.at(24 * 20);
  // Closing the group page makes the album visible again. By then it must have left the ended
  // season.
  pages.hideView();
  await event.stage.seconds(1);
  expect([visibleTexts(album(), 'name'), visibleTexts(album(), 'match_select')]).toEqual([
    namesOf(tab.sortMainGroupDatas),
    [],
  ]);
});

describe('a complete group', () => {
  let group: CardGroupData;
  // Replies of the server in order, one for each request. An id means success and undefined a
  // refusal.
  let answers: (string | undefined)[];

  beforeEach(async () => {
    group = tab.sortCurMatchGroupDatas[0] ?? expect.fail();
    for (const card of group.cardDatas) card.read({ state: CardState.UNLOCK, count: 1 });
    answers = [];
    vi.spyOn(CardController, 'requestCardGroupGatherReward').mockImplementation(async () => {
      const answer = answers.shift();
      // A successful request also marks the group as rewarded, which the test reads through
      // `isRewarded`.
      if (answer) group.setRewarded();
      return answer;
    });
  });

  it('can be claimed again after a refusal, which plays no sound', async () => {
    const feasts = event.stage.controller(CardCollectRewardViewController);
    answers = [undefined, group.id];
    // Each pair holds the expected state after one attempt. The sounds are a running total, since
    // the array is not emptied between the attempts.
    for (const [isPaid, sounds] of [
      [false, 0],
      [true, 1],
    ] as const) {
      void feasts.showViewWithData(group);
      await event.stage.seconds(3);
      const page = feasts.getView()?.node;
      // The page shows one numbered card for each card of the group.
      expect(visibleTexts(page, 'index')).toHaveLength(group.cardDatas.length);
      page?.find('reward_btn')?.emit('click');
      await event.stage.seconds(1);
      // The page closes after a refusal too, and the group stays claimable for the second attempt.
      expect([feasts.isViewVisible, group.isRewarded()]).toEqual([false, isPaid]);
      expect(playedSounds.filter((path) => path === AudioPath.WILD_CARD_CLAIM)).toHaveLength(sounds);
    }
  });
});

it('requests the energy of a new card once, even if the card is tapped twice', async () => {
  const group = tab.sortCurMatchGroupDatas[0] ?? expect.fail();
  const [card] = group.cardDatas;
  // Gives the player a first copy, so that the card has energy to collect.
  card?.addCount();
  let answer = (_: string | undefined): void => {};
  const asked = vi.spyOn(CardController, 'requestCardUnlockReward').mockImplementation(
    () =>
      new Promise((done) => {
        // Keeps the resolver, so that the request stays pending until the test calls `answer`.
        answer = done;
      }),
  );
  const pages = event.stage.controller(GroupDetailViewController);
  pages.showViewWithLoadCardAtlas(group);
  await event.stage.seconds(2);
  expect(visibleTexts(pages.getView()?.node, 'number')).toEqual([`x${card?.powerReward}`]);
  const tap = () => pages.getView()?.node?.find('click_btn')?.emit('click');
  tap();
  // Comes while the first request is still unanswered and must not send another.
  tap();
  expect(asked).toHaveBeenCalledTimes(1);
  // A refusal must free the card again. The short wait lets the page handle the answer before the
  // next tap.
  answer(undefined);
  await event.stage.seconds(0.1);
  tap();
  expect(asked).toHaveBeenCalledTimes(2);
  // The state changes before the answer arrives, so that the page already finds the card collected
  // when it continues.
  card?.read({ state: CardState.REWARD, count: 1 });
  answer(card?.id);
  await event.stage.seconds(1);
  expect(visibleTexts(pages.getView()?.node, 'number')).toEqual([]);
});

it('shows a card in its group again if its large view was closed before it opened', async () => {
  const { stage } = event;
  stage.prefab(`${FOLDER}/give/give_card_view`, closeUp);
  const [pages, large] = [stage.controller(GroupDetailViewController), stage.controller(GiveCardViewController)];
  const group = tab.sortMainGroupDatas[0] ?? expect.fail();
  pages.showViewWithLoadCardAtlas(group);
  await stage.seconds(2);
  const parts = () => pages.getView()?.node?.getComponentsInChildren(Opacity) ?? [];
  const hidden = () => parts().filter(({ opacity }) => opacity === 0).length;
  // Some parts may be transparent from the start, so the test compares with this number instead of
  // 0.
  const before = hidden();
  // Touches two cards in a row, so the second touch comes while the large view of the first is
  // still opening.
  for (const card of group.cardDatas.slice(0, 2)) pages.getView()?.touch(card);
  expect(hidden()).toBeGreaterThan(before);
  // No time has passed on the stage since the touches, so the large view is closed before it could
  // open.
  large.hideView();
  await stage.seconds(1);
  expect(hidden()).toBe(before);
});

it('fans out nine cards to both sides, each further out, lower, smaller and more rotated than the previous one', () => {
  const poses = createFan(9);
  // Odd and even indexes form the two sides. For nine cards these are 1, 3, 5, 7 and 0, 2, 4, 6,
  // 8.
  for (const side of [poses.filter((_, i) => i % 2 === 1), poses.filter((_, i) => i % 2 === 0)]) {
    // Later poses lie further in, so the reversed side runs outwards, for example 7, 5, 3, 1.
    const ends = side.reverse().map(({ to }) => to);
    for (const [i, rest] of ends.slice(1).entries()) {
      // `slice(1)` shifts the indexes by one, so `ends[i]` is the neighbour of `rest` on the inner
      // side.
      const before = ends[i] ?? expect.fail();
      // Absolute values let the same check serve both sides, whose positions and angles may differ
      // in sign.
      expect(Math.abs(rest.x)).toBeGreaterThan(Math.abs(before.x));
      expect(Math.abs(rest.angle)).toBeGreaterThan(Math.abs(before.angle));
      expect([rest.y < before.y, rest.scale < before.scale]).toEqual([true, true]);
    }
  }
});
