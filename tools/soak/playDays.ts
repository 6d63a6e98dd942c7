import '#activity/ActivityCtrlManager';
import { ActivityManager } from '#activity/ActivityManager';
import type { EventPlay, ProgressReport } from '#activity/testing/EventPlayContext';
import { energySpent, mergeShown } from '#board/boardMoments';
import { ItemHelper } from '#board/items/ItemHelper';
import { BoardViewController } from '#board/screen/BoardViewController';
import { seededRandom } from '#board/testing/RulesPlay';
import { resourceEarned } from '#data/saveMoments';
import { startNewlyRegistered } from '#framework/boot/createListed';
import type { IGame } from '#framework/boot/IGame';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { delayPromise } from '#framework/utils/GameUtils';
import { BaseViewController } from '#framework/views/BaseViewController';
import { ViewAction, ViewManager } from '#framework/views/ViewManager';
import { features } from '#game/generated/features';
import { passes } from '#pass/passes';
import { SDKManager } from '#platform/SDKManager';
import { EnActivityType } from '#schema/pb';
import { joinSave } from '#server/save/saveParts';
import type { LiveEvent } from '#server/World';
import '#shell/prompt/CommonViewController';
import '#shell/prompt/CommonView';
import { orderHandedIn } from '#tasks/orderMoments';
import type { BaseTask } from '#tasks/orders/BaseTask';
import { openEvents } from '../openEvents';
import { loadPlayedSave } from '../players/cachedSave';
import { prepareSave } from '../players/prepareSave';
import { BoardBot } from './BoardBot';
import { foldersOf, playsOf } from './eventPlays';
import { sumEventRewards } from './eventRewards';
import { openGame, type SoakGame } from './openGame';
import { nextDay, playDay, type VisitsPerDay } from './visits';

/** Seconds of play after which the bot is as fast as a practised player. */
const PRACTISED_SECONDS = 10 * 3600;
/** Item level from which on a merge counts in `goodMerges`. */
const GOOD_ITEM_LEVEL = 3;
/** Seconds until an open window is closed. It is long enough for the windows that the bot uses itself. */
const WINDOW_SECONDS = 20;
/** Names of the managers and controllers to create. Events and passes register their own. */
const EMPTY_LISTS: Pick<IGame, 'customManagerNames' | 'controllerNames' | 'viewControllerNames'> = {
  customManagerNames: () => [],
  controllerNames: () => ['PassCardController', 'CommonViewController'],
  viewControllerNames: () => [],
};

export interface PlayDaysOptions {
  readonly level: number;
  readonly visits: VisitsPerDay;
  readonly days: number;
  readonly seed?: number;
  /** Events that start on the first day. */
  readonly events?: readonly EnActivityType[];
  /**
   * True for a new player whose level is set to `level`. This starts faster than a played save, but the results are not
   * realistic.
   */
  readonly isNew?: boolean;
  onMerge?(itemId: string): void;
  onEnergy?(amount: number): void;
  onOrder?(order: BaseTask): void;
}

/** Result of a day. Energy, merges, orders and stars are totals from the first day on. */
export interface DayResult {
  readonly day: number;
  readonly level: number;
  readonly energy: number;
  readonly merges: number;
  /** Merges to items of level 3 or higher. */
  readonly goodMerges: number;
  readonly orders: number;
  readonly stars: number;
  /** Progress in each event, by its name. */
  readonly reached: ReadonlyMap<string, ProgressReport>;
  /** Value of the rewards from events, in energy, by their source. */
  readonly won: ProgressReport;
}

/**
 * Plays the board and some events for several days, at the pace of a player. Designers use the result to balance the
 * tables.
 */
