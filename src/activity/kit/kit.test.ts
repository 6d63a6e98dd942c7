/*
 * Runs live-event windows, pages and an order-bar cell against a simulated event, and checks what
 * the player would see. Classes and windows are registered once, when the module loads, while
 * `beforeEach` builds a new event, stage and page for each test. The registered callbacks
 * therefore reach the current event through the `event` and `page` variables when they are called,
 * not when they are registered. Tests move the clock with `stage.seconds` and `event.at`: by 49
 * play is over but the event still shows, and by 73 it has gone. Flags, debts and recorded calls
 * at module level outlive a single test, so a test that depends on them has to reset them or be
 * their sole user.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { eventCell, eventWindow } from '#content/prefabs/kit/event';
import { icon } from '#content/prefabs/kit/picture';
import { rulePage } from '#content/prefabs/kit/rules';
import { savedRecord } from '#data/models/savedRecord';
import { Label } from '#engine/components/Label';
import { engine } from '#engine/Engine';
import { node } from '#engine/prefab/builder';
import { instantiate } from '#engine/prefab/instantiate';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { BaseController } from '#framework/classes/BaseController';
import { BaseManager } from '#framework/classes/BaseManager';
import { classByName, type NewClass, registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { EventManager } from '#framework/hooks/EventManager';
import { AudioManager } from '#framework/sound/AudioManager';
import { TickManager } from '#framework/time/TickManager';
import { delayPromise } from '#framework/utils/GameUtils';
import { BaseView } from '#framework/views/BaseView';
import type { BaseViewController } from '#framework/views/BaseViewController';
import '#framework/views/ViewAnimators';
import { make } from '#schema/codec';
import { EnActivityType, EnRewardType, RankDataSchema, RewardItemSchema } from '#schema/pb';
import { ActivityManager } from '../ActivityManager';
import { BaseActivityController } from '../BaseActivityController';
import { popupByName } from '../popups/Popup';
import { type OpenEvent, openEvent } from '../testing/openEvent';
import { EventPageController } from './pages/EventPageController';
import { registerHelpWindow, STAY } from './pages/helpWindow';
import { registerOpeningPage } from './pages/openingPage';
import { seenInRecord, seenOnDevice } from './pages/SeenFlag';
import { SeenInRun } from './pages/SeenInRun';
import { EventCell } from './widgets/EventCell';

/* The fair is a small live event for these tests. It uses the type of the bingo event. */

const EVENT = EnActivityType.ACTIVITY_TYPE_BINGO;

class Fair extends BaseActivityController {
  readonly activityType = EVENT;
  readonly record = new (savedRecord(RankDataSchema, { activityId: '', hasSelectedGroup: false }))();
}

// The page class below never mentions this view class. `EventPageController` creates the view from
// its `viewName` through the registry, so the registered names tie the two together.
registerClass('FairView')(
  class extends BaseView {
    /**
     * Must match the folder under which `beforeEach` registers the prefab, `fair/fair_view`.
     */
    override viewPrefabDirectory = () => 'fair';
  },
);
@registerClass('FairViewController')
class FairPage extends EventPageController<BaseView> {
  /**
   * A getter, so the controller is looked up on each access and a new event in the next test is
   * picked up.
   */
  protected get rules(): Fair | undefined {
    return Entry.getController(Fair);
  }
}

registerClass('CarouselView')(
  class extends BaseView {
    override viewPrefabDirectory = () => 'fair';
  },
);
/**
 * Page that opens only if `seat` resolves to true. It can still be visited after the end of play, while the event is
 * online.
 */
