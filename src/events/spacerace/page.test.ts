/*
 * Plays the space race through its real controllers and views in simulated time, with the calls to
 * the server replaced. `beforeEach` opens the event and fills the shared variables, `race` sets up
 * a running race with mocked opponents, and `press` clicks buttons by name. The tests then compare
 * visible nodes and saved data. The waiting times matter, since they decide which step of the
 * reward sequence has been reached.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { SpaceStatus } from '#activity/match/races';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import { convertConfigPropsToPbDatas as rewardsOf } from '#common/rewards/rewardLists';
import { Label } from '#engine/components/Label';
import { engine } from '#engine/Engine';
import { classByName, type NewClass } from '#framework/classes/registry';
import type { BaseViewController } from '#framework/views/BaseViewController';
import '#framework/views/ViewAnimators';
import { make } from '#schema/codec';
import { RankEntrySchema } from '#schema/pb';
import { StatusBarViewController } from '#shell/status/StatusBarViewController';
import { TabBarManager } from '#shell/tabs/TabBarManager';
import './register';
import './SpaceCompetitionView';
import './SpaceTravelGameOverView';
import { SpaceCompetitionViewController } from './SpaceCompetitionViewController';
import { SpaceTravelController } from './SpaceTravelController';
import { SpaceTravelGameOverViewController } from './SpaceTravelGameOverViewController';

let event: OpenEvent<SpaceTravelController>;
let rules: SpaceTravelController;
let page: SpaceCompetitionViewController;
let prize: BaseViewController;
let farewell: BaseViewController;
/**
 * The mocks in `race` read this at each call, so a test can cut and restore the connection in the
 * middle of a race.
 */
let isOffline: boolean;
/**
 * Reads the record anew each time, and fails the test at once if there is none.
 */
const data = () => rules.record ?? expect.fail();
const node = (of: BaseViewController, name: string) => of.getView()?.boundNode.find(name);
const text = (of: BaseViewController, name: string) => node(of, name)?.getComponent(Label)?.text;
/**
 * Checks that the node is visible before clicking, and names it in the failure message. The wait
 * afterwards lets windows and animations proceed.
 */
const press = async (of: BaseViewController, name: string, seconds = 2) => {
  expect(node(of, name)?.activeInHierarchy, name).toBe(true);
  node(of, name)?.emit('click');
  await event.stage.seconds(seconds);
};
/** Replaces the animation of rewards to the status bar with a mock that counts its calls. */
const flights = () =>
  vi.spyOn(event.stage.controller(StatusBarViewController), 'showResAnimation').mockImplementation(() => undefined);
/**
 * The tests use this to check that the mask is not left over after a reward sequence has stopped
 * or ended. A missing node counts as not masked.
 */
const isMasked = () => engine.root.find('topUIContainer')?.find('mask')?.activeInHierarchy ?? false;

/** Starts a race in which one of four opponents has already finished. */
function race(score: number): void {
  Object.assign(data(), { status: SpaceStatus.FIGHTING, currentScore: score });
  vi.spyOn(rules.match, 'updatePlayers').mockImplementation(async () => {
    // The first opponent is at the target and has therefore finished. The last entry is the
    // player, whose 0 is not the score that counts: with a score of 25, the order is target, 30,
    // 25, 20, 10, which gives place 3.
    const scores = [rules.target, 30, 20, 10, 0];
    const players = scores.map((value, i) => make(RankEntrySchema, { userId: i === 4 ? 'me' : `p${i}`, value }));
    if (!isOffline) rules.match.sortPlayers(players);
    return !isOffline;
  });
  // The outcome is the same online and offline, so the saved record alone tells whether the claim
  // went through.
  vi.spyOn(rules.match, 'claim').mockImplementation(async () => {
    if (!isOffline) data().getRankReward();
    return { outcome: 'unanswered' };
  });
}