export async function playDays(
  options: PlayDaysOptions,
): Promise<{ days: readonly DayResult[]; faults: readonly string[] }> {
  const { level, visits, days, seed = 1, events = [], isNew = false } = options;
  const originalRandom = Math.random;
  const random = seededRandom(seed);
  const start = nextDay(Date.now() / 1000);
  const saveOptions = { guidesDone: true, resources: new Map(), items: [], cards: 0 };
  const played = isNew ? undefined : prepareSave(await loadPlayedSave(level, 'visits'), saveOptions, start);
  Math.random = random;
  try {
    // The raffle is left out, because this game has no server that could grant the tickets.
    const runs = (openEvents(events.join(), start) ?? []).filter(
      ({ type }) => type !== EnActivityType.ACTIVITY_TYPE_RAFFLE,
    );
    await loadFeatures(runs);
    const game = await openGame(start * 1000, played && joinSave(played));
    game.screen.save.playerData.level = Math.max(level, game.screen.save.level);
    const plays = await startEvents(game, runs);
    const done = countActions(options);
    const won = sumEventRewards(game.screen.save, 1 / Math.max(1, events.length));
    const bot = new BoardBot(game.screen, game.orders, game.rooms, random);
    bot.seconds = PRACTISED_SECONDS;
    const rows: DayResult[] = [];
    for (let day = 0; day < days; day++) {
      const reached = new Map<string, ProgressReport>();
      await playDay(game, bot, start + day * 86_400, visits, {
        onVisitEnd: async () => {
          for (const [name, play] of plays) {
            const now = await play(bot);
            // Features that only sell something have no progress.
            if (Object.keys(now).length) reached.set(name, { ...reached.get(name), ...now });
          }
        },
      });
      rows.push({ day: day + 1, level: game.screen.save.level, ...done, reached, won: { ...won } });
    }
    return { days: rows, faults: [...bot.faults, ...game.stage.logTexts('error')] };
  } finally {
    Math.random = originalRandom;
  }
}

/** Loads the code of the passes and of these events. */
async function loadFeatures(runs: readonly LiveEvent[]): Promise<void> {
  const wanted = ['pass', ...runs.flatMap(({ type }) => foldersOf(type))];
  if (runs.length) await Promise.all(features.filter(({ name }) => wanted.includes(name)).map(({ load }) => load()));
}

async function startEvents(
  { stage }: SoakGame,
  runs: readonly LiveEvent[],
): Promise<readonly (readonly [event: string, EventPlay])[]> {
  if (!runs.length) return [];
  // Some events are available only if the game can sell something.
  Object.defineProperty(SDKManager.Pay, 'hasPay', { configurable: true, get: () => true });
  ActivityManager.data = runs;
  stage.entry.addManager(ActivityManager);
  startNewlyRegistered(stage.entry, EMPTY_LISTS as IGame);
  // Loads the code of all windows in advance. Otherwise the game time at which a window opens would depend on the speed
  // of the machine.
  await Promise.all(stage.entry.controllers.map((each) => each instanceof BaseViewController && each.vm_load()));
  closeWindows(stage);
  const plays = runs.flatMap(({ type, activityName }) =>
    [...playsOf(type), async () => () => claimPassRewards(type)].map(
      async (load) => [activityName, await load()] as const,
    ),
  );
  return Promise.all(plays);
}

/** From now on, closes each window after `WINDOW_SECONDS`, because the bot leaves most of them open. */
function closeWindows({ entry }: SoakGame['stage']): void {
  const board = entry.getController(BoardViewController);
  const openings = new Map<unknown, number>();
  entry.getManager(ViewManager)?.interpolate({
    canDealWithViewController: (controller) => (controller as unknown) !== board,
    executeWithViewAction: (controller, action) => {
      if (action !== ViewAction.Show) return;
      const opening = (openings.get(controller) ?? 0) + 1;
      openings.set(controller, opening);
      // If the window has opened again in the meantime, it stays open for its full time.
      void delayPromise(WINDOW_SECONDS).then(() => openings.get(controller) === opening && controller.hideView());
    },
  });
}

/** Returns an empty object if the event has no pass. */
function claimPassRewards(event: EnActivityType): ProgressReport {
  const passOfEvent = Object.values(passes).find((pass) => pass.event === event && pass.run === undefined);
  const pass = passOfEvent && Entry.getController('PassCardController')?.getPassControllerByActivityType(event);
  if (!pass) return {};
  // Some points count for the level only after this call.
  pass.passCardUpLevel();
  pass.getAllRewards();
  const passLevels = passOfEvent.levels().filter(({ pointLoop }) => !pointLoop).length;
  return { passLevel: pass.reachedLevels, passLevels, passPoints: pass.passCardValue };
}

function countActions({ onMerge, onEnergy, onOrder }: PlayDaysOptions) {
  const done = { energy: 0, merges: 0, goodMerges: 0, orders: 0, stars: 0 };
  mergeShown.attach('playRun', ({ nextItemId = '' }) => {
    done.merges++;
    if ((ItemHelper.itemConfigForId(nextItemId)?.lv ?? 0) >= GOOD_ITEM_LEVEL) done.goodMerges++;
    onMerge?.(nextItemId);
  });
  energySpent.attach('playRun', (amount) => {
    done.energy += amount;
    onEnergy?.(amount);
  });
  orderHandedIn.attach('playRun', (order) => {
    done.orders++;
    onOrder?.(order);
  });
  resourceEarned.attach('playRun', (type, amount) => {
    if (type === ResourceType.Star) done.stars += amount;
  });
  return done;
}