@registerClass('CarouselViewController')
class Carousel extends EventPageController<BaseView> {
  /**
   * Tests replace this promise before they call `showView`, to let the check succeed, refuse, fail
   * or take a while.
   */
  seat: Promise<boolean> = Promise.resolve(true);
  /**
   * The inherited default is `endOfPlay`, which would close the page at 49 instead of 73.
   */
  protected override readonly until = 'endOfShow';
  /**
   * A number rather than `true`, so the base class passes it on as the event's own transition. It
   * arrives in `Curtain` as `own` and is recorded as `down ${EVENT}`.
   */
  protected override readonly curtain = EVENT;
  protected override readonly music = 'carousel';
  protected get rules(): Fair | undefined {
    return Entry.getController(Fair);
  }
  protected override checkReady(): Promise<boolean> {
    return this.seat;
  }
}

/**
 * Curtain moves and music go into this one list, so a test can compare their order. It is shared
 * between tests and has to be emptied before each recording.
 */
const scene: string[] = [];
/**
 * Stands in for the transition under its registered name. Both methods call `done` at once, so no
 * animation time has to pass before the page goes on.
 */
@registerClass('AnimationViewController')
class Curtain extends BaseController {
  playCloseCurtainAnimation(done: () => void, _delay: number, own?: number): void {
    scene.push(`down ${own}`);
    done();
  }
  playOpenCurtainAnimation(done: () => void): void {
    scene.push('up');
    done();
  }
}

class FairCell extends EventCell {
  protected readonly template = 'fair/fair_cell';
  /**
   * Looked up once, when the cell is constructed, so a cell must be created after `openEvent` has
   * run.
   */
  protected readonly rules = Entry.getController(Fair);
  /**
   * `page` is read at the tap, so this opens the page of the running test.
   */
  protected openPage = () => page.showView();
  protected refresh = () => this.setText('score', '3/4');
}

/**
 * Shared by `FairOpenView` and `FairStallView`: marking it through one window also counts for the
 * other.
 */
const opened = new SeenInRun('fair_opened', EVENT);
/**
 * What the event still owes the player. `FairPosterView` pays from this array and also uses its
 * length to decide whether a payment is due.
 */
const debts = [make(RewardItemSchema, { type: EnRewardType.REWARD_TYPE_POWER, itemId: '1', amount: 3 })];
const flags = { hasEntered: false };
const closings: boolean[] = [];
const guide = vi.fn();
registerOpeningPage('FairPosterView', {
  folder: 'fair',
  event: EVENT,
  popup: 'FairPosterTask',
  invitation: {
    seenFlag: seenInRecord(() => flags, 'hasEntered'),
    seenAfter: 'entering',
    // `event` is still unassigned when this object is created. The arrow function delays the
    // access until a test has begun.
    isDue: () => event.rules.isPlayable,
  },
  endContent: {
    seenFlag: seenOnDevice('fair_paid'),
    isDue: () => debts.length > 0,
    // `splice(0)` returns all entries and empties the array in the same step. After the first
    // grant `debts.length` is 0, so `isDue` turns false and nothing can be paid twice.
    grantRewards: () => debts.splice(0),
  },
  onShown: guide,
  onClosed: (isOver) => closings.push(isOver),
});
registerOpeningPage('FairOpenView', {
  folder: 'fair',
  event: EVENT,
  popup: 'FairOpenTask',
  invitation: { seenFlag: opened, isDue: () => event.rules.isPlayable },
  endContent: {
    seenFlag: new SeenInRun('fair_over', EVENT),
    isDue: () => event.rules.isActivityEnd,
    // The key is the name of a node in the window; `beforeEach` puts a node `won` into the result
    // layer for it.
    getNodeValues: () => ({ won: 7 }),
  },
});
const toStall = vi.fn();
// Neither face is ever due, so this window does not come up as a popup; the tests open it
// directly. It covers what happens when the event starts or ends while the window is open.
registerOpeningPage('FairStallView', {
  folder: 'fair',
  event: EVENT,
  popup: 'FairStallTask',
  invitation: { seenFlag: opened, isDue: () => false, go: toStall, entersAutomatically: true },
  endContent: { seenFlag: seenOnDevice('stall_over'), isDue: () => false, replacesInvitation: true },
  onShown: guide,
});
registerHelpWindow('FairRuleView', {
  folder: 'fair',
  seenFlag: new SeenInRun('fair_rules', EVENT),
  canGo: () => event.rules.isActivityOpen,
});

