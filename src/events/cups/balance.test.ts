import { expect, test } from 'vitest';
import { openEvent } from '#activity/testing/openEvent';
import { seededRandom } from '#board/testing/RulesPlay';
import { BaseManager } from '#framework/classes/BaseManager';
import { registerClass } from '#framework/classes/registry';
import { GameModule } from '#framework/constants/GameEnum';
import { TickManager } from '#framework/time/TickManager';
import { CupController } from './CupController';
import './CupLimitTaskHandler';
import './CupSmartTaskHandler';
import './CupTaskHandler';
import './register';
import { CupBot } from './testing/CupBot';

const CUP = '1450001';
const DAY = 86_400;
/**
 * `hours` are the times of the bot's visits, counted from the start of each test day. The bot starts each visit with
 * `energy`.
 */
const HABITS = {
  one: { hours: [12.5], energy: 65 },
  five: { hours: [8, 12.5, 16, 19.5, 22.5], energy: 64 },
} as const;

/** Replaces the real `TabBarManager`, so that the bot is always in the cup. */
@registerClass('TabBarManager')
class InTheCup extends BaseManager {
  readonly currentGameModule = GameModule.Cup;
  readonly isInCupModule = true;
}

/**
 * Returns the day on which the bot wins the trophy, or infinity if it has not won after 42 days. If the time limit ends
 * before that, the bot starts the cup again.
 */
function dayOfTrophy(habit: keyof typeof HABITS, seed: number): number {
  const { rules, save, stage } = openEvent(CupController, { startsRules: true, level: 14 });
  const [start, { hours, energy }] = [TickManager.timestamp, HABITS[habit]];
  stage.entry.addManager(InTheCup);
  const cups = save.cupData ?? expect.fail();
  const cup = cups.getCupData(CUP) ?? expect.fail();
  cups.curCupId = CUP;
  const luck = Math.random;
  Math.random = seededRandom(seed);
  try {
    rules.startCupActivity(CUP);
    const player = new CupBot(stage);
    for (let day = 1; day <= 42; day++) {
      for (const hour of hours) {
        TickManager.syncTimestamp(start + (day - 1) * DAY + hour * 3600);
        if (!cup.isChallenging()) {
          player.sellLines(cup.resetChains);
          rules.startCupActivity(CUP);
        }
        cup.boardData.recoverProduceItemStore(TickManager.timestamp - 7200);
        player.visit(energy);
        if (cup.isCupTaken) return day;
      }
    }
    return Number.POSITIVE_INFINITY;
  } finally {
    Math.random = luck;
  }
}

test('wins the trophy on the sixth day with five visits a day, and after at most five starts of the cup with one visit a day', () => {
  const days = (habit: keyof typeof HABITS) => [1, 2, 3].map((seed) => dayOfTrophy(habit, seed));
  for (const day of days('five')) expect(day).toBe(6);
  for (const day of days('one')) expect(day).toBeLessThanOrEqual(35);
});
