/*
 * Completes one order per board while several events and passes run together, and checks three
 * views of the result: the rewards shown on the order, what the player gains, and what is
 * animated. beforeEach builds the controllers, gives them running activities and fixes the rates.
 * The test then takes the rewards through TaskManager, compares balances from held() and finally
 * lets the payout show its animations. The generated imports must come first, since the pass
 * controllers are looked up by class name.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { ActivityManager } from '#activity/ActivityManager';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import { BoardController } from '#board/registry/BoardController';
import {
  ChefTaskModel,
  MainCardBoxTaskModel,
  MainTaskModel,
  PackModel,
  SummerTaskModel,
} from '#config/generated/models';
import { ZERO } from '#engine/math';
import { ChefController } from '#events/chef/ChefController';
import { CupController } from '#events/cups/CupController';
import { CupTask } from '#events/cups/CupOrders';
import { ChristmasController } from '#events/dicetrip/ChristmasController';
import { GoldenPigController } from '#events/goldenpig/GoldenPigController';
import { ChapterActivityController } from '#events/lover/ChapterActivityController';
import { WorkshopController } from '#events/workshop/WorkshopController';
import type { BaseController } from '#framework/classes/BaseController';
import { classByName, type NewClass } from '#framework/classes/registry';
import { BoardType } from '#framework/constants/BoardType';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { BasePassCardViewController } from '#pass/BasePassCardViewController';
import { passes } from '#pass/passes';
import type { EnActivityType } from '#schema/pb';
import { TabBarManager } from '#shell/tabs/TabBarManager';
import { rewardImageName } from '#tasks/cells/rewardImage';
import { BaseTask, type TaskRow } from '#tasks/orders/BaseTask';
import { TaskManager } from '#tasks/TaskManager';
import './generated/classes';
import './generated/features/events/chef';
import './generated/features/events/cups';
import './generated/features/events/dicetrip';
import './generated/features/events/goldenpig';
import './generated/features/events/lover';
import './generated/features/events/workshop';
import './generated/features/pass';

/* Tests what an order gives while several events add rewards to orders. */

const { MAIN, CUP, CHEF } = BoardType;
/**
 * An order gives one point of an event for this number of stars. The keys are ids of rows in packs.tsv. Set here,
 * because the real numbers may change.
 */
const PRICES = { 30255: 10, 30256: 5, 30277: 4, 30278: 3, 30301: 7 };
/**
 * Does not divide evenly by most prices, so rounding shows in the results: 25 / 10 gives 2, 25 / 4
 * gives 6 and 25 / 3 gives 8, while the kitchen expects 4 for 25 / 7.
 */
const STARS = 25;

let event: OpenEvent<ChefController>;
let orders: TaskManager;

const passNames = Object.keys(passes);
/**
 * Can come back empty, so callers use optional access or skip the missing pass.
 */
const passNamed = (name: string) => Entry.getControllerByName(`${name}ViewController`, BasePassCardViewController);

beforeEach(() => {
  event = openEvent(ChefController);
  const { stage, rules: kitchen } = event;
  const make = (type: NewClass<BaseController>) => stage.controller(type);
  const events = [ChristmasController, GoldenPigController, ChapterActivityController, WorkshopController].map(make);
  const cups = stage.controller(CupController);
  for (const name of passNames) make(classByName(`${name}ViewController`) as NewClass<BaseController>);
  // The run that openEvent created serves as the template for the runs of the other events, so the
  // setup fails if there is none.
  const [run = expect.fail()] = ActivityManager.data ?? [];
  // Collects each activity type once, even if controllers share it, and skips controllers that
  // have no activityType.
  const types = new Set(
    [kitchen, ...events, cups, ...passNames.map(passNamed)].flatMap((rules) =>
      rules && 'activityType' in rules ? [rules.activityType as EnActivityType] : [],
    ),
  );
  ActivityManager.data = [...types].map((type) => ({ ...run, type, activityId: String(type) }));
  // Runs again because the list of activities has just been replaced. The controllers start only
  // after this, when their runs exist.
  stage.entry.getManager(ActivityManager)?.onInit();
  for (const rules of [kitchen, ...events]) rules.gameStart();
  // The cup is started by its id and not by gameStart, and the save below must name the same cup.
  cups.startCupActivity('1450001');
  Object.assign(event.save.cupData ?? {}, { curCupId: '1450001' });
  // Overwrites rows of the loaded table in place. An id without a row is skipped silently, so the
  // order would then give other numbers than expected.
  for (const [id, unlockprice] of Object.entries(PRICES))
    Object.assign(PackModel.getModelById(id) ?? {}, { unlockprice });
  // Half of 25 stars is 12.5, which the expected results round up to 13.
  for (const rules of [Entry.getController(GoldenPigController), Entry.getController(ChapterActivityController)])
    Object.assign(rules?.activityData ?? {}, { rate: 0.5 });
  stage.entry.addManager(TabBarManager);
  orders = stage.entry.addManager(TaskManager);
});