beforeEach(() => {
  event = openEvent(SpaceTravelController, { startsRules: true });
  // Has to match the user ID of the player's entry in `race`.
  event.save.playerData.userId = 'me';
  rules = event.rules;
  isOffline = false;
  page = event.stage.controller(SpaceCompetitionViewController);
  farewell = event.stage.controller(SpaceTravelGameOverViewController);
  // Looked up by its registered name, since no class for this window is imported here.
  prize = event.stage.controller(classByName('SpaceTravelRankRewardViewController') as NewClass<BaseViewController>);
});
// Removes the spies, so that the mocked server calls of one test do not reach the next.
afterEach(() => vi.restoreAllMocks());

it('shows all racers at their positions, and hides the box that a racer has reached', async () => {
  race(25);
  page.showView();
  await event.stage.seconds(4);
  expect([text(page, 'tip_score'), rules.place]).toEqual(['55', 3]);
  // The box for place 1 is gone because one opponent has finished. The other two are still to be
  // won.
  expect([1, 2, 3].map((place) => node(page, `icon_spacebox_${place}`)?.active)).toEqual([false, true, true]);
  expect(node(page, 'goto_broad')?.active).toBe(true);
});

it('gives the reward for the rank once, even if the server did not respond at first', async () => {
  const flies = flights();
  race(54);
  page.showView();
  await event.stage.seconds(4);
  rules.addUserScore();
  page.hideView();
  await event.stage.seconds(2);
  isOffline = true;
  page.showView();
  await event.stage.seconds(4);
  // While offline, the reward stays due, its window stays closed and the screen is not left
  // masked.
  expect([prize.isViewVisible, rules.hasRankReward(), isMasked()]).toEqual([false, true, false]);
  isOffline = false;
  // The page is not opened again here, so the repeated claim has to come from the page that is
  // already open.
  await event.stage.seconds(14);
  expect(text(prize, 'rank')).toBe('2');
  // Read before the press, because the press moves the player on to the next stage. One flight is
  // expected for each item of the rank reward and each stage gift.
  const { length } = [...rewardsOf(rules.rankBundle), ...rewardsOf(rules.stage?.stageGift ?? '')];
  await press(prize, 'all_mask', 12);
  // The stage has two gifts, so a length above 2 proves that the rank reward is not empty.
  expect([length > 2, flies.mock.calls.length]).toEqual([true, length]);
  expect(data()).toMatchObject({ biStage: 2, rankList: [2], status: SpaceStatus.WAITFORFIGHT });
});

it('animates the reward even if the page was closed while the reward window was open', async () => {
  const flies = flights();
  race(rules.target);
  page.showView();
  await event.stage.seconds(5);
  page.hideView();
  await event.stage.seconds(1);
  await press(prize, 'all_mask', 3);
  // Stage gifts are not counted here, because the page with the map is closed.
  const { length } = rewardsOf(rules.rankBundle);
  expect([length > 0, page.isViewVisible, flies.mock.calls.length]).toEqual([true, false, length]);
});

// The delays close the page at different points of the reward sequence. The second opening gives
// an interrupted sequence the chance to finish, and must not grant anything again.
it.each([0.5, 3, 5, 7, 9, 12])(
  'grants reward and gifts once if the page closes %f seconds after the race',
  async (seconds) => {
    race(rules.target);
    const amounts = () => [1, 2, 3].map((type) => event.save.resData.getResourceByType(type));
    const before = amounts();
    page.showView();
    await event.stage.seconds(seconds);
    // Also called when the window has not opened yet, since the delay decides how far the sequence
    // has come.
    prize.hideView();
    await event.stage.seconds(0.5);
    page.hideView();
    await event.stage.seconds(3);
    page.showView();
    await event.stage.seconds(6);
    prize.hideView();
    await event.stage.seconds(12);
    // The server grants the reward for the rank, so it is not in these amounts.
    expect(amounts().map((amount, i) => amount - (before[i] ?? 0))).toEqual([5, 0, 20]);
    expect([data().biStage, rules.status, isMasked()]).toEqual([2, SpaceStatus.WAITFORFIGHT, false]);
  },
);

