/*
 * Runs the pass screen, the window with new tasks, the cell and the floating notices against a
 * simulated game. `openTasks` creates a new game before each test, and real prefab drafts are
 * registered under the paths that the views load. The tests tap nodes by name, let simulated
 * seconds pass, and then count visible nodes or read controller state. Waiting matters: reading
 * too early would catch an animation halfway.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { BoardController } from '#board/registry/BoardController';
import type { GameBoardView } from '#board/screen/GameBoardView';
import card from '#content/prefabs/remote/-activity/-mainLineBp/floatingtask/prefab/main_bp_achieve_task_item';
import cards from '#content/prefabs/remote/-activity/-mainLineBp/floatingtask/prefab/main_bp_achieve_task_view';
import even from '#content/prefabs/remote/-activity/-mainLineBp/passcard/prefab/bgitem';
import odd from '#content/prefabs/remote/-activity/-mainLineBp/passcard/prefab/bgitem2';
import item from '#content/prefabs/remote/-activity/-mainLineBp/passcard/prefab/item';
import screen from '#content/prefabs/remote/-activity/-mainLineBp/passcard/prefab/main_line_bp_pass_card_view';
import morning from '#content/prefabs/remote/-activity/-mainLineBp/passcard/prefab/main_line_unlock_view';
import task from '#content/prefabs/remote/-activity/-mainLineBp/passcard/prefab/taskItem';
import { TaskDetailType } from '#data/enums/TaskDetailType';
import { Label } from '#engine/components/Label';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { BoardType } from '#framework/constants/BoardType';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { EventManager } from '#framework/hooks/EventManager';
import { GuideManager } from '#guide/GuideManager';
import type { Bar } from '#tasks/bar/Bar';
import type { Gain } from '../entrance/Gain';
import { BpTaskView } from './BpTaskView';
import '#framework/views/ViewAnimators';
import { TickManager } from '#framework/time/TickManager';
import { PassReward } from '../PassReward';
import './MainBpAchieveTaskView';
import { MainBpAchieveTaskViewController } from './MainBpAchieveTaskViewController';
import './MainLineUnlockView';
import { rulesSeen } from '../MainLinePass';
import { MainLineUnlockViewController } from './MainLineUnlockViewController';
import { nextMorning } from './mornings';
import { type OpenTasks, openTasks } from './testing/openTasks';

const FOLDER = 'remote/-activity/-mainLineBp';

let game: OpenTasks;
/**
 * Looks the view up at each call, because it does not exist before the window is shown.
 */
const view = () => game.pass.getView();
const press = (name: string) => view()?.node?.find(name)?.emit('click');
/**
 * Counts the nodes with this name in the whole tree, including the root. A node inside a hidden
 * parent does not count, and a missing root gives 0.
 */
const countVisible = (name: string, root: Node | undefined = view()?.node): number =>
  root?.children.reduce(
    (sum, each) => sum + countVisible(name, each),
    Number(root.name === name && root.activeInHierarchy),
  ) ?? 0;
/** True while touches are blocked during an animation. */
const isBlocked = () => countVisible('mask', engine.root.find('topUIContainer')) > 0;
/**
 * Sets just enough experience for `level` levels. `getNextTargetByLevel` counts from 0, so level 3
 * asks for index 2.
 */
const reach = (level: number) => {
  game.pass.passCardData.exp = game.pass.getNextTargetByLevel(level - 1);
};

beforeEach(() => {
  game = openTasks();
  const rows = { item, bgitem: even, bgitem2: odd, taskItem: task };
  const screens = { main_line_bp_pass_card_view: screen, main_line_unlock_view: morning };
  for (const [name, draft] of Object.entries({ ...rows, ...screens })) {
    game.stage.prefab(`${FOLDER}/passcard/prefab/${name}`, draft);
  }
  const floating = { main_bp_achieve_task_item: card, main_bp_achieve_task_view: cards };
  for (const [name, draft] of Object.entries(floating))
    game.stage.prefab(`${FOLDER}/floatingtask/prefab/${name}`, draft);
  // Starts as a player who has seen the rules, through the same flag that register.ts gives the
  // help window.
  rulesSeen.mark();
});

afterEach(() => {
  // Some spies sit on prototypes that the tests share, so they would otherwise stay in place for
  // the next test.
  vi.restoreAllMocks();
});

it('creates nodes only for visible levels and tasks, at each position of the panel', async () => {
  game.pass.showView();
  await game.stage.seconds(1);
  const shown: number[][] = [];
  // Counts before each tap, so the four entries are half open, fully open, hidden, and half open
  // again.
  for (let place = 0; place < 4; place++) {
    shown.push([countVisible('item'), countVisible('taskItem')]);
    press('arrow_touch');
    // Checked directly after the tap, because the panel must block touches before its first frame
    // of movement.
    expect(isBlocked()).toBe(true);
    // Long enough for the slowest bounce: the task at index 5 needs 2 × 0.06 × 5 = 0.6 seconds,
    // and the panel itself 0.45.
    await game.stage.seconds(3);
    expect([isBlocked(), view()?.isActive()]).toEqual([false, true]);
  }
  const [half = [], full = [], hidden = [], again] = shown;
  expect([half, again]).toEqual([again, half]);
  // A day has eleven tasks, so fewer than nine nodes shows that tasks outside the visible area
  // have none.
  expect(shown.flat().every((count) => count < 9)).toBe(true);
  // The open panel has room for more tasks. When it is hidden, the list of levels reaches further
  // down and shows more of them.
  expect([(full[1] ?? 0) > (half[1] ?? 0), (hidden[0] ?? 0) > (half[0] ?? 0)]).toEqual([true, true]);
});

