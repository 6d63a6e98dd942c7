/*
 * Runs the real windows and controllers of the balloon race in a test stage, with the match server
 * replaced by mocks. Before each test a fresh event is opened and the controllers are created
 * again, and afterwards the spies are restored. The tests write the starting state straight into
 * the record, press nodes by name, let the stage time pass, and then compare what is visible with
 * what is stored.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { Activity } from '#activity/Activity';
import { BoxDetailView } from '#activity/kit/widgets/BoxDetailView';
import { SpaceStatus } from '#activity/match/races';
import { requestMatch } from '#activity/match/requestMatch';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { SkyTaskType } from '#config/skyTaskAt';
import { PlayerManager } from '#data/PlayerManager';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { classByName, type NewClass } from '#framework/classes/registry';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { eventTracked } from '#framework/hooks/trackEvent';
import type { BaseViewController } from '#framework/views/BaseViewController';
import { LoadingManager } from '#framework/views/LoadingManager';
import '#framework/views/ViewAnimators';
import { PayFailCode } from '#platform/pay/PayOrderInfo';
import { SDKManager } from '#platform/SDKManager';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import { EnRewardType, NsGetReceivedTasksSkySchema, RankEntrySchema } from '#schema/pb';
import { RAINBOW_CAUGHT } from './Rainbow';
import './register';
import './SkyCompetitionView';
import { SkyCompetitionViewController } from './SkyCompetitionViewController';
import { SkyController } from './SkyController';
import './SkyTaskCompletePopView';
import { SkyTaskCompletePopViewController } from './SkyTaskCompletePopViewController';
import { SkyTaskController } from './SkyTaskController';
import './SkyTaskView';
import { SkyTaskViewController } from './SkyTaskViewController';
import './SkyWishView';
import { SkyWishViewController } from './SkyWishViewController';

// Task requests get their answers from the single tests, so no test reaches a server.
vi.mock('#activity/match/requestMatch', () => ({ requestMatch: vi.fn() }));

let event: OpenEvent<SkyController>;
let rules: SkyController;
/**
 * Destructuring an empty array leaves all three undefined until `beforeEach` fills them, which is
 * why they are used with `?.`.
 */
let [page, prize, wish]: readonly BaseViewController[] = [];
/**
 * Fails the test at once if the event has no record, so the tests need no check for undefined.
 */
const data = () => rules.record ?? expect.fail();
const diamonds = () => event.save.resData.getResourceByType(ResourceType.Diamond);
const node = (of: BaseViewController | undefined, name: string): Node | undefined =>
  of?.getView()?.boundNode.find(name);
/**
 * Clicks a node and lets two seconds pass for animations and window changes. The node must be
 * visible together with all its parents, so a hidden button fails the test with its name.
 */
const press = async (of: BaseViewController | undefined, name: string) => {
  expect(node(of, name)?.activeInHierarchy, name).toBe(true);
  node(of, name)?.emit('click');
  await event.stage.seconds(2);
};
/**
 * True while the mask of the top layer is visible. It must be gone when a test has finished its
 * animations.
 */
const isMasked = () => engine.root.find('topUIContainer')?.find('mask')?.activeInHierarchy ?? false;

beforeEach(() => {
  event = openEvent(SkyController, { startsRules: true });
  event.save.playerData.userId = 'me';
  rules = event.rules;
  page = event.stage.controller(SkyCompetitionViewController);
  wish = event.stage.controller(SkyWishViewController);
  const Prize = classByName('SkyTravelRankRewardViewController') as NewClass<BaseViewController>;
  prize = event.stage.controller(Prize);
});
afterEach(() => vi.restoreAllMocks());

