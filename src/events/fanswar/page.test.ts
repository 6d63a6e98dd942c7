/*
 * Plays the event through its windows on a test stage: the tests press buttons by node name, let
 * simulated seconds pass, and then compare the saved record with what is visible. Each test gets a
 * fresh event and fetches the four page controllers from its stage. The view modules are imported
 * for their side effects, as the tests never use a name from them. Most waits leave room for a
 * search, an animation or an automatic window, so a change of those durations can fail a test
 * although the rules are unchanged.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import { BoardController } from '#board/registry/BoardController';
import { Label } from '#engine/components/Label';
import { engine } from '#engine/Engine';
import type { BaseViewController } from '#framework/views/BaseViewController';
import '#framework/views/ViewAnimators';
import { FansWarController, PlayerStatus } from './FansWarController';
import './FansWarMatchView';
import { FansWarMatchViewController } from './FansWarMatchViewController';
import './FansWarOpenView';
import { FansWarOpenViewController } from './FansWarOpenViewController';
import './FansWarOverView';
import { splitAt } from './FansBar';
import { FansWarOverViewController } from './FansWarOverViewController';
import { screenPositionOf } from './perspective';
import './WalkOfFameView';
import { WalkOfFameViewController } from './WalkOfFameViewController';

let event: OpenEvent<FansWarController>;
let rules: FansWarController;
/**
 * Starts as an empty list, so each controller has the type `| undefined` and is read with `?.`.
 */
let [page, opening, over, road]: readonly BaseViewController[] = [];
const data = () => rules.record ?? expect.fail();
const node = (of: BaseViewController | undefined, name: string) => of?.getView()?.boundNode.find(name);
const text = (of: BaseViewController | undefined, name: string) => node(of, name)?.getComponent(Label)?.text;
/**
 * Emitting the click on the node does not depend on what the player could reach, so the node must
 * first prove to be active together with all its parents.
 */
const press = async (of: BaseViewController | undefined, name: string, seconds = 2) => {
  expect(node(of, name)?.activeInHierarchy).toBe(true);
  node(of, name)?.emit('click');
  await event.stage.seconds(seconds);
};
/**
 * A mask that stays active after the windows have closed would still cover the page, so several
 * tests end by checking it.
 */
const isMasked = () => engine.root.find('topUIContainer')?.find('mask')?.activeInHierarchy ?? false;

beforeEach(() => {
  event = openEvent(FansWarController, { startsRules: true });
  rules = event.rules;
  const types = [
    FansWarMatchViewController,
    FansWarOpenViewController,
    FansWarOverViewController,
    WalkOfFameViewController,
  ] as const;
  [page, opening, over, road] = types.map((type) => event.stage.controller<BaseViewController>(type));
});

// Removes the spies on the board and on the touches, which would otherwise stay in place for the
// next test.
afterEach(() => vi.restoreAllMocks());

it('leads from the choice of a character to a won round and the first title', async () => {
  page?.showView();
  await event.stage.seconds(2);
  await press(opening, 'left_arrow');
  await press(opening, 'go');
  expect([data().characterId, data().isParticipated, node(page, 'matching_panel')?.active]).toEqual(['3', true, true]);
  await event.stage.seconds(5);
  expect([rules.curPlayerStatus, node(page, 'fighting_panel')?.active]).toEqual([PlayerStatus.FIGHTING, true]);
  const { fansCount = 0, rewardFans = 0 } = rules.round ?? {};
  // Far more merges than the round has fans. The opponent has none yet, so the player gets the
  // whole `fansCount`, and the bonus `rewardFans` is added when the round ends.
  rules.addUserScore(1000);
  await event.stage.seconds(6);
  expect(text(over, 'label')).toMatch(/^superstar_end_text_\d+$/);
  await press(over, 'go_btn', 6);
  expect([data().accumScore, data().winRounds, data().rewardLevel]).toEqual([fansCount + rewardFans, 1, 1]);
  expect([road?.isViewVisible, isMasked()]).toEqual([true, false]);
  await press(road, 'back_btn');
  // The next search takes a random time, so it may or may not have found an opponent by now. Both
  // states are right.
  expect([rules.isMatching || rules.curPlayerStatus === PlayerStatus.FIGHTING, page?.isViewVisible]).toEqual([
    true,
    true,
  ]);
});

