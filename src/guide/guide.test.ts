/*
 * Drives the tutorial system on a headless stage. A test writes small `GuideModel` rows, starts
 * one through `guides`, `startGuide` or `GuideTrigger`, advances the stage's time, sends touches,
 * and then compares the running step and the overlay's visibility. The targets and actions that
 * the rows name are registered under string names, some here at module level and some inside the
 * tests. `start` builds a new stage, guide manager and overlay before each test, but `moving`,
 * `aside`, `handedOut` and the registrations at module level outlive a test, so a test that
 * depends on them has to set them itself or know their state.
 */
import { create, type MessageInitShape } from '@bufbuild/protobuf';
import { beforeEach, expect, it, vi } from 'vitest';
import { isPlayerBusy } from '#board/boardMoments';
import { BoardController } from '#board/registry/BoardController';
import { GameBoardView } from '#board/screen/GameBoardView';
import { startGuide } from '#common/guides';
import { GuideModel, PackModel } from '#config/generated/models';
import tutorialView from '#content/prefabs/gameassets/-views/tutorial/tutorial_view';
import { PlayerManager } from '#data/PlayerManager';
import { fillSaveTables, fillTable } from '#data/testing/testTables';
import { Button, CLICK } from '#engine/components/Button';
import { engine } from '#engine/Engine';
import { inspection } from '#engine/inspection';
import { Circle, Rect } from '#engine/math';
import { Node } from '#engine/Node';
import { TouchEvent } from '#engine/Touches';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { BaseController } from '#framework/classes/BaseController';
import { BaseManager } from '#framework/classes/BaseManager';
import { registerClass } from '#framework/classes/registry';
import { BoardType } from '#framework/constants/BoardType';
import { ViewLayer } from '#framework/constants/FrameworkDefine';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { TickManager } from '#framework/time/TickManager';
import { delayPromise } from '#framework/utils/GameUtils';
import { Stage } from '#hosts/headless/Stage';
import { RoomInfoProvider } from '#rooms/config/RoomInfoProvider';
import { SceneHelper } from '#rooms/config/SceneHelper';
import * as pb from '#schema/pb';
import { BaseTask } from '#tasks/orders/BaseTask';
import { GoNextAction } from './actions';
import { BaseGuideLocation } from './BaseGuideLocation';
import { isNew } from './conditions';
import { GuideManager } from './GuideManager';
import { GuideTrigger } from './GuideTrigger';
import { registerGuide } from './registerGuide';
import { registerLocation } from './registerLocation';
import { registerStep } from './registerStep';
import { TutorialOption } from './TutorialParams';
import { TutorialViewController } from './TutorialViewController';
import './TutorialView';
import { ViewManager } from '#framework/views/ViewManager';
import '#framework/views/ViewAnimators';

const { Star } = ResourceType;
/**
 * Covers x and y from 100 to 180, so `INSIDE` at 140, 140 is its centre, and `touch()` without an
 * argument hits it.
 */
const BUTTON = new Rect(100, 100, 80, 80);
const INSIDE = { x: 140, y: 140 };

// Rows refer to this target as `TestButton`, without the ending `Location`. Actions work the same
// way: a row's `GoNext` or `TestBreak` leaves out the ending `Action`.
registerClass('TestButtonLocation')(
  class extends BaseGuideLocation {
    shape = () => BUTTON;
  },
);
registerClass('TestCircleLocation')(
  class extends BaseGuideLocation {
    /**
     * Far away from `INSIDE`: with the centre at 400, 900 and a radius of 40, a default touch
     * misses it by more than 700 units. Tests use this to tell a touch on the target from a touch
     * anywhere.
     */
    shape = () => new Circle(400, 900, 40);
  },
);
/**
 * Read again on each call of `shape`, so a test moves the target by assigning a new rectangle and
 * removes it by assigning undefined. `start` does not reset it.
 */
let moving: Rect | undefined;
registerClass('TestMovingLocation')(
  class extends BaseGuideLocation {
    shape = () => moving;
  },
);
registerClass('TestLostLocation')(
  class extends BaseGuideLocation {
    shape = () => undefined;
  },
);
registerClass('TestBrokenLocation')(
  class extends BaseGuideLocation {
    shape(): Rect {
      // Throws instead of returning undefined, so that an error during measuring is tested
      // separately from a target that is not there.
      throw new Error('This target breaks.');
    }
  },
);
registerClass('TestBreakAction')(
  class extends GoNextAction {
    override async onExecute(): Promise<void> {
      // In an async method this becomes a rejected promise, not an exception at the call.
      throw new Error('This step breaks.');
    }
  },
);

