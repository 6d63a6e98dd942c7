import { BoardFuncHelper } from '#board/registry/BoardFuncHelper';
import { TaskType } from '#data/enums/TaskType';
import { ScrollView } from '#engine/components/ScrollView';
import { BoardType } from '#framework/constants/BoardType';
import { Entry } from '#framework/Entry';
import { TickManager } from '#framework/time/TickManager';
import { TaskView } from '#tasks/bar/TaskView';
import { findCoveredButtons } from './coveredButtons';
import { findButton, findButtonPaths, GameNavigator } from './GameNavigator';
import type { HeadlessGame } from './HeadlessGame';
import { boardInFront, hideItemsOf, readyOrders } from './touchTrials';
import { WindowOpener } from './WindowOpener';

/** Distance that the order bar scrolls between two checks, in design units: half the width of the screen. */
const SCROLL_STEP = 375;
/**
 * Entrances. All of them are tapped, although they can have the same path. Of other buttons with the same path, only
 * the first one is tapped.
 */
const ENTRANCE = /\/btn_content\//;
const NUMBERED = / \d+$/;
const HALF_AN_HOUR_SECONDS = 1800;

/**
 * Taps the buttons of a page while many features are active, and searches for buttons that are covered by other nodes.
 */
export class CoveredButtonSearch {
  private readonly found = new Map<string, string>();
  private readonly navigator: GameNavigator;
  private readonly windows: WindowOpener;

  constructor(private readonly game: HeadlessGame) {
    this.navigator = new GameNavigator(game);
    this.windows = new WindowOpener(game);
  }

  get faults(): string[] {
    return [...this.found].map(([fault, where]) => `${where}: ${fault}`);
  }

  /**
   * Activates the sand clock, the fortunate cat and double energy, and replaces the order that gives points for the
   * pass.
   */
  async activateFeatures(): Promise<void> {
    await this.navigator.loadWindowCode();
    await this.navigator.goHome();
    Entry.getController('FortunateCatController')?.takeFreeRight();
    this.game.save.playerData.setCDTime(TickManager.timestamp + HALF_AN_HOUR_SECONDS, HALF_AN_HOUR_SECONDS);
    if (BoardFuncHelper.isDoubleBetFuncOpen()) BoardFuncHelper.toggleDoubleBet();
    // Replaces the first order that gives points for the pass. It needs only one item, but the next order needs two.
    const orders = Entry.getManager('TaskManager');
    const flowers = orders?.getAllDoingTasks(BoardType.MAIN).find(({ taskType }) => taskType === TaskType.RosePassTask);
    if (flowers) orders?.getNextTasks(TaskType.RosePassTask, flowers.taskId, BoardType.MAIN);
  }

  /**
   * Goes to the page to which `steps` lead, taps its buttons, and searches for covered ones. Returns the number of
   * tapped buttons.
   */
  async openAllButtons(steps: readonly string[]): Promise<number> {
    const { game, navigator } = this;
    await navigator.goHome();
    const place = await this.goTo(steps);
    await this.check(place);
    await this.checkOrderBar(place);
    // Closes the hints that have opened while the bot did nothing.
    await navigator.closeWindows();
    const paths = findButtonPaths().filter((path) => ENTRANCE.test(path) || !NUMBERED.test(path));
    let opened = 0;
    for (const path of paths) {
      const button = findButton(path);
      if (!button) continue;
      opened++;
      await game.tap(button);
      await game.wait(2);
      await this.check(`${path} of ${place}`);
      const back = await navigator.closeWindows();
      if (back === place) continue;
      // If no button closes a window, it is closed by code, so that the search can continue.
      if (!back) await this.windows.close();
      await navigator.goHome();
      await this.goTo(steps);
    }
    return opened;
  }

  private async goTo(steps: readonly string[]): Promise<string> {
    await this.navigator.follow(steps);
    return (await this.navigator.closeWindows()) ?? 'nowhere';
  }

  /** Checks the order bar twice, because orders look different when they are ready. */
  private async checkOrderBar(place: string): Promise<void> {
    const [board, bar] = [boardInFront(), TaskView.instantiate];
    const list = bar?.getComponentWithName('scrollview', ScrollView);
    if (!board || !bar || !list) return;
    for (const isReady of [true, false]) {
      if (!isReady) for (const order of readyOrders(bar)) hideItemsOf(board, order);
      for (let x = 0; x < list.maxOffset.x + SCROLL_STEP; x += SCROLL_STEP) {
        void list.scrollTo({ x });
        await this.game.wait(1);
        await this.check(place);
      }
    }
  }

  private async check(where: string): Promise<void> {
    const met = findCoveredButtons();
    if (!met.length) return;
    // Pages may still move, and lists may still be loading. So a fault only counts if it is still there after 3
    // seconds.
    await this.game.wait(3);
    for (const fault of findCoveredButtons())
      if (met.includes(fault) && !this.found.has(fault)) this.found.set(fault, where);
  }
}