it('claims new levels once, even if buttons are tapped during the animation', async () => {
  reach(3);
  game.pass.showView();
  // Keeps tapping both buttons every second, so that some taps fall into the claim animation and
  // others come after it.
  for (let second = 0; second < 12; second++) {
    await game.stage.seconds(1);
    press('get_all_btn');
    press('claim_btn');
  }
  // Three levels give exactly three ids. A second claim of a level would show up as a repeated id.
  expect(game.pass.getClaimedIdsByType(PassReward.Normal)).toEqual(['450001', '450002', '450003']);
  // The tasks stay visible here, because there are still levels to reach.
  expect([game.pass.reachedLevels, isBlocked(), countVisible('task_containers')]).toEqual([3, false, 1]);
});

it('shows no tasks when all levels are reached', async () => {
  reach(31);
  game.pass.showView();
  await game.stage.seconds(1);
  expect([game.pass.getFinishAll(), countVisible('task_containers')]).toEqual([true, 0]);
});

it("closes at five o'clock, and the window with the new tasks opens", async () => {
  const tasks = game.stage.controller(MainLineUnlockViewController);
  game.pass.showView();
  await game.stage.seconds(1);
  // Moves the clock to five o'clock while the pass is open, which must close it without a tap.
  await game.wait(nextMorning(TickManager.timestamp) - TickManager.timestamp);
  await game.stage.seconds(3);
  expect([game.pass.isViewVisible, tasks.isViewVisible, isBlocked()]).toEqual([false, true, false]);
});

it('shows the increased points of new tasks, even if a tap skips the animation', async () => {
  // An absence counts from three days on, so four days raise the points. The restart makes the
  // game notice the absence.
  TickManager.syncTimestamp(TickManager.timestamp + 4 * 86_400);
  game.restart();
  const tasks = game.stage.controller(MainLineUnlockViewController);
  tasks.showView();
  const points = () => {
    const labels = tasks.getView()?.node?.getComponentsInChildren(Label) ?? [];
    return labels.filter(({ node }) => node.name === 'award_label').map(({ text }) => text);
  };
  // At this moment the window still shows the plain points, before the count-up begins.
  await game.stage.seconds(0.6);
  const { run } = game;
  // The list has nodes just for visible tasks, so the expected rows are cut to the number of
  // labels found.
  const tasksShown = run.allTasks.slice(0, points().length);
  expect(points()).toEqual(tasksShown.map(({ taskBonus }) => `+${taskBonus}`));
  game.stage.tap();
  // A tenth of a second is much shorter than the count-up of one second, so the final points can
  // come only from the skip.
  await game.stage.seconds(0.1);
  // Uses `pointsOf` for each row instead of one factor, because the repeated task gets no
  // increase.
  expect(points()).toEqual(tasksShown.map((row) => `+${run.pointsOf(row)}`));
});

it('opens automatically after a new level, but not during a tutorial', async () => {
  const { pass, stage } = game;
  let running: 'hint' | 'guide' | undefined;
  vi.spyOn(GuideManager.prototype, 'isExecuting').mockImplementation(() => running !== undefined);
  if (!stage.entry.getManager(GuideManager)) stage.entry.addManager(GuideManager);
  // Stands in for the board. `endGuides` ends a hint but leaves a guide running, which is the
  // difference that the two calls below test.
  const hush = { prompts: { endGuides: () => (running = running === 'guide' ? running : undefined) } };
  vi.spyOn(BoardController, 'getCurBoard').mockReturnValue(hush as unknown as GameBoardView);
  const cell = new BpTaskView({ trailing: [], addChildView: () => undefined } as unknown as Bar);
  const node = instantiate((await BpTaskView.loadPrefab()) ?? expect.fail());
  engine.root.addChild(node);
  cell.bindNode(node);

  const earn = async (level: number, meanwhile: typeof running) => {
    reach(level);
    const gain: Gain = {
      passCardId: pass.passCardData.activityId,
      resourceType: ResourceType.MainBp,
      addValue: 10,
      isNotShowAnimation: false,
    };
    stage.entry.getManager(EventManager)?.dispatchEvent(EventName.UP_PASSCARD_RES, gain);
    // Set after the event, so the tutorial begins while the cell is already handling the gain.
    running = meanwhile;
    // The first call takes longer, because it also shows the cell of the daily tasks.
    await stage.seconds(12);
    return [pass.reachedLevels, pass.isViewVisible];
  };
  // The level is reached in both cases, but a running guide keeps the pass closed, while a hint is
  // ended and the pass opens.
  expect(await earn(2, 'guide')).toEqual([2, false]);
  expect(await earn(3, 'hint')).toEqual([3, true]);
});

it('shows notices about changed tasks on the board, and hides them after a few seconds', async () => {
  const floating = game.stage.controller(MainBpAchieveTaskViewController);
  floating.init();
  const root = () => floating.getView()?.node;
  const kinds = new Set(game.run.allTasks.slice(0, 9).map(({ taskDetail }) => taskDetail));
  // Progress away from a board must not show a notice, so this report comes before the board is
  // entered.
  game.count(TaskDetailType.POWER);
  await game.stage.seconds(1);
  expect(floating.isViewVisible).toBe(false);
  BoardController.enterBoard(BoardType.MAIN);
  try {
    // One report for each of the day's three kinds. Each kind has three normal tasks, yet three
    // notices are expected, not nine.
    for (const kind of kinds) game.count(kind);
    await game.stage.seconds(1);
    expect(countVisible('click_btn', root())).toBe(3);
    await game.stage.seconds(5);
    expect([floating.isViewVisible, isBlocked()]).toEqual([false, false]);
  } finally {
    // Leaves the board even if an expectation fails, so that the next test does not start on it.
    BoardController.exitBoard(BoardType.MAIN);
  }
});