@registerClass('StoreViewController')
class StoreViewController extends BaseController {}

@registerClass('RoomViewController')
class FinishedRoom extends BaseController {
  /**
   * Both flags together describe a room whose last object is built while its progress is still
   * being shown. The store test clears only this one to reach the state after the celebration.
   */
  isInRoomBuildProgress = true;
  isRoomObjectAllBuilt = true;
}

/**
 * Spans x from -300 to -220, so it lies completely to the left of the screen's edge at 0.
 */
const BEYOND = new Rect(-300, 100, 80, 80);
/**
 * Changed by `scrollToTarget` below and not set back by `start`. Only one test can therefore
 * observe the change from `BEYOND` to `BUTTON`.
 */
let aside = BEYOND;
registerLocation('TestAside', () => aside, {
  scrollToTarget: async () => {
    aside = BUTTON;
  },
});
// The same place as the initial `aside`, but without `scrollToTarget`, so nothing can bring it
// into view.
registerLocation('TestBeyond', () => BEYOND);

/**
 * Collects the step numbers across tests. A test that compares the whole list needs it to be empty
 * at its start, which is why a later one sets the length to 0.
 */
const handedOut: number[] = [];
@registerClass('ClickSandClockViewController')
class SandClocks extends StoreViewController {
  /**
   * Records the number at the end of the action's name: `SandClock_1` arrives here as 1.
   */
  executeGuide = (step: number) => handedOut.push(step);
}

const NPC = 16;
/**
 * A complete step with defaults. `fields` is spread last, so it wins over them: `row('1', { next:
 * '2' })` continues with step 2, whereas the default `'0'` ends the tutorial. Without `force` the
 * row is a hint, which gives way to windows and to more important tutorials.
 */
const row = (id: string, fields: Partial<GuideModel>): Partial<GuideModel> => ({
  id,
  display: [NPC],
  action: ['GoNext'],
  next: '0',
  ...fields,
});

let stage: Stage;
let guides: GuideManager;
let overlay: TutorialViewController;

/**
 * The ID of the current step's row, not the name of its tutorial, or undefined if none is running.
 * It changes from `'210001'` to `'2'` within one tutorial.
 */
const running = () => inspection.state().guide;
/**
 * Throws if there is no save, so that a test which prepares the player's level or finished
 * tutorials can't silently change nothing.
 */
const player = () => {
  const data = PlayerManager.instance?.userData.playerData;
  if (!data) throw new Error('There is no save.');
  return data;
};

/**
 * Holds the finger down for two frames, releases it, and then lets two seconds pass so that the
 * action and the change to the next step can finish. These two seconds count towards the waiting
 * times of the tests.
 */
async function touch(location = INSIDE): Promise<void> {
  const now = { id: 0, location, screen: location };
  engine.touches.start(now);
  await stage.frames(2);
  engine.touches.end(now);
  await stage.seconds(2);
}

/**
 * Builds the game for one test. The save and the tables are in place before the managers are
 * added, so that the managers find them when they start. Without `data`, `latestUserData` becomes
 * undefined, which also removes the save of an earlier test.
 */
function start(data?: MessageInitShape<typeof pb.UserDataSchema>): void {
  stage = new Stage();
  PlayerManager.latestUserData = data && create(pb.NsUserDataSchema, { version: 2, data });
  fillSaveTables();
  fillTable(PackModel, []);
  // Enough for `checkRookieGuide` to have a step to start. Tests with other steps fill the table
  // again.
  fillTable(GuideModel, [row('210001', { force: true })]);
  stage.prefab('gameassets/-views/tutorial/tutorial_view', tutorialView);
  stage.entry.addManager(PlayerManager);
  guides = stage.entry.addManager(GuideManager);
  overlay = stage.controller(TutorialViewController);
}

// The arrow function matters: Vitest passes its test context to the hook, and `start` would take
// that for save data if it were passed directly.
beforeEach(() => start());

// The unknown target and the unknown action come first in their lists, so the valid ones behind
// them have to be found as well. Step 2 has no target, so the second touch counts wherever it
// lands. Its next ID `'0'` then ends the tutorial and marks the beginner's part as over.
it('shows one step after another, ignores unknown targets and actions, and closes the overlay at the end', async () => {
  fillTable(GuideModel, [
    row('210001', { force: true, next: '2', locations: ['TestGone_1', 'TestButton'], action: ['TestGone', 'GoNext'] }),
    row('2', { force: true, next: '3' }),
  ]);
  expect(GuideTrigger.checkRookieGuide()).toBe(true);
  await stage.seconds(1);
  expect(running()).toBe('210001');
  await touch();
  expect(running()).toBe('2');
  expect(overlay.isViewVisible).toBe(true);
  await touch();
  expect(running()).toBeUndefined();
  expect(overlay.isViewVisible).toBe(false);
  expect(player().noviceGuideOver).toBe(true);
});