/**
 * Takes the place of the tab bar and reports that the player is in the main module. `visits`
 * belongs to the instance, and `beforeEach` adds a new one, so unlike `scene` it starts empty in
 * each test.
 */
@registerClass('TabBarManager')
class Tabs extends BaseManager {
  readonly isInMainModule = true;
  readonly visits: string[] = [];
  readonly currentTabViewController = { isInTabBarStage: () => false };
  jumpToMainBoard = () => this.visits.push('board');
}

let event: OpenEvent<Fair>;
let page: FairPage;
let tabs: Tabs;
const isDue = () => popupByName('FairOpenTask')?.isDue();
/**
 * The window controllers are created inside the register functions, so there is no class to import
 * and they are found by name. The second of waiting lets the window load and open; if there is
 * still no view, `expect.fail()` throws and the test stops here.
 */
const open = async (name: string) => {
  const controller = event.stage.controller(classByName(name) as NewClass<BaseViewController>);
  controller.showView();
  await event.stage.seconds(1);
  return { controller, view: controller.getView() ?? expect.fail() };
};

beforeEach(() => {
  event = openEvent(Fair);
  tabs = event.stage.entry.addManager(Tabs);
  const { stage } = event;
  stage.prefab('fair/fair_view', node('fair_view'));
  stage.prefab('fair/fair_cell', eventCell('fair_cell', { shows: icon('prize', 80) }));
  // The result layer needs this node because `getNodeValues` of `FairOpenView` addresses it by
  // name.
  const result = [node('won', {}, [])];
  stage.prefab(
    'fair/fair_open_view',
    eventWindow('fair_open_view', { title: '集市', stage: [], words: '', go: '去', result }),
  );
  // Three steps give three pictures, which is why the help window tests compare lists of three
  // sizes.
  const steps = ['一', '二', '三'].map((words) => ({ shows: [], words }));
  const go = { name: 'go_btn', label: '好' };
  stage.prefab('fair/fair_rule_view', rulePage('fair_rule_view', { title: '规则', mask: 'all_mask', go, steps }));
  page = stage.controller(FairPage);
  // Starts the page's listeners for changes of the event's status. Without them the page would not
  // close by itself when the event ends.
  page.gameStart();
});

it('opens the introduction once in an event run, leads to the board, and shows the results at the end', async () => {
  expect(isDue()).toBe(true);
  const { view } = await open('FairOpenViewController');
  view.getNodeWithName('goto_btn')?.emit('click');
  await event.stage.seconds(1);
  // Pressing the button has marked the invitation as seen and led to the board, so the popup is no
  // longer due.
  expect([isDue(), tabs.visits]).toEqual([false, ['board']]);
  await event.at(49);
  expect(isDue()).toBe(true);
  const { view: over } = await open('FairOpenViewController');
  expect([over.getNodeWithName('off_line_layer')?.active, isDue()]).toEqual([true, false]);
  const entrancesLook = vi.fn();
  // Added after the window has opened, so that the one expected call can come only from closing
  // it.
  event.stage.entry.getManager(EventManager)?.addListener(EventName.UPDATE_BUTTONS, entrancesLook);
  over.viewController?.hideView();
  await event.stage.seconds(1);
  expect(entrancesLook).toHaveBeenCalledOnce();
  // The flags are kept per run of the event: a second run makes the introduction due again
  // although it was seen in the first.
  event.begin(2);
  expect(isDue()).toBe(true);
});