// Closes the page at different moments of the arrival, opens it again and expects the same final
// state each time.
it.each([1, 3, 6])(
  'grants the reward of a rainbow once if the page closes %f seconds after the race',
  async (seconds) => {
    // The race is still running, but the player has reached the target score and caught the
    // rainbow.
    Object.assign(data(), { status: SpaceStatus.FIGHTING, currentScore: rules.target, rainbowEndTime: RAINBOW_CAUGHT });
    const players = ['me', 'a', 'b', 'c', 'd'].map((userId) => make(RankEntrySchema, { userId }));
    // Sorts a fixed list of players instead of asking the server, and reports success.
    vi.spyOn(rules.match, 'updatePlayers').mockImplementation(async () => {
      rules.match.sortPlayers(players);
      return true;
    });
    // The reward is taken in the record, but the outcome says that the server has not answered.
    vi.spyOn(rules.match, 'claim').mockImplementation(async () => {
      data().getRankReward();
      return { outcome: 'unanswered' };
    });
    // Read before the page opens, so the difference at the end covers both visits.
    const before = diamonds();
    page?.showView();
    await event.stage.seconds(seconds);
    page?.hideView();
    await event.stage.seconds(2);
    page?.showView();
    await event.stage.seconds(6);
    // Taps the star, which appears only now if the page was closed early.
    node(page, 'star_btn')?.emit('click');
    await event.stage.seconds(3);
    prize?.hideView();
    await event.stage.seconds(6);
    // Exactly one diamond is gained although the page was opened twice. The event waits for the
    // next race, and no mask is left over the page.
    expect([diamonds() - before, data().biStage, rules.status, isMasked()]).toEqual([
      1,
      2,
      SpaceStatus.WAITFORFIGHT,
      false,
    ]);
  },
);

// Checks that a late visitor can still see the page and the notebook without being entered into a
// race.
it('opens page and notebook in the last 10 minutes, but joins no race', async () => {
  data().setStatus(SpaceStatus.WAITFORFIGHT);
  const join = vi.spyOn(rules.match, 'join').mockResolvedValue(true);
  const book = event.stage.controller(SkyTaskViewController);
  // Moves the clock close to the end of the event before the page is opened.
  await event.at(47.9);
  for (const status of [SpaceStatus.WAITFORFIGHT, SpaceStatus.NONE]) {
    data().setStatus(status);
    page?.showView(true);
    await event.stage.seconds(3);
    await press(page, 'sky_note');
    expect([page?.isViewVisible, book.isViewVisible]).toEqual([true, true]);
    book.hideView();
    page?.hideView();
    await event.stage.seconds(2);
  }
  // Checked after both rounds, so it covers the status of a waiting player and the status NONE.
  expect(join).not.toHaveBeenCalled();
});

// Compares the medals on the clouds with those on the balloons, which must follow the same order.
it('shows the rank of each balloon, and the reward for this rank on the cloud above it', async () => {
  Object.assign(data(), { status: SpaceStatus.FIGHTING, currentScore: 5 });
  // The values are 5 for the player and 6, 7, 8 and 9 for a, b, c and d. So d is first, c second,
  // b third, a fourth and the player fifth.
  const players = ['me', 'a', 'b', 'c', 'd'].map((userId, i) => make(RankEntrySchema, { userId, value: 5 + i }));
  vi.spyOn(rules.match, 'updatePlayers').mockImplementation(async () => {
    rules.match.sortPlayers(players);
    return true;
  });
  page?.showView();
  await event.stage.seconds(4);
  const medal = (name: string) => node(page, name)?.getComponent(Sprite)?.spriteFrame?.name;
  // Ranks from the first cloud to the last. The player's balloon comes first, then the others in descending order of
  // their IDs.
  const places = [5, 1, 2, 3, 4];
  // The player's balloon is at the first cloud with rank 5, followed by d, c, b and a with the
  // ranks 1 to 4.
  expect([1, 2, 3, 4, 5].map((cloud) => medal(`medal_${cloud}`))).toEqual(places.map((place) => `medal_${place}`));
  const racers = node(page, 'players')?.children ?? [];
  expect(racers.map((racer) => racer.find('rank')?.getComponent(Sprite)?.spriteFrame?.name)).toEqual(
    places.map((place) => `medal_${place}`),
  );
  const told = vi.spyOn(BoxDetailView.prototype, 'showReward');
  await press(page, 'spacebox_1');
  // The first cloud belongs to rank 5, whose reward has the index 4.
  expect(told.mock.calls[0]?.[0]).toBe(rules.stage?.rankGift[4]);
});

