/*
 * Checks the rules of the cups against an opened event: time limits, restarts, achievements,
 * saving, red dots and the last order. The setup opens a new event before each test and loads the
 * save again, so the helpers look up the cup data at each call instead of keeping it. Tests start
 * a cup through `rules`, move the clock with `event.at()`, which counts hours from the start of
 * the event, and then read the result from the save. Without `setEventCup`, a cup is the player's
 * own and lasts seven days; with it, the cup follows the event, which lasts 48 hours.
 */
import { beforeAll, beforeEach, describe, expect, it, test, vi } from 'vitest';
import { ActivityManager } from '#activity/ActivityManager';
import { OfCup } from '#activity/kit/widgets/OfCup';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import { ItemInitialState } from '#board/items/ItemDefine';
import { newItem } from '#board/items/newItem';
import { BalloonPayload, BalloonType } from '#board/marks/BalloonPayload';
import { clearMarks } from '#board/marks/clearMarks';
import { recycleItemLines } from '#board/recycling/lineRecycling';
import { RedDotManager } from '#common/redDots/RedDotManager';
import { RedDotType } from '#common/redDots/RedDotType';
import { moduleChanged } from '#common/tabs/moduleChanged';
import { LevelChallengePassModel } from '#config/generated/models';
import { GetType } from '#data/enums/GetType';
import { TaskState } from '#data/enums/TaskState';
import { TaskType } from '#data/enums/TaskType';
import { resourceSpent } from '#data/saveMoments';
import { Label } from '#engine/components/Label';
import { Node } from '#engine/Node';
import { BaseController } from '#framework/classes/BaseController';
import { classByName, type NewClass, registerClass } from '#framework/classes/registry';
import { ViewLayer } from '#framework/constants/FrameworkDefine';
import { GameModule } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { eventTracked } from '#framework/hooks/trackEvent';
import { TickManager } from '#framework/time/TickManager';
import { delayPromise } from '#framework/utils/GameUtils';
import { loadTexts } from '#hosts/headless/contentFiles';
import { trackOrder } from '#tasks/payout/trackOrder';
import '#pass/passRules';
import type { CupPass } from '#pass/CupPass';
import '#rooms/build/MagicView';
import { RoomConfigController } from '#rooms/config/RoomConfigController';
import type * as pb from '#schema/pb';
import { TaskManager } from '#tasks/TaskManager';
import './CupLimitTaskHandler';
import './register';
import { CupAchieveTaskType as Kind } from './CupAchieveData';
import { CupAchieveTaskController } from './CupAchieveTaskController';
import { CupController } from './CupController';
import { CupRoomViewController } from './CupRoomViewController';
import './RestartTipsView';
import { RestartTipsViewController, ShowType } from './RestartTipsViewController';

/**
 * The setup adds table rows for the second and third cup, copied from the first row of the table.
 */
const [SUMMER, OTHER, THIRD] = ['1450001', '1450002', '1450003'];
const DAY = 86_400;
const [ICE, FISH] = ['1460001', '1460098'];
const { CupStar, Power } = ResourceType;

let event: OpenEvent<CupController>;
let rules: CupController;
let achievements: CupAchieveTaskController;

/**
 * Looks up the data at each call, so that a test can use it before and after `reload()` without
 * holding an outdated object. The test fails at once if the save has no cup data.
 */
const cups = () => event.save.cupData ?? expect.fail();
const cup = (id: string) => cups().getCupData(id) ?? expect.fail(id);
/**
 * Converts the seconds of `interval` to days with one decimal. For example, 126,000 seconds are
 * 1.458 days, which gives 15 after the rounding and 1.5 as the result. The rounding also hides the
 * few seconds that can pass between the start of a cup and the check.
 */
const daysLeft = (id: string) => Math.round((cup(id).interval / DAY) * 10) / 10;
const stars = () => event.save.resData.getResourceByType(CupStar);