it('counts down to the start, invites until the player has entered, and grants due rewards once at the end', async () => {
  const { stage } = event;
  const draft = eventWindow('fair_poster_view', { title: '集市', stage: [], words: '开了', soon: '快了', go: '去' });
  stage.prefab('fair/fair_poster_view', draft);
  const shows = vi.spyOn(FunctionsUtils, 'showFullScreenRewardViewReOrder').mockImplementation(() => undefined);
  // Copies the event with a start 60 seconds ahead; `onInit` then makes the manager take over the
  // changed data. The window thus opens before the event has begun.
  ActivityManager.data = [{ ...(ActivityManager.data?.[0] ?? expect.fail()), startTime: TickManager.timestamp + 60 }];
  stage.entry.getManager(ActivityManager)?.onInit();
  const { controller, view } = await open('FairPosterViewController');
  const faces = () => ['soon_layer', 'open_layer', 'goto_btn'].map((name) => view.getNodeWithName(name)?.active);
  const time = () => view.getComponentWithName('time_label', Label)?.text;
  expect([faces(), time()]).toEqual([[true, false, false], '1分']);
  expect(guide).not.toHaveBeenCalled();
  // 62 seconds carry the clock past the start at 60 while the window stays open, so it has to
  // switch from countdown to invitation by itself.
  await stage.seconds(62);
  expect(guide).toHaveBeenCalledOnce();
  expect([faces(), time()]).toEqual([[false, true, true], expect.stringContaining('天')]);
  controller.hideView();
  await stage.seconds(1);
  // Closing alone does not count as seen here, because `seenAfter` is `entering`. The popup stays
  // due until the button has been pressed.
  expect([popupByName('FairPosterTask')?.isDue(), closings]).toEqual([true, [false]]);
  controller.showView();
  await stage.seconds(1);
  controller.getView()?.getNodeWithName('goto_btn')?.emit('click');
  await stage.seconds(1);
  expect(flags.hasEntered).toBe(true);
  await event.at(49);
  // The second round proves that the reward is not granted again.
  for (const _ of [1, 2]) {
    controller.showView();
    await stage.seconds(1);
    controller.hideView();
    await stage.seconds(1);
  }
  // One reward display, no debts left, and four closings: two as an invitation, then two after the
  // end. `closings` is never emptied, so another test that closes this window earlier would break
  // the exact list.
  expect([shows.mock.calls.length, debts.length, closings]).toEqual([1, 0, [false, false, true, true]]);
});

// The last column holds the number of calls to `toStall` and whether the window is still visible
// after the start. Without a tutorial that is one call and a closed window; with one, no call and
// an open window.
it.each([
  ['enters the event if it starts while the window is open', false, [1, false]],
  ['stays open for a tutorial, and shows the end of the event', true, [0, true]],
])('%s', async (_what, isGuided, seen) => {
  const { stage } = event;
  // The mock is shared by both cases, so its calls from the first would otherwise be counted in
  // the second.
  toStall.mockReset();
  // The return value of `onShown` says whether a tutorial has begun, and this decides whether the
  // player is taken into the event automatically.
  guide.mockReturnValue(isGuided);
  const result = [node('won', {}, [])];
  const draft = eventWindow('fair_stall_view', { title: '集市', stage: [], words: '', soon: '', go: '去', result });
  stage.prefab('fair/fair_stall_view', draft);
  ActivityManager.data = [{ ...(ActivityManager.data?.[0] ?? expect.fail()), startTime: TickManager.timestamp + 60 }];
  stage.entry.getManager(ActivityManager)?.onInit();
  const { controller, view } = await open('FairStallViewController');
  await stage.seconds(62);
  expect([toStall.mock.calls.length, controller.isViewVisible]).toEqual(seen);
  await event.at(49);
  // If the window has closed, `&&` stops at `false`, which equals `isGuided` in that case.
  // Otherwise the end layer must have replaced the invitation.
  expect([controller.isViewVisible && view.getNodeWithName('off_line_layer')?.active]).toEqual([isGuided]);
});

it('closes the help window with its button while the pictures are still appearing', async () => {
  const { controller, view } = await open('FairRuleViewController');
  view.getNodeWithName('go_btn')?.emit('click');
  await event.stage.seconds(1);
  expect(controller.isViewVisible).toBe(false);
});