// Follows a finished task from the refresh to its pop-up window and on to the notebook.
it('shows the finished tasks once, and then opens the notebook', async () => {
  const notes = event.stage.controller(SkyTaskController);
  const book = event.stage.controller(SkyTaskViewController);
  const pop = event.stage.controller(SkyTaskCompletePopViewController);
  const told = vi.mocked(requestMatch);
  // Builds a server answer with the given number of races and no task IDs.
  const answer = (races: number) => ({
    code: EnErrorCode.CODE_SUCCESS,
    content: make(NsGetReceivedTasksSkySchema, {
      taskCount: [{ taskType: SkyTaskType.COUNT, countList: [races], taskIds: [] }],
    }),
  });
  // The first answer reports no races, so the page must open without bringing up the notebook.
  told.mockResolvedValue(answer(0));
  await notes.refresh();
  page?.showView();
  await event.stage.seconds(4);
  expect(book.isViewVisible).toBe(false);
  told.mockResolvedValue(answer(1));
  // Pretends that a reward of the race is waiting, which has to hold the pop-up back.
  const prizes = vi.spyOn(rules, 'hasRewardReceive').mockReturnValue(true);
  await notes.refresh();
  await event.stage.seconds(1);
  // No window opens while a reward of the race is unclaimed.
  expect(pop.isViewVisible).toBe(false);
  prizes.mockReturnValue(false);
  // Nothing else changes after the reward is gone, so this event gives the page the occasion to
  // check again.
  rules.eventManager?.dispatchEvent(rules.events.statusChange, rules.status);
  await event.stage.seconds(1);
  expect(pop.isViewVisible).toBe(true);
  await event.stage.seconds(5);
  // The notebook follows the pop-up without a tap, and the record remembers that it was shown.
  expect([book.isViewVisible, data().taskAutoShow]).toEqual([true, true]);
});

// Covers the case in which the player left the wish window before finishing the wish.
it('opens an unfinished wish from the notebook, even without meteor pieces', async () => {
  event.stage.controller(SkyTaskController);
  const book = event.stage.controller(SkyTaskViewController);
  // A bundle ID in the record is what makes a wish count as open.
  Object.assign(data(), { wishPropId: '1246021', isParticipated: true });
  book.showView();
  await event.stage.seconds(2);
  await press(book, 'wish');
  // The notebook must be hidden before the wish window is shown, so both are compared.
  expect([book.isViewVisible, wish?.isViewVisible]).toEqual([false, true]);
});

// Claims a task through its button and checks the rewards handed to the animation.
it('animates all rewards of a task', async () => {
  const notes = event.stage.controller(SkyTaskController);
  const book = event.stage.controller(SkyTaskViewController);
  // This answer has to leave at least one task due, because `press` fails if no "take" button is
  // visible.
  const taskCount = [{ taskType: SkyTaskType.COUNT, countList: [4], taskIds: [1, 2, 3] }];
  vi.mocked(requestMatch).mockResolvedValue({
    code: EnErrorCode.CODE_SUCCESS,
    content: make(NsGetReceivedTasksSkySchema, { taskCount }),
  });
  await notes.refresh();
  // The commit succeeds without a server, so the claim goes on to its animations.
  vi.spyOn(notes, 'commit').mockResolvedValue(true);
  // Records the calls without playing anything.
  const flown = vi.spyOn(FunctionsUtils, 'playGetRewardAnimation').mockReturnValue();
  book.showView();
  await event.stage.seconds(2);
  await press(book, 'take');
  // Looks for a power reward of 5 among the calls. Other rewards may be there as well.
  expect(flown.mock.calls.map(([reward]) => [reward?.type, reward?.amount])).toContainEqual([
    EnRewardType.REWARD_TYPE_POWER,
    5,
  ]);
});

// The wish is open without a chosen star when time runs out.
it('closes the wish window when the event ends', async () => {
  data().wishPropId = '1246021';
  data().isParticipated = true;
  wish?.showView();
  await event.stage.seconds(2);
  expect(wish?.isViewVisible).toBe(true);
  // Moves the clock past the end of the event. The following seconds give the window time to
  // close.
  await event.at(73);
  await event.stage.seconds(3);
  // The window closes and the wish itself is ended in the record too.
  expect([rules.wish.isOpen, wish?.isViewVisible]).toEqual([false, false]);
});