/** Sets the cup of the event. `param` is empty if the event has none. */
function setEventCup(param: string): void {
  // Replaces the runs with changed copies before the manager and the rules are called, so that
  // both work with the new parameter. Each run in the list gets the same cup. If the list is
  // undefined, it stays undefined.
  ActivityManager.data = ActivityManager.data?.map((run) => ({ ...run, activityParam: param }));
  event.stage.entry.getManager(ActivityManager)?.onInit();
  rules.$updateRun();
}

/** Saves the data and loads it again, as in a restart of the game. */
function reload(): pb.UserCupData {
  // Taken before the data is loaded again, so the caller receives what was saved and not the
  // result of the loading. The test of sleeping cups compares two of these values.
  const stored = cups().serialization();
  event.save.updateUserData();
  event.save.updateUserShortcutData();
  return stored;
}

/**
 * Adds a cup to the table, or replaces it. The new row copies the first one, so that its other
 * fields have usable values. With a `condition` of 0, the table does not offer the cup. The array
 * and the map must both change, because they are separate ways to find a row. The filter removes
 * an earlier row with the same id, which exists from the second test on, since the table outlives
 * a test.
 */
function addRow(id: string, condition = 1): void {
  const [first] = LevelChallengePassModel.modelsArray;
  const row = Object.assign(new LevelChallengePassModel(), first, { id, condition });
  LevelChallengePassModel.modelsArray = [...LevelChallengePassModel.modelsArray.filter((each) => each.id !== id), row];
  LevelChallengePassModel.modelsMap.set(id, row);
}

// Some tests compare complete texts that the player sees, so the texts must be there before the
// first test.
beforeAll(loadTexts);
beforeEach(() => {
  event = openEvent(CupController);
  // The rows must exist before `reload()`, because loading creates no cup data for a cup that the
  // table does not offer.
  for (const id of [OTHER, THIRD]) addRow(id);
  reload();
  // The parentheses are necessary, because a statement that begins with a brace would be read as a
  // block.
  ({ rules } = event);
  achievements = event.stage.controller(CupAchieveTaskController);
  event.stage.controller(classByName('SummerPasscardViewController') as NewClass<CupPass>);
  rules.gameStart();
});

// Uses the last two thresholds of the pass. If they were 900 and 1000, the step would be 100: 999
// points would show the last level with 99/100, and 1099 points would show the text for a complete
// pass with 100/100, so surplus points do not go beyond the step.
it('the pass shows the current level, and at the end that all levels are complete', () => {
  const pass = event.stage.controller(classByName('SummerPasscardViewController') as NewClass<CupPass>);
  cups().curCupId = SUMMER;
  pass.onGameStart();
  const shownWith = (points: number) => {
    pass.passCardData.exp = points;
    pass.passCardUpLevel();
    return [pass.shownLevel, pass.getCardHasValue()];
  };
  const [before = 0, last = 0] = pass.fixedModels.slice(-2).map(({ bpPoint }) => bpPoint);
  const step = last - before;
  expect([last - 1, last + 99].map(shownWith)).toEqual([
    [String(pass.fixedModels.length), `${step - 1}/${step}`],
    ['满', `${step}/${step}`],
  ]);
});