it('shows the help pictures one after another only the first time; one tap shows all, the next one closes', async () => {
  const { controller, view } = await open('FairRuleViewController');
  const sizes = () => view.getNodeWithName('nodes')?.children.map(({ scaleX }) => scaleX) ?? [];
  const tap = () => view.getNodeWithName('all_mask')?.emit('click');
  // After one second the first picture has its full size, the second may be anywhere in its
  // growth, and the third has not begun.
  expect(sizes()).toEqual([1, expect.any(Number), 0]);
  tap();
  expect([sizes(), controller.isViewVisible]).toEqual([[1, 1, 1], true]);
  tap();
  await event.stage.seconds(1);
  expect(controller.isViewVisible).toBe(false);
  controller.showView();
  // Two frames are too short for the animation, so full sizes here mean that it was skipped.
  await event.stage.frames(2);
  expect(sizes()).toEqual([1, 1, 1]);
  controller.hideView();
  await event.stage.seconds(1);
  // With `STAY`, the window has no button, because the event's page is already open.
  const hasButton = () => controller.getView()?.getNodeWithName('go_btn')?.active;
  controller.showView(STAY);
  await event.stage.seconds(1);
  expect(hasButton()).toBe(false);
  controller.hideView();
  await event.stage.seconds(1);
  controller.showView();
  await event.stage.seconds(1);
  expect(hasButton()).toBe(true);
  controller.hideView();
  // After the event, the window has no button, so a tap on the pictures must close it, too.
  await event.at(49);
  controller.showView();
  await event.stage.seconds(1);
  expect(hasButton()).toBe(false);
  const pictures = controller.getView()?.getNodeWithName('nodes')?.children[0]?.worldPosition ?? expect.fail();
  // Asks which node would receive a touch at the first picture. It must be the mask, whose click
  // closes the window, and not the picture lying there.
  expect(engine.touches.topNodeAt(pictures)?.name).toBe('all_mask');
});

it('opens the page only for the right level and time, and closes it when the event ends', async () => {
  // Returns whether the page is open after an attempt. `?? false` covers the first refusal, when
  // no view has been created yet.
  const tries = async () => {
    page.showView();
    await event.stage.seconds(1);
    return page.getView()?.isActive() ?? false;
  };
  // The required level lies between the two values tried: 9 is refused and 10 is let in.
  event.save.playerData.level = 9;
  expect(await tries()).toBe(false);
  event.save.playerData.level = 10;
  expect(await tries()).toBe(true);
  await event.at(49);
  // The first value shows that the open page was closed by the end of play, the second that it
  // cannot be opened again.
  expect([page.getView()?.isActive(), await tries()]).toEqual([false, false]);
});

it('can be visited as long as the given end says, from the right level on', async () => {
  // Gives the answers for the three kinds of end, followed by whether the event's button shows.
  // The button ignores the level, so it stays `true` at level 9 while all three visits are
  // refused.
  const doors = () => {
    // A function as the end matters only after play: the visit is allowed at the start although
    // `hasEntered` is false. After 49 the function decides, and by 73 even `true` no longer helps.
    const until = ['endOfPlay', 'endOfShow', () => flags.hasEntered] as const;
    return [...until.map((each) => event.rules.canVisit(each)), event.rules.isButtonShow('endOfShow')];
  };
  // An earlier test leaves this flag set to true.
  flags.hasEntered = false;
  expect(doors()).toEqual([true, true, true, true]);
  event.save.playerData.level = 9;
  expect(doors()).toEqual([false, false, false, true]);
  event.save.playerData.level = 10;
  await event.at(49);
  expect(doors()).toEqual([false, true, false, true]);
  flags.hasEntered = true;
  expect(doors()).toEqual([false, true, true, true]);
  event.save.playerData.level = 9;
  expect(doors()).toEqual([false, false, false, true]);
  event.save.playerData.level = 10;
  await event.at(73);
  expect(doors()).toEqual([false, false, false, false]);
});

