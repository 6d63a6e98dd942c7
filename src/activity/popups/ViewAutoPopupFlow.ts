import { isBuilding, isMasked, isOpeningView } from '#activity/playerLocation';
import { isPlayerBusy } from '#board/boardMoments';
import { BoardController } from '#board/registry/BoardController';
import { engine } from '#engine/Engine';
import { WorkflowKit } from '#framework/async/WorkflowKit';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { TickManager } from '#framework/time/TickManager';
import { TimerManager } from '#framework/time/TimerManager';
import { SDKManager } from '#platform/SDKManager';
import * as flows from './flows';
import { type Popup, popupByName } from './Popup';
import { ShowViewTask } from './ShowViewTask';

const CHECK_INTERVAL_SECONDS = 30;
/** After the player has opened a board, the `OnlineInterval` flow does not start for this many seconds. */
const QUIET_SECONDS_ON_BOARD = 60;
/** At the start of the game, windows that are useful for less than this many seconds can open before others. */
const ENDS_SOON_SECONDS = 2 * 86_400;
const GUIDED_TABS = ['CardViewController', 'CupListViewController', 'TabRankViewController'] as const;

type FlowName =
  | 'GameStart'
  | 'LevelUp'
  | 'OnlineInterval'
  | 'CloseView'
  | 'CheckTimeout'
  | 'DisplayGiftFlow'
  | 'DisplayGiftFlow2'
  | 'JoinGameBoardView';

/**
 * Starts the flows that open windows automatically, at moments such as a new level or a closed window. `flows.ts` lists
 * the windows of each flow.
 */
@registerClass('ViewAutoPopupFlow')
export class ViewAutoPopupFlow {
  private static loop = 0;
  /** Value of `engine.time` when the player opened a board. */
  private static boardOpenedAt = Number.NEGATIVE_INFINITY;

  static warmUp(): void {
    if (ViewAutoPopupFlow.loop) return;
    const runFlow = () => ViewAutoPopupFlow.runOnlineIntervalProcess();
    ViewAutoPopupFlow.loop =
      Entry.getManager(TimerManager)?.loopCall(CHECK_INTERVAL_SECONDS, CHECK_INTERVAL_SECONDS, runFlow) ?? 0;
    BoardController.registerEnterBoardEvent(() => {
      ViewAutoPopupFlow.boardOpenedAt = engine.time;
    });
  }

  static executeGameStartProcess(): void {
    start('GameStart', flows.gameStart(isDue, selectEndingSoon), () => {
      void SDKManager.Pay.orders.check();
      ViewAutoPopupFlow.executeTabBarItemUnlockGuide();
    });
  }

  static executeLevelUpProcess(): void {
    if (!isBuilding()) {
      start('LevelUp', flows.levelUp(), () => ViewAutoPopupFlow.executeTabBarItemUnlockGuide());
    }
  }

  static runOnlineIntervalProcess(): void {
    const isBusy =
      isBuilding() ||
      WorkflowKit.hasPipeline('OnlineInterval') ||
      isMasked() ||
      isOpeningView() ||
      engine.time - ViewAutoPopupFlow.boardOpenedAt < QUIET_SECONDS_ON_BOARD ||
      Entry.getController('UpLevelViewController')?.isViewVisible ||
      isPlayerBusy.ask();
    if (isBusy) return;
    start('OnlineInterval', flows.onlineInterval, () => WorkflowKit.removePipeline('OnlineInterval'), false);
  }

  static executeCloseViewProcess(): void {
    if (isMasked() || isOpeningView()) return;
    start('CloseView', flows.closeView, () => ViewAutoPopupFlow.executeCheckTimeoutProcess());
  }

  static executeCheckTimeoutProcess(): void {
    if (!isMasked()) start('CheckTimeout', flows.checkTimeout);
  }

  static executeGiftViewProcess(): void {
    if (!isBuilding()) start('DisplayGiftFlow', flows.displayGift);
  }

  static executeGiftViewProcess2(): void {
    if (!isBuilding()) start('DisplayGiftFlow2', flows.displayGift2);
  }

  static joinGameBoardView(end?: () => void): void {
    if (!isBuilding()) start('JoinGameBoardView', flows.joinBoard, end);
  }

  /** Starts the tutorial of one new tab at most. */
  static executeTabBarItemUnlockGuide(): void {
    GUIDED_TABS.some((name) => Entry.getController(name)?.tryStartUnlockGuide());
  }
}

const isDue = (name: string): boolean => taskOf(name)?.predicate() ?? false;

/** Returns the due windows that end soon, the earliest end first. */
function selectEndingSoon(names: readonly string[]): readonly string[] {
  const endTimes = new Map<string, number>();
  for (const name of names) {
    const end = popupOf(name)?.getEndTime?.() ?? Number.POSITIVE_INFINITY;
    if (end - TickManager.timestamp < ENDS_SOON_SECONDS && isDue(name)) endTimes.set(name, end);
  }
  return [...endTimes].sort(([, one], [, other]) => one - other).map(([name]) => name);
}

/** Finds a popup by its name in a flow. "Name:login" is the popup "Name" in the flow at the start of the game. */
const popupOf = (name: string): Popup | undefined => popupByName(name) ?? popupByName(name.split(':')[0] ?? '');

function taskOf(name: string, isSilent = false): ShowViewTask | undefined {
  const popup = popupOf(name);
  return popup && new ShowViewTask(name, popup, isSilent);
}

/** Starts a flow. An earlier flow with the same name continues until its end. */
function start(name: FlowName, windows: readonly string[], end?: () => void, stopWhenTaskFailed = true): void {
  const pipeline = WorkflowKit.createPipeline(name);
  for (const window of windows) {
    const task = taskOf(window, name === 'GameStart');
    if (task) pipeline.append(task);
  }
  pipeline.stopWhenTaskFailed = stopWhenTaskFailed;
  pipeline.flow(() => end?.());
}

declare module '#framework/classes/Statics' {
  interface Statics {
    ViewAutoPopupFlow: typeof ViewAutoPopupFlow;
  }
}