describe("a player's own cup", () => {
  it('lasts seven days, and no other cup can be started before its end', async () => {
    expect(rules.getFristCupData()?.cupId).toBe(THIRD);
    rules.startCupActivity(SUMMER);
    expect([daysLeft(SUMMER), rules.doingLevelCupId, rules.canOpenCupActivity(OTHER)]).toEqual([7, SUMMER, false]);
    // Winning the trophy does not end the cup early. At 6.9 days the cup still blocks the others,
    // and at 7.1 days it is over. It cannot be restarted then, because its trophy is already won.
    cup(SUMMER).isCupTaken = true;
    await event.at(6.9 * 24);
    expect([rules.doingLevelCupId, rules.canOpenCupActivity(OTHER)]).toEqual([SUMMER, false]);
    await event.at(7.1 * 24);
    expect([rules.doingLevelCupId, rules.canOpenCupActivity(OTHER), cup(SUMMER).canRestart()]).toEqual([
      '',
      true,
      false,
    ]);
  });

  it('keeps its board, its room and the received items when it is started again', async () => {
    rules.startCupActivity(SUMMER);
    // The second call comes while the cup is already running.
    rules.startCupActivity(SUMMER);
    cup(SUMMER).sceneData.builtObjects.push('1540001');
    cup(SUMMER).addUnclaimedItem(ICE, 3);
    await event.at(8 * 24);
    expect(cup(SUMMER).canRestart()).toBe(true);
    // Sets the same flag as `confirmRestart` does after the player agrees. The start of the cup
    // must clear it again, which the last value of the comparison checks.
    cup(SUMMER).needCollect = true;
    rules.startCupActivity(SUMMER);
    const { sceneData, unclaimedItemData, needCollect } = cup(SUMMER);
    expect([daysLeft(SUMMER), sceneData.builtObjects, unclaimedItemData.countOf(ICE), needCollect]).toEqual([
      7,
      ['1540001'],
      3,
      false,
    ]);
  });

  it('receives items that the player gets outside of the cup', () => {
    rules.startCupActivity(OTHER);
    // Adds the items to the general list of received items and not to the cup. They must still
    // arrive in the cup that is running, without an error in the log.
    event.save.unclaimedData.addItem(ICE, GetType.Task, 2);
    expect([cup(OTHER).unclaimedItemData.countOf(ICE), event.stage.logTexts('error')]).toEqual([2, []]);
  });
});

it('shows the name of the current cup on a page that was open for another cup before', () => {
  Object.assign(cup(OTHER).config, { name: 'the other' });
  const sign = new Node('sign');
  const label = sign.addComponent(Label);
  sign.addComponent(OfCup);
  event.stage.entry.viewContainerForLayer(ViewLayer.Content).addChild(sign);
  // Hides the page while the current cup changes and then shows it again, as when a player opens
  // the same page for another cup. The label must be refreshed when the node becomes active, and
  // not just when the component is created.
  const names = [SUMMER, OTHER].map((id) => {
    sign.active = false;
    cups().curCupId = id;
    sign.active = true;
    return label.text;
  });
  expect(names).toEqual([expect.not.stringContaining('other'), 'the other']);
});

it('tells the player before a restart how long the cup will last', async () => {
  const { stage } = event;
  const tips = stage.controller(RestartTipsViewController);
  const askForRestart = async () => {
    // Nobody answers the question in this test, so waiting for the promise would block it. The
    // test reads the text from the open view and then hides the view, so that the next call can
    // open it again.
    void tips.ask(ShowType.Restart, SUMMER);
    await stage.seconds(1);
    const text = tips.getView()?.getComponentWithName('restart_label1', Label)?.text;
    tips.hideView();
    await stage.seconds(1);
    return text;
  };
  expect(await askForRestart()).toContain('再给你7天。');
  setEventCup(SUMMER);
  // At 12.5 hours, 35.5 of the 48 hours of the event remain. The text rounds down to full hours,
  // so it says 1 day and 11 hours. The restart below must give the cup the same time that the text
  // promised.
  await event.at(12.5);
  expect(await askForRestart()).toContain('再给你1天11时。');
  rules.startCupActivity(SUMMER);
  expect(TickManager.formatActivityButtonTime(cup(SUMMER).interval)).toBe('1天11时');
});