it('checks before it opens, uses the transition, which always opens again, and plays its own music', async () => {
  const { stage } = event;
  stage.controller(Curtain);
  stage.prefab('fair/carousel_view', node('carousel_view'));
  const audio = stage.entry.addManager(AudioManager);
  // Records the music in the same list as the curtain, so the test can see that the piece starts
  // while the screen is covered.
  vi.spyOn(audio, 'playMusic').mockImplementation((piece) => void scene.push(piece));
  const ride = stage.controller(Carousel);
  ride.gameStart();
  const tries = async () => {
    scene.length = 0;
    const told = vi.fn();
    ride.showView(undefined, told);
    // A second request while the first is still being checked must neither open the page twice nor
    // call `told` again.
    ride.showView();
    await stage.seconds(1);
    expect(told).toHaveBeenCalledTimes(1);
    return [ride.getView()?.isActive() ?? false, ...scene];
  };
  // The check comes before the transition, so a refusal leaves `scene` empty.
  ride.seat = Promise.resolve(false);
  expect(await tries()).toEqual([false]);
  // A failed check is caught and logged by the page controller. The page stays closed, and the
  // callback still runs.
  ride.seat = Promise.reject(new Error('no answer'));
  expect(await tries()).toEqual([false]);
  ride.seat = Promise.resolve(true);
  expect(await tries()).toEqual([true, `down ${EVENT}`, 'carousel', 'up']);
  await event.at(49);
  expect(ride.getView()?.isActive()).toBe(true);
  scene.length = 0;
  await event.at(73);
  await stage.seconds(1);
  // Closing uses the transition too, and the normal background music returns before the curtain
  // opens.
  expect([ride.getView()?.isActive(), ...scene]).toEqual([false, `down ${EVENT}`, AudioPath.BGM, 'up']);
  // The event has gone, so the request is refused before any check or transition.
  expect(await tries()).toEqual([false]);
});

it.each([
  { touches: 'another window', isWanted: false },
  { touches: 'another window, then this one again', isWanted: true },
])('opens only what was touched last while the page is checking: $touches', async ({ isWanted }) => {
  const { stage } = event;
  stage.prefab('fair/carousel_view', node('carousel_view'));
  const ride = stage.controller(Carousel);
  // The check takes one second, while each touch below takes 0.2. Even three touches are over
  // before the answer arrives.
  ride.seat = delayPromise(1).then(() => true);
  const touch = async (window: BaseViewController) => {
    stage.tap();
    window.showView();
    await stage.seconds(0.2);
  };
  await touch(ride);
  await touch(page);
  // Asking for the page again during its check makes this the latest touch, so the pending opening
  // may continue. Without it, the touch on the other window cancels the opening.
  if (isWanted) await touch(ride);
  await stage.seconds(2);
  expect(ride.getView()?.isActive() ?? false).toBe(isWanted);
});

// Leaves out `fair/carousel_view` on purpose. The music is missing from the expected list because
// it starts when the view appears, but the curtain must still rise or the screen would stay
// covered.
it('opens the transition again if the page has no prefab', async () => {
  event.stage.controller(Curtain);
  const ride = event.stage.controller(Carousel);
  scene.length = 0;
  ride.showView();
  await event.stage.seconds(1);
  expect(scene).toEqual([`down ${EVENT}`, 'up']);
});

it('shows the event in the order bar with its time, and opens its page after a tap', async () => {
  const template = await Entry.getManager(AssetsManager)?.loadPrefabAsync('fair/fair_cell');
  const cell = new FairCell();
  const made = instantiate(template ?? expect.fail());
  engine.root.addChild(made);
  // Binding connects the cell to the nodes of the prefab, so it has to come before the labels are
  // read and the button is clicked.
  cell.bindNode(made);
  await event.at(1);
  const read = (name: string) => made.find(name)?.getComponent(Label)?.text;
  expect([read('score'), read('time_label'), cell.getViewRect().width]).toEqual(['3/4', '1天22时', 132]);
  made.find('click_btn')?.emit('click');
  await event.stage.seconds(1);
  expect(page.getView()?.isActive()).toBe(true);
});