/** Returns how much the player has of everything that orders may give. */
function held(): ReadonlyMap<string, number> {
  const { resData } = event.save;
  // Pass points are kept in each pass's own data and not in resData, so they are read separately
  // and keyed by the pass name.
  const points = passNames.map((name): [string, number] => [name, passNamed(name)?.passCardData.exp ?? 0]);
  // A numeric enum also lists its member names as values, and this keeps only the numbers.
  const resources = Object.values(ResourceType).filter((type) => typeof type === 'number');
  // Pass names and resource names share one map, so a resource named like a pass would replace its
  // points.
  return new Map([
    ...points,
    ...resources.map((type): [string, number] => [ResourceType[type], resData.getResourceByType(type)]),
  ]);
}

// The texts in shown and gained are an amount and a name, and those in flown are an amount and a
// pass id. The icon_snowflake points are in shown and flown but not in gained, because held()
// reads only pass points and resources.
test.each([
  {
    where: 'on the main board',
    board: MAIN,
    Order: BaseTask,
    Row: MainTaskModel,
    shown: ['2 icon_18', '6 icon_snowflake', '1 icon_stone_1', '13 icon_aixin', '25 res_0', '13 res_31'],
    gained: [
      '2 SpritePassCard',
      '13 LoverPassCard',
      '13 Lover_star',
      '13 GoldenPigPassCard',
      '13 GoldenPig',
      '25 Star',
    ],
    flown: ['2 to 41', '6 to 43', '13 to 50', '13 to 49'],
  },
  {
    where: 'for cards',
    board: MAIN,
    Order: BaseTask,
    Row: MainCardBoxTaskModel,
    shown: ['5 icon_18', '8 icon_snowflake', '1 icon_stone_1', '13 icon_aixin', '25 res_0', '13 res_31'],
    gained: [
      '5 SpritePassCard',
      '13 LoverPassCard',
      '13 Lover_star',
      '13 GoldenPigPassCard',
      '13 GoldenPig',
      '25 Star',
    ],
    flown: ['5 to 41', '8 to 43', '13 to 50', '13 to 49'],
  },
  {
    where: 'in the kitchen',
    board: CHEF,
    Order: BaseTask,
    Row: ChefTaskModel,
    shown: ['4 icon_hat', '25 res_0'],
    gained: ['4 ChefPassCard', '25 Star'],
    flown: ['4 to 31'],
  },
  {
    where: 'on the board of a cup',
    board: CUP,
    Order: CupTask,
    Row: SummerTaskModel,
    shown: ['25 res_0', '8 icon_snowflake', '25 cup_pass_1450001', '13 res_31'],
    gained: ['25 SummerPasscard', '13 GoldenPigPassCard', '13 GoldenPig', '25 Star'],
    flown: ['8 to 43', '25 to 1450001', '13 to 49'],
  },
])('an order $where gives the rewards of its events, and animates them later', ({ board, Order, Row, ...expected }) => {
  // Set for each case, because the result must agree with the board entered on the next line.
  vi.spyOn(TabBarManager.prototype, 'isInCupModule', 'get').mockReturnValue(board === CUP);
  BoardController.enterBoard(board);
  // The row has stars but no reward items of its own, so whatever else the order gives comes from
  // the events.
  const row = Object.assign(new Row(), { id: '1', taskType: 1, rewardMagicnum: STARS, rewardItems: [], taskItems: [] });
  const order = new (Order as new (row: TaskRow) => BaseTask)(row);
  // Filters by board as well, since an order can carry rewards that do not apply where it is
  // shown.
  const shown = order.rewardItems
    .filter(({ type }) => orders.rewardCondition(type, board))
    .map(({ type, count }) => `${count} ${rewardImageName(type)}`);
  const flown: string[] = [];
  // Listens before the rewards are taken, so an animation that starts too early is caught. Only an
  // explicit false counts, so gains without the flag are left out.
  EventManager.instance?.addListener(EventName.UP_PASSCARD_RES, (gain) => {
    if (gain?.isNotShowAnimation === false) flown.push(`${gain.addValue} to ${gain.passCardId}`);
  });
  const before = held();
  const payout = orders.takeTaskCompleteRewards(order, ZERO, board);
  // Compares balances before the payout is shown, which proves that the rewards are booked without
  // waiting for the animation. Unchanged entries are dropped.
  const gained = [...held()].flatMap(([name, now]) => {
    const more = now - (before.get(name) ?? 0);
    return more ? [`${more} ${name}`] : [];
  });
  // Taking the rewards must not animate anything yet. The events for flown may come only from
  // show.
  expect(flown).toEqual([]);
  payout.show(ZERO);
  // The order of gained follows the map and has no meaning, so both sides are sorted. The order of
  // shown and flown is checked as it is.
  expect({ shown, gained: gained.sort(), flown }).toMatchObject({
    shown: expected.shown,
    gained: expected.gained.toSorted(),
    flown: expected.flown,
  });
});