describe("the event's cup", () => {
  beforeEach(() => setEventCup(SUMMER));

  // The player's own cup starts at hour 0 and the event's cup at hour 24. The event's cup then has
  // one day left, while the other one still has seven, although a day has passed. Both run at the
  // same time, and `doingLevelCupId` names the player's own cup.
  it('ends with the event, and does not reduce the time for the other cup', async () => {
    rules.startCupActivity(OTHER);
    await event.at(24);
    expect(rules.canOpenCupActivity(SUMMER)).toBe(true);
    rules.startCupActivity(SUMMER);
    expect([daysLeft(SUMMER), daysLeft(OTHER), rules.inLimitCupActivity, rules.doingLevelCupId]).toEqual([
      1,
      7,
      true,
      OTHER,
    ]);
    await event.at(49);
    expect([rules.inLimitCupActivity, cup(SUMMER).isChallenging()]).toEqual([false, false]);
  });

  it('continues if the player was already playing it, and keeps the remaining days for after the event', () => {
    // The player has three days left when the cup becomes the cup of the event. The two days of
    // the event are added, so five days are shown, and three of them remain when the event is
    // over.
    cup(SUMMER).endTime = TickManager.timestamp + 3 * DAY;
    event.save.resData.notes.cupRun = '';
    setEventCup(SUMMER);
    expect([daysLeft(SUMMER), rules.inLimitCupActivity]).toEqual([5, true]);
  });

  it('can be started again in the next event run, also if its trophy was won, and keeps the trophy', () => {
    rules.startCupActivity(SUMMER);
    cup(SUMMER).isCupTaken = true;
    // The clock must move before the next run begins, so that the run starts at the new time. The
    // restarted cup then has the full two days of that run.
    TickManager.syncTimestamp(TickManager.timestamp + 56 * DAY);
    event.begin(2);
    setEventCup(SUMMER);
    expect(rules.canOpenCupActivity(SUMMER)).toBe(true);
    rules.startCupActivity(SUMMER);
    expect([daysLeft(SUMMER), cups().takenCupIds]).toEqual([2, [SUMMER]]);
  });

  // Follows one cup through the phases of the event. Level 11 is one too low during play. At hour
  // 49 play is over, but the event still holds the cup, so it cannot be started even at level 12.
  // By hour 73 the event has released it, and it can be started like any other cup.
  it('cannot be started below its level or after play, but can be started without the event', async () => {
    event.save.playerData.level = 11;
    expect([rules.canOpenCupActivity(SUMMER), rules.limitCupId]).toEqual([false, SUMMER]);
    event.save.playerData.level = 12;
    await event.at(49);
    expect([rules.canOpenCupActivity(SUMMER), rules.limitCupId]).toEqual([false, SUMMER]);
    await event.at(73);
    expect([rules.canOpenCupActivity(SUMMER), rules.limitCupId]).toEqual([true, '']);
  });
});

describe('achievements', () => {
  // Reads the achievement again at each call, because loading the save or a new event run can
  // replace or reset it.
  const first = () => achievements.getAchieveDatasByType(Kind.CONSUME_POWER)[0] ?? expect.fail();

  beforeEach(() => {
    setEventCup(SUMMER);
    rules.startCupActivity(SUMMER);
    cups().curCupId = SUMMER;
  });

  // Only the first 7 power count: coins are another resource, and the later power is spent outside
  // of the event's cup. The next payment raises the value from 7 to the limit plus 7. It is not
  // cut to the limit, but the achievement is then complete, so the last 100 add nothing.
  it("count only what is done in the event's cup", async () => {
    resourceSpent.emit(Power, 7);
    resourceSpent.emit(ResourceType.Coin, 50);
    for (const away of ['', OTHER]) {
      cups().curCupId = away;
      resourceSpent.emit(Power, 7);
    }
    cups().curCupId = SUMMER;
    expect(first().value).toBe(7);
    resourceSpent.emit(Power, first().limit);
    resourceSpent.emit(Power, 100);
    expect(first().value).toBe(first().limit + 7);
  });

  it('give their reward only once, also after several taps and a restart', () => {
    resourceSpent.emit(Power, 7);
    // With 7 power the limit is not reached, so the claim must fail without using up the reward.
    // After that, one of three taps succeeds, and the claim is also refused after the save is
    // loaded again.
    expect(achievements.claim(first())).toBe(false);
    resourceSpent.emit(Power, first().limit);
    const before = stars();
    expect([1, 2, 3].map(() => achievements.claim(first()))).toEqual([true, false, false]);
    reload();
    expect([achievements.claim(first()), stars() - before]).toEqual([false, first().bonus]);
  });

  it('are removed at the end of the event, but not by a restart, even if the list of events is missing', async () => {
    resourceSpent.emit(Power, 7);
    reload();
    const runs = ActivityManager.data;
    // An undefined list means that the events are not known, which is different from an event that
    // has ended. An update in this state must keep the progress. The list is put back before the
    // check, and the progress is cleared only once the event is really over, at hour 49.
    ActivityManager.data = undefined;
    rules.$updateRun();
    ActivityManager.data = runs;
    rules.$updateRun();
    expect(first().value).toBe(7);
    await event.at(49);
    expect([first().value, cups().achieveCupId]).toEqual([0, '']);
  });

  it('are reset for the next event run', () => {
    resourceSpent.emit(Power, 7);
    TickManager.syncTimestamp(TickManager.timestamp + 56 * DAY);
    event.begin(2);
    setEventCup(SUMMER);
    expect(first().value).toBe(0);
  });
});

