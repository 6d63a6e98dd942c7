import { expect, test, vi } from 'vitest';
import type { Activity } from '#activity/Activity';
import { openEvent } from '#activity/testing/openEvent';
import '#board/rules/allRules';
import { BoardExtraBornController } from '#board/rules/BoardExtraBornController';
import { seededRandom } from '#board/testing/RulesPlay';
import { CardController } from '#cards/CardController';
import '#cards/UserCardDataModel';
import '#cards/orders/MainCardTaskHandler';
import { classByName, type NewClass } from '#framework/classes/registry';
import { BoardType } from '#framework/constants/BoardType';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { TickManager } from '#framework/time/TickManager';
import type { BasePassCardViewController } from '#pass/BasePassCardViewController';
import '#pass/passRules';
import { TaskManager } from '#tasks/TaskManager';
import { ChefController } from './ChefController';
import './ChefLimitedTaskHandler';
import './ChefSmartTaskHandler';
import './ChefTaskHandler';
import { play } from './play';
import './register';

const [HOUR, DAY] = [3600, 86_400];
/** Energy that the player spends on the main board before each visit to the kitchen. */
const ENERGY = 130;
const CARD_BOX = '10245';

/**
 * Plays a contest of six days, and returns the results. `hours` are the times of the daily visits, counted from the
 * hour at which the contest has started.
 */
async function playContest(hours: readonly number[]) {
  vi.spyOn(Math, 'random').mockImplementation(seededRandom(1));
  const { stage, save, rules } = openEvent(ChefController, { startsRules: true, level: 20 });
  const end = TickManager.timestamp + 6 * DAY;
  Object.assign(rules.activity as Activity, { endOpenTime: end, offlineTime: end + DAY });
  stage.controller(CardController);
  const orders = stage.entry.addManager(TaskManager);
  orders.initTasks();
  orders.onEnterTaskView(BoardType.CHEF);
  stage.controller(BoardExtraBornController).onGameStart();
  const pass = stage.controller(classByName('ChefPassCardViewController') as NewClass<BasePassCardViewController>);
  pass.gameStart();
  const pause = async (seconds: number) => {
    TickManager.syncTimestamp(TickManager.timestamp + seconds);
    await stage.frames(1, Math.min(seconds, 5));
    save.resData.getPowerRecoverData(ResourceType.ChefPower).countPower();
  };
  const begun = TickManager.timestamp;
  const reached: { pass: number; runs: number }[] = [];
  for (let day = 0; day < 6; day++) {
    let runs = 0;
    for (const hour of hours) {
      await pause(begun + day * DAY + hour * HOUR - TickManager.timestamp);
      save.resData.setResourceByType(ResourceType.Power, ENERGY);
      for (let spent = 0; spent < ENERGY; spent++) save.resData.minusResource(ResourceType.Power, 1);
      const before = rules.userChefData?.timedRuns.taskStartTime;
      await play({ wait: pause });
      if (rules.userChefData?.timedRuns.taskStartTime !== before) runs++;
    }
    pass.passCardUpLevel();
    reached.push({ pass: pass.reachedLevels, runs });
  }
  expect(stage.logTexts('error')).toEqual([]);
  const boxes = save.unclaimedData.unclaimedItemData.countOf(CARD_BOX);
  return { reached, levels: pass.fixedModels.length, boxes };
}

test('with one visit a day, the player reaches a third of the pass, and gets timed orders from the second day on', async () => {
  const { reached, levels, boxes } = await playContest([12.5]);
  expect(reached.map(({ runs }) => runs)).toEqual([0, 1, 1, 1, 1, 1]);
  expect((reached[5]?.pass ?? 0) / levels).toBeGreaterThan(0.3);
  expect(boxes).toBe(0);
});

test('with five visits a day, the player completes the pass in the last two days, and also gets card boxes', async () => {
  const { reached, levels, boxes } = await playContest([8, 12.5, 16, 19.5, 22.5]);
  expect(reached[0]?.runs).toBeGreaterThan(2);
  expect([reached[3]?.pass, reached[5]?.pass].map((level = 0) => level >= levels)).toEqual([false, true]);
  expect(boxes).toBeGreaterThan(0);
});