it('lets the player claim the reward after play has ended, then shows the summary once', async () => {
  race(rules.target);
  await event.at(50);
  page.showView();
  await event.stage.seconds(5);
  expect([page.isViewVisible, prize.isViewVisible]).toEqual([true, true]);
  await press(prize, 'all_mask', 14);
  // The count is 2 because claiming the reward has already moved the player to the second stage.
  expect([page.isViewVisible, farewell.isViewVisible, text(farewell, 'competition_count')]).toEqual([false, true, '2']);
  farewell.hideView();
  await event.stage.seconds(2);
  page.showView();
  // Asks for the summary directly, to check that the controller itself refuses a second showing.
  farewell.showView();
  await event.stage.seconds(2);
  expect([page.isViewVisible, farewell.isViewVisible]).toEqual([false, false]);
});

it('opens the summary once if the player is in the game when play ends', async () => {
  // The automatic summary opens only where `isInMainModule` allows it, so the player's location is
  // mocked.
  vi.spyOn(event.stage.entry.addManager(TabBarManager), 'isInMainModule', 'get').mockReturnValue(true);
  race(20);
  await event.at(49);
  await event.stage.seconds(3);
  expect([farewell.isViewVisible, text(farewell, 'competition_count')]).toEqual([true, '1']);
  farewell.hideView();
  // A later moment of the same run must not bring the summary back.
  await event.at(50);
  await event.stage.seconds(3);
  expect(farewell.isViewVisible).toBe(false);
});

it('shows the ship at the new planet if a tap skips the flight', async () => {
  race(rules.target);
  // With this set, the test gets to the map without having to close a reward window.
  data().rankGift = true;
  page.showView();
  await event.stage.seconds(2);
  // Checks every 0.2 seconds, for at most 60 × 0.2 = 12 seconds, until the map is shown. The extra
  // second after it lets the flight begin before the tap.
  for (let i = 0; i < 60 && !node(page, 'container')?.active; i++) await event.stage.seconds(0.2);
  await event.stage.seconds(1);
  event.stage.tap();
  await event.stage.seconds(2);
  // Compares x alone, because the ship is placed 46 above the center of the planet.
  expect(node(page, 'ship')?.x).toBe(node(page, 'planet_2')?.x);
  expect(node(page, 'unlock_one')?.activeInHierarchy).toBe(true);
});

it('opens the race after the help window, but stays on the map if that was open before', async () => {
  race(20);
  const rulePage = event.stage.controller(classByName('SpaceTravelRuleViewController') as NewClass<BaseViewController>);
  const read = async () => {
    rulePage.showView();
    await event.stage.seconds(2);
    rulePage.hideView();
    await event.stage.seconds(3);
  };
  // The page has not been opened yet, so closing the help window has to open it.
  await read();
  expect(page.isViewVisible).toBe(true);
  await press(page, 'travel_button', 4);
  await read();
  expect(node(page, 'container')?.active).toBe(true);
});

it('switches from the map to the ships when the next race is joined', async () => {
  race(rules.target);
  data().rankGift = true;
  page.showView();
  await event.stage.seconds(14);
  expect([node(page, 'container')?.active, node(page, 'goto_new')?.active]).toEqual([true, true]);
  vi.spyOn(rules.match, 'join').mockImplementation(async () => {
    // The status changes before the promise resolves, as the search for opponents begins. This is
    // what makes the page leave the map.
    data().setStatus(SpaceStatus.MATCHING);
    return true;
  });
  await press(page, 'goto_new', 4);
  expect([node(page, 'container')?.active, node(page, 'waiting')?.active]).toEqual([false, true]);
});

it('can be closed while the request to join a race is running', async () => {
  page.showView();
  await event.stage.seconds(3);
  // This promise never settles, which keeps the request running for the rest of the test.
  vi.spyOn(rules.match, 'join').mockReturnValue(new Promise(() => {}));
  await press(page, 'goto_new', 1);
  expect([node(page, 'goto_new')?.active, node(page, 'close_btn2')?.active]).toEqual([false, true]);
  await press(page, 'close_btn2', 1);
  expect(page.isViewVisible).toBe(false);
});