describe('the save', () => {
  it('keeps the data of a cup that the table does not offer, until it is offered again', () => {
    rules.startCupActivity(OTHER);
    cups().curCupId = OTHER;
    cup(OTHER).isCupTaken = true;
    cup(OTHER).sceneData.builtObjects.push('1540001');
    cup(OTHER).boardData.initBoardData();
    cup(OTHER).addUnclaimedItem(ICE, 2);
    const before = reload();
    // Takes the cup out of the table while its data is in the save. The first `reload()` loads the
    // save without the cup, and the second one saves in that state. The stored data must be equal
    // to the data from before, or the player would lose the board, the room and the trophy.
    addRow(OTHER, 0);
    reload();
    expect([cups().getCupData(OTHER), cups().curCupId, cups().takenCupIds]).toEqual([undefined, '', []]);
    const asleep = reload();
    expect(asleep.cupDatas).toEqual(before.cupDatas);
    addRow(OTHER);
    reload();
    expect(cups().serialization().cupDatas).toEqual(before.cupDatas);
  });

  it('keeps the received items of a cup that was never started', () => {
    event.save.unclaimedData.addItem(ICE, GetType.Task, 2);
    reload();
    expect([cup(SUMMER).unclaimedItemData.countOf(ICE), cup(SUMMER).hadOpen()]).toEqual([2, false]);
  });

  it('has no data of cups that were never started', () => {
    expect(reload().cupDatas).toEqual([]);
    expect(cup(SUMMER).sceneData.sceneId).toBe('1530001');
  });
});

// The balloons are put on boards of two cups, and neither is the current cup. This shows that
// `clearMarks` must reach the boards of all cups and not just the open one.
test('removes the marks of an ended event from the boards of all cups', () => {
  const items = [SUMMER, OTHER].map((id) => {
    const { boardData } = cup(id);
    boardData.initBoardData();
    const item = boardData.gameBoard.boardGrids.find((grid) => grid.item)?.item ?? expect.fail();
    item.payload.balloon = Object.assign(new BalloonPayload(), { type: BalloonType.NORMAL });
    return item;
  });
  clearMarks('balloon');
  expect(items.map(({ payload }) => payload.hasBalloon)).toEqual([false, false]);
});

test('removes the items of an ended event from all cups', () => {
  const grids = [SUMMER, OTHER].map((id) => {
    const { boardData, unclaimedItemData } = cup(id);
    boardData.initBoardData();
    unclaimedItemData.addItem(FISH, 2);
    const grid = boardData.gameBoard.boardGrids.find((each) => each.item) ?? expect.fail();
    grid.item = newItem(FISH, ItemInitialState.Normal);
    return grid;
  });
  // Takes the id of an item line, not of an item. The fish must disappear from the board and from
  // the list of received items in both cups.
  recycleItemLines(['1470023']);
  expect(grids.map(({ item }) => item?.itemId)).toEqual([undefined, undefined]);
  expect([SUMMER, OTHER].map((id) => cup(id).unclaimedItemData.countOf(FISH))).toEqual([0, 0]);
});

