import { isPlayerBusy } from '#board/boardMoments';
import { BoardController } from '#board/registry/BoardController';
import { engine } from '#engine/Engine';
import { Entry } from '#framework/Entry';
import { registerClass } from '#framework/registry';
import { TickManager } from '#framework/TickManager';
import { TimerManager } from '#framework/TimerManager';
import { WorkflowKit } from '#framework/WorkflowKit';
import { SDKManager } from '#platform/SDKManager';
import * as flows from './flows';
import { type Popup, popupByName } from './Popup';
import { ShowViewTask } from './ShowViewTask';
import { isBuilding, isMasked, isOpeningView } from './where';

const INTERVAL = 30;
/** Seconds in which nobody disturbs a player who has come to a board. */
const SETTLING = 60;
/** Seconds: what ends within them may be over before somebody who comes once a day hears of it another time. */
const HASTE = 2 * 86_400;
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
 * Lets windows open by themselves at the quiet moments of the game: each moment has its list (flows.ts), whose windows
 * get their turn one after another.
 */
@registerClass('ViewAutoPopupFlow')
export class ViewAutoPopupFlow {
  private static loop = 0;
  /** When the player came to the board. */
  private static joined = Number.NEGATIVE_INFINITY;

  static warmUp(): void {
    if (ViewAutoPopupFlow.loop) return;
    const look = () => ViewAutoPopupFlow.runOnlineIntervalProcess();
    ViewAutoPopupFlow.loop = Entry.getManager(TimerManager)?.loopCall(INTERVAL, INTERVAL, look) ?? 0;
    BoardController.registerEnterBoardEvent(() => {
      ViewAutoPopupFlow.joined = engine.time;
    });
  }

  static executeGameStartProcess(): void {
    start('GameStart', flows.gameStart(isDue, inHaste), () => {
      void SDKManager.Pay.queryOrder(false);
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
      engine.time - ViewAutoPopupFlow.joined < SETTLING ||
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

  /** One new tab at a time is explained. */
  static executeTabBarItemUnlockGuide(): void {
    GUIDED_TABS.some((name) => Entry.getController(name)?.tryStartUnlockGuide());
  }
}

const isDue = (name: string): boolean => taskOf(name)?.predicate() ?? false;

/** The shortest time first. */
function inHaste(names: readonly string[]): readonly string[] {
  const soon = new Map<string, number>();
  for (const name of names) {
    const end = popupOf(name)?.lasts?.() ?? Number.POSITIVE_INFINITY;
    if (end - TickManager.timestamp < HASTE && isDue(name)) soon.set(name, end);
  }
  return [...soon].sort(([, one], [, other]) => one - other).map(([name]) => name);
}

/** "Name:login" is the same window, opened at the start of the game. */
const popupOf = (name: string): Popup | undefined => popupByName(name) ?? popupByName(name.split(':')[0] ?? '');

function taskOf(name: string, isSilent = false): ShowViewTask | undefined {
  const popup = popupOf(name);
  return popup && new ShowViewTask(name, popup, isSilent);
}

/** An earlier run of the same flow goes on to its own end. */
function start(name: FlowName, windows: readonly string[], end?: () => void, stopWhenTaskFailed = true): void {
  const pipeline = WorkflowKit.createPipeline(name);
  for (const window of windows) {
    const task = taskOf(window, name === 'GameStart');
    if (task) pipeline.append(task);
  }
  pipeline.stopWhenTaskFailed = stopWhenTaskFailed;
  pipeline.flow(() => end?.());
}

declare module '#framework/Statics' {
  interface Statics {
    ViewAutoPopupFlow: typeof ViewAutoPopupFlow;
  }
}