// Each row runs four cases: two ways to be covered, each for a hint and for a forced tutorial.
// With 0 seconds the cover arrives before the overlay had time to appear.
it.each([
  ['shows', 1],
  ['is about to appear', 0],
])('ends a hint that %s when a window or the menu opens, but not a forced tutorial', async (_, seconds) => {
  let isCovered = false;
  const opens = vi.spyOn(ViewManager.prototype, 'showingMaskCount', 'get');
  // Both covers read `isCovered` when they are asked, so a test case can start uncovered and be
  // covered later without installing anything new.
  const covers = [
    () => opens.mockImplementation(() => (isCovered ? 1 : 0)),
    () => isPlayerBusy.attach('test', () => isCovered),
  ];
  for (const cover of covers) {
    cover();
    for (const force of [false, true]) {
      isCovered = false;
      fillTable(GuideModel, [row('1', { force, locations: ['TestButton'] })]);
      guides.executeGuideById('1');
      await stage.seconds(seconds);
      expect(running()).toBe('1');
      isCovered = true;
      await stage.seconds(1);
      expect(running()).toBe(force ? '1' : undefined);
      // The forced tutorial is still running here. It has to end before the next case, because a
      // running forced tutorial can't be replaced.
      guides.finishGuideById('1');
    }
    // Brings back the real count after the first cover, so that in the second round only
    // `isPlayerBusy` reports something.
    opens.mockRestore();
  }
  // `isPlayerBusy` belongs to its module and not to the stage, and `isCovered` is still true after
  // the last case. Without this, the later tests would run with a busy player.
  isPlayerBusy.detach('test');
});

// The first touch at 140, 140 misses the target at 500, 900, so step 1 stays. Once the target has
// moved to `BUTTON`, the same touch hits it and leads to step 2, which then loses its target.
it('follows its target, and ends when the target disappears', async () => {
  moving = new Rect(500, 900, 80, 80);
  const fields = { force: true, locations: ['TestMoving'], action: ['HideView_None'] };
  fillTable(GuideModel, [row('1', { ...fields, next: '2' }), row('2', fields)]);
  guides.executeGuideById('1');
  await stage.seconds(1);
  await touch();
  expect(running()).toBe('1');
  moving = BUTTON;
  await stage.seconds(0.3);
  await touch();
  expect(running()).toBe('2');
  moving = undefined;
  await stage.seconds(4);
  expect([running(), overlay.isViewVisible]).toEqual([undefined, false]);
});

// Runs the same step twice, without and with the option `Click`. The touch at the end of each
// round finishes the step, so that the second round can start with the same ID.
it('tells the player to tap anywhere if no hand points at a target', async () => {
  const seen: unknown[] = [];
  for (const display of [[NPC], [NPC, TutorialOption.Click]]) {
    fillTable(GuideModel, [row('1', { force: true, overlay: true, display, locations: ['TestButton'] })]);
    guides.executeGuideById('1');
    await stage.seconds(2);
    seen.push(overlay.getView()?.getNodeWithName('go_on')?.activeInHierarchy);
    await touch();
  }
  expect(seen).toEqual([true, false]);
});

// Uses a real node as the target instead of a fixed rectangle, because only a node can be
// deactivated. It gets a size so that there is an area to point at.
it('hides a hint together with its target', async () => {
  const button = new Node('button');
  button.size = { width: 80, height: 80 };
  stage.entry.viewContainerForLayer(ViewLayer.Content).addChild(button);
  registerLocation('TestSeen', () => button);
  fillTable(GuideModel, [row('1', { display: [TutorialOption.Click], locations: ['TestSeen'] })]);
  guides.executeGuideById('1');
  await stage.seconds(1);
  expect([running(), overlay.isViewVisible]).toEqual(['1', true]);
  button.active = false;
  await stage.seconds(0.5);
  expect([running(), overlay.isViewVisible]).toEqual([undefined, false]);
});

it('grants a sand clock at the start of the step, and ends the step after a touch anywhere', async () => {
  stage.entry.addController(SandClocks);
  fillTable(GuideModel, [row('1', { force: true, locations: ['TestCircle'], action: ['SandClock_1'] })]);
  guides.executeGuideById('1');
  // Checked without waiting: the clock has to be granted during the call itself, before the
  // overlay appears. The comparison after the touch shows that ending the step does not grant a
  // second one.
  expect(handedOut).toEqual([1]);
  await stage.seconds(1);
  await touch();
  expect([handedOut, running()]).toEqual([[1], undefined]);
});