// The four delays close the page at different moments after the last fan is won. Wherever the
// sequence is interrupted, the bonus and the win must be counted exactly once, and no mask may
// remain.
it.each([0.5, 2, 4, 8])(
  'ends a round only once if the page closes %f seconds after the round is complete',
  async (seconds) => {
    rules.join();
    rules.beginMatch();
    await event.stage.seconds(6);
    page?.showView();
    await event.stage.seconds(2);
    // Read before the round ends, because `rules.round` may be a different round afterwards.
    const { fansCount = 0, rewardFans = 0 } = rules.round ?? {};
    rules.addUserScore(1000);
    await event.stage.seconds(seconds);
    page?.hideView();
    over?.hideView();
    await event.stage.seconds(3);
    page?.showView();
    await event.stage.seconds(6);
    over?.hideView();
    await event.stage.seconds(8);
    expect([data().accumScore, data().winRounds, isMasked()]).toEqual([fansCount + rewardFans, 1, false]);
  },
);

it('ends a round that the opponent has completed during the celebration of a title', async () => {
  rules.join();
  rules.beginMatch();
  await event.stage.seconds(6);
  page?.showView();
  await event.stage.seconds(2);
  // Puts the total exactly on the threshold of the next title, so that the following gain starts
  // its celebration.
  data().accumScore = rules.nextTitle.fansCount;
  rules.addUserScore();
  await event.stage.seconds(0.4);
  // Gives the opponent the rest of the round's fans while the celebration is still running. The
  // road must come first, and the result window must wait until the road is closed.
  rules.addAIScore(1000);
  await event.stage.seconds(3);
  expect([road?.isViewVisible, over?.isViewVisible]).toEqual([true, false]);
  await press(road, 'back_btn', 4);
  expect(over?.isViewVisible).toBe(true);
  await press(over, 'go_btn');
  expect([data().curRoundAiScore, rules.isMatching, isMasked()]).toEqual([0, true, false]);
});

it('opens on the board when a round is complete, but not while the player touches the screen', async () => {
  vi.spyOn(BoardController, 'inTabBoardView').mockReturnValue(true);
  // Simulates a finger that rests on the screen. The complete round must not open the page over
  // the board until the finger is lifted.
  const finger = vi.spyOn(engine.touches, 'isTouched', 'get').mockReturnValue(true);
  rules.join();
  rules.beginMatch();
  await event.stage.seconds(6);
  rules.addUserScore(1000);
  await event.stage.seconds(4);
  expect(page?.isViewVisible).toBe(false);
  finger.mockReturnValue(false);
  await event.stage.seconds(2);
  expect(page?.isViewVisible).toBe(true);
});

it('shows distant titles smaller and higher, and hides titles behind the player', () => {
  const spots = [1, 2, 5, 8].map((place) => screenPositionOf(place, 0));
  // The second `map` creates its own array, so sorting it does not reorder the heights it is
  // compared with.
  expect(spots.map((spot) => spot?.height)).toEqual(spots.map((spot) => spot?.height).sort((a = 0, b = 0) => a - b));
  // Place 8 is 7 titles away, which gives the scale 1 / (1 + 0.28 * 7), about 0.34. After walking
  // 600, which is 2 titles, place 1 is at distance -2. This is below the limit of -0.3, so the
  // result is undefined.
  expect([spots[0]?.scale, (spots[3]?.scale ?? 1) < 0.4, screenPositionOf(1, 600)]).toEqual([1, true, undefined]);
  // Without any fans on either side, the bar is split in the middle instead of dividing by zero.
  expect(splitAt({ player: 0, opponent: 0 })).toBe(0.5);
});