test('shows the red dot of the build cell only if the stars are those of the current room', () => {
  RoomConfigController.warmUp();
  event.stage.controller(CupRoomViewController);
  cups().curCupId = SUMMER;
  const dot = (module: GameModule) => {
    // The red dot depends on the module that is open, so the module must change before the dot is
    // read. Main stars must light it in the main game only, and cup stars in the cup only.
    moduleChanged.emit(module);
    return RedDotManager.getIsShowByTypes([RedDotType.CanUnlockRoomObject]);
  };
  const both = () => [dot(GameModule.Main), dot(GameModule.Cup)];
  const { resData } = event.save;
  resData.setResourceByType(ResourceType.Star, 500);
  const withStars = both();
  resData.setResourceByType(ResourceType.Star, 0);
  resData.setResourceByType(CupStar, 500);
  expect([withStars, both()]).toEqual([
    [true, false],
    [false, true],
  ]);
  // The last call of `both()` left the cup as the open module, so this returns to the main game
  // for the tests that follow.
  moduleChanged.emit(GameModule.Main);
});

test('shows a new level after the celebration of a complete room', async () => {
  RoomConfigController.warmUp();
  const room = event.stage.controller(CupRoomViewController);
  cups().curCupId = SUMMER;
  event.save.resData.setResourceByType(CupStar, 5000);
  const heard: string[] = [];
  registerClass('ViewAutoPopupFlow')(
    class {
      static executeLevelUpProcess = () => heard.push('news');
    },
  );
  registerClass('PassRoomViewController')(
    class extends BaseController {
      playWellDoneAnimation = async () => {};
      /**
       * Notes the button only after a delay. If the process did not wait for it, the news would be
       * noted first and the order in `heard` would be wrong.
       */
      showOKButton = () => delayPromise(5).then(() => heard.push('ok'));
    },
  );
  event.stage.controller(classByName('PassRoomViewController') as NewClass<BaseController>);
  vi.spyOn(room, 'tryShowLevelUpView').mockResolvedValue(true);
  const pieces = RoomConfigController.getObjectModelsWithRoomId(GameModule.Cup, room.roomId).map(({ id }) => id);
  // Builds all pieces of the room except the last one, so that the unlock below completes the room
  // and starts the celebration.
  room.sceneData?.builtObjects.push(...pieces.slice(0, -1));
  void room.runUnlockObjectProcess(pieces.at(-1) ?? expect.fail());
  await event.stage.seconds(60);
  expect(heard).toEqual(['ok', 'news']);
});

test('offers the last order of the current cup until its trophy is won', () => {
  const orders = event.stage.entry.addManager(TaskManager);
  orders.initTasks([TaskType.CupLimitTask]);
  const handler = orders.getTaskHandler(TaskType.CupLimitTask) ?? expect.fail();
  const enter = (id: string) => {
    cups().curCupId = id;
    moduleChanged.emit(GameModule.Cup);
    return handler.getDoingTasks().map((order) => order.canTake());
  };
  // Before the start, the order of the first cup is offered but cannot be taken, and the third cup
  // offers none. After the start, the same order can be taken, and once it is complete it is no
  // longer offered.
  expect([enter(SUMMER), enter(THIRD)]).toEqual([[false], []]);
  rules.startCupActivity(SUMMER);
  expect(enter(SUMMER)).toEqual([true]);
  const reports: unknown[] = [];
  eventTracked.attach('test', (name, { task_id, current_item_num }) => reports.push([name, task_id, current_item_num]));
  for (const order of handler.getDoingTasks()) trackOrder(order);
  eventTracked.detach('test');
  expect(reports).toEqual([
    ['TaskLevel', '1520001', undefined],
    ['levelChallenge_limitedtask_finish', '1520001', 0],
  ]);
  handler.setTaskStateWithId('1520001', TaskState.CompleteTask);
  expect(enter(SUMMER)).toEqual([]);
});