it("runs a tutorial whose target and action come from a feature's view", async () => {
  let isOpen = false;
  // `startGuide` finds this under `checkTestFairGuide`, which shares the stem `TestFair` with the
  // registered name. The condition gives false while the fair is closed, true once it is open, and
  // false again after the tutorial has run.
  registerGuide('TestFairChecker', '1', (name) => isOpen && !guides.isGuideCheckerExecuted(name));
  registerLocation('TestFairDoor');
  registerStep('TestFairEnter', undefined, { acceptsAnyTouch: true });
  const entered: unknown[] = [];
  // The target and the action were registered above without a shape or a function. The feature
  // supplies them here under the full names with `Location` and `Action`, and the delegate
  // receives that full name as its argument.
  guides.registerGuideDataSource('TestFairDoorLocation', { shape: () => new Circle(400, 900, 40) });
  guides.registerGuideDelegate('TestFairEnterAction', { execute: async (name) => entered.push(name) });
  fillTable(GuideModel, [row('1', { locations: ['TestFairDoor'], action: ['TestFairEnter'] })]);
  expect(startGuide('checkTestFairGuide')).toBe(false);
  isOpen = true;
  expect(startGuide('checkTestFairGuide')).toBe(true);
  await stage.seconds(1);
  expect([guides.isRunning('TestFairChecker'), guides.isRunning('RookieChecker')]).toEqual([true, false]);
  await touch();
  expect([entered, running()]).toEqual([['TestFairEnterAction'], undefined]);
  expect(startGuide('checkTestFairGuide')).toBe(false);
});

it('points at a complete order only on the board that it belongs to', () => {
  // Creates an order without running the constructor of `BaseTask` and replaces the two methods
  // that matter. Both orders count as complete, so only `canTake` can make the difference.
  const completeOrder = (canTake: boolean): BaseTask =>
    Object.assign(Object.create(BaseTask.prototype), { canTake: () => canTake, checkTaskComplete: () => true });
  const ready = completeOrder(true);
  // A complete order that can't be handed in, for example because its cup has ended.
  const ended = completeOrder(false);
  @registerClass('TaskManager')
  class Orders extends BaseManager {
    /**
     * The main board gets the order that can be handed in, the cup board the other one. If the
     * checker asked for the orders of the wrong board, the two results would be swapped or equal.
     */
    getAllDoingTasks = (on: BoardType) => [on === BoardType.MAIN ? ready : ended];
  }
  stage.entry.addManager(Orders);
  // These mocks sit on the class itself and would survive a new stage, so the test restores them
  // at its end.
  vi.spyOn(BoardController, 'isTabBoardViewTop').mockReturnValue(true);
  vi.spyOn(BoardController, 'getCurBoard').mockReturnValue(Object.create(GameBoardView.prototype));
  const board = vi.spyOn(BoardController, 'curBoardType', 'get');
  const speaks = [BoardType.MAIN, BoardType.CUP].map((type) => {
    board.mockReturnValue(type);
    return guides.isCheckerSatisfied('CompleteTaskChecker');
  });
  expect(speaks).toEqual([true, false]);
  vi.restoreAllMocks();
});

it('explains the warehouse only on the main board', () => {
  vi.spyOn(BoardController, 'isTabBoardViewTop').mockReturnValue(true);
  // The board is full and has a suitable cell in both rounds, so that the type of the board alone
  // decides the result.
  const full = { isBoardFull: true, guides: { anyNormalGridExceptProduceItem: () => ({}) } };
  vi.spyOn(BoardController, 'getCurBoard').mockReturnValue(full as unknown as GameBoardView);
  const board = vi.spyOn(BoardController, 'curBoardType', 'get');
  const speaks = [BoardType.MAIN, BoardType.CUP].map((type) => {
    board.mockReturnValue(type);
    return guides.isCheckerSatisfied('WareHouseChecker');
  });
  expect(speaks).toEqual([true, false]);
  vi.restoreAllMocks();
});

it('can start again if its target was missing: when the target is visible, or after some hours', async () => {
  registerGuide('TestLateChecker', '1', isNew);
  fillTable(GuideModel, [row('1', { force: true, locations: ['TestMoving'] })]);
  moving = undefined;
  // Gives the tutorial four seconds after the attempt, which is enough to end a step whose target
  // does not appear. The pair tells a refused start, `[false, undefined]`, from one that began and
  // gave up, `[true, undefined]`.
  const offer = async () => {
    const hasStarted = startGuide('TestLateChecker');
    await stage.seconds(4);
    return [hasStarted, running()];
  };
  expect(await offer()).toEqual([true, undefined]);
  expect(await offer()).toEqual([false, undefined]);
  // Moves the clock five hours ahead, since the timestamp counts seconds. The attempt after this
  // uses up the new chance, so the next success, without another jump in time, comes only from the
  // visible target.
  TickManager.syncTimestamp(TickManager.timestamp + 5 * 3600);
  expect(await offer()).toEqual([true, undefined]);
  moving = BUTTON;
  expect(await offer()).toEqual([true, '1']);
  await touch();
  expect(await offer()).toEqual([false, undefined]);
});