// Replaces the two answers about the schedule, so that the event is online but cannot be played
// yet.
it('opens the countdown to the event if the player comes too early', async () => {
  vi.spyOn(Activity.prototype, 'isOpenCanPlay').mockReturnValue(false);
  vi.spyOn(Activity.prototype, 'isOnlineButNotOpen').mockReturnValue(true);
  const Invitation = classByName('SkyOpenViewController') as NewClass<BaseViewController>;
  const invitation = event.stage.controller(Invitation);
  page?.showView();
  await event.stage.seconds(2);
  // The page gives way to the opening page, which shows its countdown layer.
  expect([page?.isViewVisible, node(invitation, 'soon_layer')?.activeInHierarchy]).toEqual([false, true]);
});

// Plays a purchase whose delivery comes later than its payment, and tries to end the wish in
// between.
it('ends a wish only when the bought stars have arrived', async () => {
  vi.spyOn(PlayerManager, 'upload').mockResolvedValue(true);
  SDKManager.Pay.serverPayFlag = true;
  // Reports a successful payment at once, but delivers nothing. The delivery is played by hand
  // further down.
  vi.spyOn(SDKManager.Pay, 'pay').mockImplementation((_order, end) => end(PayFailCode.None));
  data().wishPropId = '1246021';
  wish?.showView();
  await event.stage.seconds(2);
  await press(wish, 'star_1');
  // Taken before the purchase, because delivered rewards are accepted only if their types and
  // amounts match what is for sale.
  const stars = rules.wish.rewardsForSale;
  await press(wish, 'buy_btn');
  await press(wish, 'cancel_btn');
  // The payment is at most a few seconds old, well below the limit of 60, so the button only shows
  // a tip and the wish goes on.
  expect([rules.wish.isOpen, wish?.isViewVisible]).toEqual([true, true]);
  // Delivers the stars. The wish now has more than one kept reward, so the next call ends it
  // without waiting for the limit.
  rules.wish.keepBought(stars);
  (wish as SkyWishViewController).showBoughtRewards(stars);
  await event.stage.seconds(2);
  expect([rules.wish.isOpen, wish?.isViewVisible]).toEqual([false, false]);
});

// Chooses a star, leaves, comes back, and tries to end the wish first without and then with a
// successful upload.
it('opens an unfinished wish again, and ends it only if the server has seen the chosen star', async () => {
  const upload = vi.spyOn(PlayerManager, 'upload').mockResolvedValue(false);
  const reports = new Map<string, unknown>();
  eventTracked.attach('test', (name, parameters) => void reports.set(name, parameters));
  data().wishPropId = '1246021';
  page?.showView();
  await event.stage.seconds(4);
  // Only the page was opened, so this press also proves that the page brings up the unfinished
  // wish by itself.
  await press(wish, 'star_1');
  // Slot 1 of this bundle holds diamonds, and the report names the chosen reward by its type.
  expect(reports.get('skynote_select_wish')).toEqual({ wish_type: 'diamond', debris_num: 0 });
  wish?.hideView();
  await event.stage.seconds(2);
  // Read after the choice, so the difference at the end covers only the closing of the wish.
  const before = diamonds();
  wish?.showView();
  await event.stage.seconds(2);
  // The choice survives closing the window. The kept star has its tag, and the star in slot 0 does
  // not.
  expect([node(wish, 'tag_1')?.active, node(wish, 'tag_0')?.active]).toEqual([true, false]);
  await press(wish, 'cancel_btn');
  // The upload failed, so the wish must stay open and its window visible.
  expect([rules.wish.isOpen, wish?.isViewVisible]).toEqual([true, true]);
  const spinner = event.stage.entry.getManager(LoadingManager);
  // The upload succeeds only if the spinner is already showing, which checks that it appears
  // before the upload starts.
  upload.mockImplementation(async () => spinner?.isLoading === true);
  await press(wish, 'cancel_btn');
  // The number of diamonds is unchanged, because the client only shows the chosen star and the
  // server grants it. The spinner must be gone as well.
  expect([diamonds() - before, rules.wish.isOpen, wish?.isViewVisible, spinner?.isLoading]).toEqual([
    0,
    false,
    false,
    false,
  ]);
});