it('can start again after some hours if its overlay could not be loaded', async () => {
  registerGuide('TestUnseenChecker', '1', isNew);
  fillTable(GuideModel, [row('1', { force: true, locations: ['TestButton'] })]);
  // Withholds the overlay's prefab until the returned function is called. The target itself is
  // available, so the overlay is the only reason for the failure.
  const deliver = stage.makeUnavailable('gameassets/-views/tutorial/tutorial_view');
  expect(startGuide('TestUnseenChecker')).toBe(true);
  await stage.seconds(4);
  expect(running()).toBeUndefined();
  deliver();
  TickManager.syncTimestamp(TickManager.timestamp + 5 * 3600);
  expect(startGuide('TestUnseenChecker')).toBe(true);
  await stage.seconds(4);
  expect([running(), overlay.isViewVisible]).toEqual(['1', true]);
});

it('grants its gift only once, even if the player has not seen the first start', async () => {
  stage.entry.addController(SandClocks);
  // Empties the array in place, because `SandClocks` keeps adding to this same array.
  handedOut.length = 0;
  registerGuide('TestGivingChecker', '1', isNew);
  fillTable(GuideModel, [row('1', { force: true, locations: ['TestButton'], action: ['SandClock_1'] })]);
  const deliver = stage.makeUnavailable('gameassets/-views/tutorial/tutorial_view');
  for (const isSeen of [false, true]) {
    if (isSeen) deliver();
    expect(startGuide('TestGivingChecker')).toBe(true);
    await stage.seconds(4);
    // The first round ends unseen but has already granted the clock. The second shows the step,
    // and the list is still `[1]`: the gift was not repeated.
    expect([running(), handedOut]).toEqual([isSeen ? '1' : undefined, [1]]);
    // Without this jump the tutorial would still count as started in the second round, and
    // `startGuide` would return false.
    TickManager.syncTimestamp(TickManager.timestamp + 5 * 3600);
  }
});

it.each([
  { clock: 'is among the received items', waiting: '10291', lies: false, first: '220140' },
  { clock: 'is on the board', waiting: '10001', lies: true, first: '220142' },
  { clock: 'was used', waiting: '', lies: false, first: undefined },
])('finds the right step for a granted sand clock that $clock', ({ waiting, lies, first }) => {
  // The save lists the tutorial as started, while the mock below reports it as not executed. The
  // checker can therefore be asked again and has to choose the step by where the clock is now.
  player().finishGuides.add('SandClockGuideChecker');
  vi.spyOn(guides, 'isGuideCheckerExecuted').mockReturnValue(false);
  vi.spyOn(BoardController, 'isTabBoardViewTop').mockReturnValue(true);
  const view = { hasItemIdInBoard: () => lies } as unknown as GameBoardView;
  vi.spyOn(BoardController, 'getCurBoard').mockReturnValue(view);
  const { unclaimedItemData } = PlayerManager.instance?.userData.unclaimedData ?? expect.fail();
  vi.spyOn(unclaimedItemData, 'firstItemId', 'get').mockReturnValue(waiting);
  fillTable(GuideModel, [row('220140', {}), row('220142', {})]);
  // The elements are evaluated from left to right, so `running()` already sees the result of
  // `startGuide`. If no step fits, the start has to be refused, not just end early.
  expect([startGuide('checkSankClockGuide'), running()]).toEqual([first !== undefined, first]);
  vi.restoreAllMocks();
});

it('starts tutorials whose names have other endings, also by their own name', () => {
  registerGuide('TestTentCheck', '1', () => true);
  fillTable(GuideModel, [{ id: '1' }]);
  // The stem has to match exactly: `TestTents` finds nothing, although `TestTent` is registered.
  // The full registered name works without any conversion.
  const offers = ['checkTestTentsGuide', 'checkTestTentGuide', 'TestTentCheck'].map((name) => startGuide(name));
  expect(offers).toEqual([false, true, true]);
});

it('closes the overlay after a step with the next ID -1, and waits until its feature continues', async () => {
  // `touch()` hits `TestButton`. This counts as the first target, because rectangles are compared before circles.
  const fields = { force: true, next: '-1', locations: ['TestCircle', 'TestButton'], action: ['HideView_None'] };
  fillTable(GuideModel, [row('1', fields), row('2', {})]);
  guides.executeGuideById('1');
  await stage.seconds(1);
  await touch();
  await stage.seconds(4);
  // The step still counts as running although its overlay is closed, and the four seconds without
  // a target don't end it. Only the explicit start of step 2 moves the tutorial on.
  expect([running(), overlay.isViewVisible]).toEqual(['1', false]);
  guides.executeGuideById('2');
  await stage.seconds(1);
  expect([running(), overlay.isViewVisible]).toEqual(['2', true]);
});

it.each([
  ['a target never appears', { locations: ['TestLost'] }],
  ['a target cannot be measured', { locations: ['TestBroken'] }],
  ['a target stays outside of the screen', { locations: ['TestBeyond'] }],
  ['none of its actions exists', { action: ['TestGone'] }],
  ['its action has no target to touch', { locations: ['TestGone'], action: ['HideView_StoreView'] }],
  ['one of two items to merge is missing', { locations: ['TestButton'], action: ['BoardMerge'] }],
  ['its action fails', { action: ['TestBreak'] }],
])('ends instead of blocking the game if %s', async (_what, fields) => {
  // Step 2 exists and could be shown, so an undefined result proves that a failure ends the whole
  // tutorial instead of skipping to the next step.
  fillTable(GuideModel, [row('1', { force: true, next: '2', ...fields }), row('2', {})]);
  guides.executeGuideById('1');
  await stage.seconds(4);
  // Needed for the action that fails, because it runs only after the player's touch. The other
  // cases have to be over by now.
  await touch();
  expect(running()).toBeUndefined();
  expect(overlay.isViewVisible).toBe(false);
});

it.each([
  ['a forced one is not replaced', { force: true, priority: 1 }, { priority: 9 }, false],
  [
    'a forced one is not replaced by another forced one',
    { force: true, priority: 1 },
    { force: true, priority: 9 },
    false,
  ],
  ['a hint is not replaced by one with the same priority', { priority: 5 }, { priority: 5 }, false],
  ['a hint is replaced by one with a higher priority', { priority: 5 }, { priority: 6 }, true],
])('replaces a running tutorial only by a more important one: %s', async (_what, first, second, replaced) => {
  fillTable(GuideModel, [row('1', first), row('210022', second)]);
  stage.entry.addController(StoreViewController);
  // The level and the store's controller let `checkStoreGuide` pass its own conditions, so that
  // only `force` and `priority` decide. Priority 6 replaces 5, but 5 does not replace 5.
  player().level = 5;
  guides.executeGuideById('1');
  await stage.seconds(1);
  expect(GuideTrigger.checkStoreGuide()).toBe(replaced);
  await stage.seconds(1);
  expect(running()).toBe(replaced ? '210022' : '1');
  // A refused tutorial must not be marked as executed, or it could not be offered again later.
  expect(guides.isGuideCheckerExecuted('StoreChecker')).toBe(replaced);
});

it('lets touches through if an action takes long, so that the player can end it', async () => {
  const button = new Node('door');
  Object.assign(button, { position: INSIDE, size: { width: 80, height: 80 } });
  const opened = new Promise<void>((done) => button.on(TouchEvent.End, () => done()));
  stage.entry.viewContainerForLayer(ViewLayer.Content).addChild(button);
  // `toLocal` needs the parent, so the final position can be set only after `addChild`. It places
  // the door under `BUTTON`, where the overlay lies above it.
  button.position = button.parent?.toLocal(INSIDE) ?? INSIDE;
  registerStep('TestDoor', () => opened);
  fillTable(GuideModel, [row('1', { force: true, locations: ['TestButton'], action: ['TestDoor'] })]);
  guides.executeGuideById('1');
  await stage.seconds(2);
  // The first touch starts the action, and the second comes too early and is still held back from
  // the door. After four more seconds the third one reaches it, which resolves `opened` and ends
  // the step.
  await touch();
  await touch();
  expect(running()).toBe('1');
  await stage.seconds(4);
  await touch();
  expect([running(), overlay.isViewVisible]).toEqual([undefined, false]);
});

it('accepts a tap whose finger has moved a little', async () => {
  registerStep('TestPress', () => undefined);
  fillTable(GuideModel, [
    row('1', { display: [TutorialOption.Click], locations: ['TestButton'], action: ['TestPress'] }),
  ]);
  guides.executeGuideById('1');
  await stage.seconds(1);
  // 15 units to the right gives x = 155, which is still inside the button's range from 100 to 180.
  // The step must survive the movement and end only when the finger is lifted.
  const slipped = { x: INSIDE.x + 15, y: INSIDE.y };
  engine.touches.start({ id: 0, location: INSIDE, screen: INSIDE });
  engine.touches.move({ id: 0, location: slipped, screen: slipped });
  expect(running()).toBe('1');
  engine.touches.end({ id: 0, location: slipped, screen: slipped });
  await stage.seconds(1);
  expect(running()).toBeUndefined();
});

it('ends when the player starts the drag that it has shown, without cancelling the drag', async () => {
  fillTable(GuideModel, [row('1', { display: [TutorialOption.Drag], locations: ['TestButton', 'TestCircle'] })]);
  guides.executeGuideById('1');
  await stage.seconds(1);
  engine.touches.start({ id: 0, location: INSIDE, screen: INSIDE });
  // Moves the finger by 60 and 160 units, far enough to count as a drag. It is not lifted
  // afterwards, so `isTouched` shows whether the hint has left the player's touch alone.
  engine.touches.move({ id: 0, location: { x: 200, y: 300 }, screen: { x: 200, y: 300 } });
  await stage.seconds(1);
  expect([running(), engine.touches.isTouched]).toEqual([undefined, true]);
});

registerStep('TestLesson');
it.each([
  ['is forced', true],
  ['is a hint', false],
])('ends a tutorial that %s when the player closes its page, and can start it again', async (_what, force) => {
  // Both this position and the first touch at 400, 300 are outside the tutorial's target, so the
  // target can't be what ends the step.
  const [at, closed] = [{ x: 400, y: 700 }, vi.fn()];
  const cross = new Node('close_btn');
  cross.size = { width: 80, height: 80 };
  cross.addComponent(Button);
  cross.on(CLICK, closed);
  stage.entry.viewContainerForLayer(ViewLayer.Content).addChild(cross);
  cross.position = cross.parent?.toLocal(at) ?? at;
  player().noviceGuideOver = true;
  for (const name of ['FirstCompleteTaskChecker', 'FirstBuildRoomChecker']) player().finishGuides.add(name);
  // The name contains `force`, so the two cases don't share a registration. With `canRestart`, the
  // last line can start the tutorial again at once, without a jump in time.
  registerGuide(`TestLesson${force}Checker`, '1', isNew, { canRestart: true });
  fillTable(GuideModel, [row('1', { force, locations: ['TestButton'], action: ['TestLesson'] })]);
  expect(startGuide(`TestLesson${force}Checker`)).toBe(true);
  await stage.seconds(2);
  await touch({ x: 400, y: 300 });
  expect([running(), closed.mock.calls.length]).toEqual(['1', 0]);
  await touch(at);
  expect([running(), closed.mock.calls.length]).toEqual([undefined, 1]);
  expect(startGuide(`TestLesson${force}Checker`)).toBe(true);
});

it('lets the page that its last step opens start its own tutorial', async () => {
  registerGuide('TestPageChecker', '2', isNew);
  registerStep('TestOpenPage', async () => {
    // Starts the second tutorial while the action of the first is still pending for half a second.
    // When that action ends, the first tutorial must not close the overlay or clear the step that
    // now belongs to the second.
    startGuide('TestPageChecker');
    await delayPromise(0.5);
  });
  const fields = { force: true, locations: ['TestButton'] };
  fillTable(GuideModel, [row('1', { ...fields, action: ['TestOpenPage'] }), row('2', fields)]);
  guides.executeGuideById('1');
  await stage.seconds(1);
  await touch();
  await stage.seconds(2);
  expect([running(), overlay.isViewVisible]).toEqual(['2', true]);
});

it('ends if an action does not end, and continues if it ends later', async () => {
  // Replaced by the promise's `done` when the action runs, so the test decides when the action
  // ends. Calling it after the 30 seconds shows that the late end still leads to step 2.
  let end = () => {};
  registerStep('TestForever', () => new Promise<void>((done) => (end = done)), { acceptsAnyTouch: true });
  fillTable(GuideModel, [row('1', { force: true, next: '2', action: ['TestForever'] }), row('2', {})]);
  guides.executeGuideById('1');
  await stage.seconds(2);
  await touch();
  expect(guides.isExecuteForceGuide()).toBe(true);
  await stage.seconds(30);
  expect([running(), overlay.isViewVisible]).toEqual([undefined, false]);
  end();
  await stage.seconds(1);
  expect(running()).toBe('2');
});

it('scrolls to its target', async () => {
  fillTable(GuideModel, [row('1', { force: true, locations: ['TestAside'] })]);
  guides.executeGuideById('1');
  await stage.seconds(3);
  // The changed `aside` proves that the scrolling ran, and the visible overlay that the target was
  // measured again afterwards.
  expect([aside, overlay.isViewVisible]).toEqual([BUTTON, true]);
});

it('explains the store only after the end of a room was celebrated', async () => {
  fillTable(GuideModel, [row('210022', {})]);
  stage.entry.addController(StoreViewController);
  const room = stage.entry.addController(FinishedRoom);
  player().level = 5;
  expect(GuideTrigger.checkStoreGuide()).toBe(false);
  room.isInRoomBuildProgress = false;
  expect(GuideTrigger.checkStoreGuide()).toBe(true);
});

it('shows the way to the furniture three times, and again after the player has built something', async () => {
  @registerClass('TabBarManager')
  class Tabs extends BaseManager {
    /**
     * Reports any stage as the current one, so the room counts as the open tab.
     */
    readonly currentTabViewController = { isInTabBarStage: () => true };
  }
  stage.entry.addManager(Tabs);
  fillTable(GuideModel, [row('210037', { locations: ['TestButton'] })]);
  fillTable(PackModel, [{ id: '30016', unlockprice: 5 }]);
  vi.spyOn(SceneHelper, 'checkMainRoomCanBuild').mockReturnValue(true);
  const furniture = vi.spyOn(RoomInfoProvider, 'getUnlockedObjectIds').mockReturnValue(['sofa']);
  // Offers the hint four times and finishes it after each attempt, so that a refusal comes from
  // the limit and not from a hint that is still running.
  const hints = async () => {
    const shown: boolean[] = [];
    for (let idle = 0; idle < 4; idle++) {
      shown.push(GuideTrigger.checkMainBuildRoomGuide());
      await stage.seconds(1);
      guides.finishGuideById('210037');
    }
    return shown;
  };
  expect(await hints()).toEqual([true, true, true, false]);
  // A longer list of unlocked objects is how the game notices that something was built. The count
  // starts again, which allows three more hints.
  furniture.mockReturnValue(['sofa', 'lamp']);
  expect(await hints()).toEqual([true, true, true, false]);
});

it('restarts the first tutorial, without its stars, only if the player has not finished it', async () => {
  const data = { playerData: { level: 1, noviceCheck: true }, resourceData: { resMap: [{ type: Star, value: 7 }] } };
  // Builds the game a second time with this save, in place of the one from `beforeEach`. The stars
  // are read before `checkRookieGuide` is called, so their removal has to happen while the save is
  // loaded.
  const comeBack = (noviceGuideOver: boolean) => {
    start({ ...data, playerData: { ...data.playerData, noviceGuideOver } });
    return [PlayerManager.instance?.userData.resData.getResourceByType(Star), GuideTrigger.checkRookieGuide()];
  };
  expect(comeBack(false)).toEqual([0, true]);
  expect(comeBack(true)).toEqual([7, false]);
});

it('blocks touches while a forced step is about to appear, but not after it has failed', async () => {
  fillTable(GuideModel, [row('1', { force: true, locations: ['TestLost'] })]);
  let heard = 0;
  const behind = new Node('behind');
  // Fills the visible screen, so a touch that gets through is counted wherever it lands.
  behind.size = engine.screen.visibleSize;
  behind.on(TouchEvent.End, () => heard++);
  stage.entry.viewContainerForLayer(ViewLayer.Content).addChild(behind);
  guides.executeGuideById('1');
  // Sent directly after the start, while the step is still looking for its target. The second
  // touch comes after the step has given up.
  await touch();
  expect(heard).toBe(0);
  await stage.seconds(4);
  await touch();
  expect(heard).toBe(1);
});

it('shows a step without its character if loading takes long, and not at all if the tutorial has ended meanwhile', async () => {
  const assets = stage.entry.getManager(AssetsManager) ?? expect.fail();
  // This promise never settles, so the step can appear only if it stops waiting for the character.
  assets.loadSpineAsync = () => new Promise(() => {});
  fillTable(GuideModel, [row('1', { force: true, locations: ['TestButton'], npc: 2 })]);
  const opened: unknown[] = [];
  for (const endsEarly of [false, true]) {
    guides.executeGuideById('1');
    await stage.seconds(1);
    // Ends the tutorial while its character is still loading. The four seconds that follow would
    // reveal an overlay that opens too late.
    if (endsEarly) guides.finishGuideById('1');
    await stage.seconds(4);
    opened.push([running(), overlay.isViewVisible]);
    guides.finishGuideById('1');
    await stage.seconds(1);
  }
  expect(opened).toEqual([
    ['1', true],
    [undefined, false],
  ]);
});
