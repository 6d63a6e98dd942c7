import { BoardFuncHelper } from '#board/registry/BoardFuncHelper';
import { TaskType } from '#data/TaskType';
import { ScrollView } from '#engine/components/ScrollView';
import { BoardType } from '#framework/BoardType';
import { Entry } from '#framework/Entry';
import { TickManager } from '#framework/TickManager';
import { TaskView } from '#tasks/bar/TaskView';
import { findCoveredButtons } from './coveredButtons';
import { findButton, findButtonPaths, GameNavigator } from './GameNavigator';
import type { HeadlessGame } from './HeadlessGame';
import { boardInFront, hideItemsOf, readyOrders } from './touchTrials';
import { WindowOpener } from './WindowOpener';

/** Design units from one look along the orders to the next: half a screen. */
const SCROLL_STEP = 375;
/** Of other rows of equal buttons the first is enough. */
const ENTRANCE = /\/btn_content\//;
const NUMBERED = / \d+$/;
const HALF_AN_HOUR_SECONDS = 1800;

/** Opens every door of a place while as much as possible is going on, and looks for buttons that no finger reaches. */
export class CoveredButtonSearch {
  private readonly found = new Map<string, string>();
  private readonly navigator: GameNavigator;
  private readonly windows: WindowOpener;

  constructor(private readonly session: HeadlessGame) {
    this.navigator = new GameNavigator(session);
    this.windows = new WindowOpener(session);
  }

  get faults(): string[] {
    return [...this.found].map(([fault, where]) => `${where}: ${fault}`);
  }

  /** The sand clock runs, the cat sits on the orders, and energy counts double. */
  async activateFeatures(): Promise<void> {
    await this.navigator.loadWindowCode();
    await this.navigator.goHome();
    Entry.getController('FortunateCatController')?.takeFreeRight();
    this.session.save.playerData.setCDTime(TickManager.timestamp + HALF_AN_HOUR_SECONDS, HALF_AN_HOUR_SECONDS);
    if (BoardFuncHelper.isDoubleBetFuncOpen()) BoardFuncHelper.toggleDoubleBet();
    // The first order for flowers wants one thing only, the next one two.
    const orders = Entry.getManager('TaskManager');
    const flowers = orders?.getAllDoingTasks(BoardType.MAIN).find(({ taskType }) => taskType === TaskType.RosePassTask);
    if (flowers) orders?.getNextTasks(TaskType.RosePassTask, flowers.taskId, BoardType.MAIN);
  }

  /** Answers how many there were. */
  async openAllButtons(steps: readonly string[]): Promise<number> {
    const { session, navigator } = this;
    await navigator.goHome();
    const place = await this.goTo(steps);
    await this.check(place);
    await this.checkOrderBar(place);
    // Whoever only looks on is given hints.
    await navigator.closeWindows();
    const paths = findButtonPaths().filter((path) => ENTRANCE.test(path) || !NUMBERED.test(path));
    let opened = 0;
    for (const path of paths) {
      const button = findButton(path);
      if (!button) continue;
      opened++;
      await session.tap(button);
      await session.wait(2);
      await this.check(`${path} of ${place}`);
      const back = await navigator.closeWindows();
      if (back === place) continue;
      // Where no finger gets out, the rest can be looked at all the same.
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

  /** Those that can be handed in look different from the others. */
  private async checkOrderBar(place: string): Promise<void> {
    const [board, bar] = [boardInFront(), TaskView.instantiate];
    const list = bar?.getComponentWithName('scrollview', ScrollView);
    if (!board || !bar || !list) return;
    for (const isReady of [true, false]) {
      if (!isReady) for (const order of readyOrders(bar)) hideItemsOf(board, order);
      for (let x = 0; x < list.maxOffset.x + SCROLL_STEP; x += SCROLL_STEP) {
        void list.scrollTo({ x });
        await this.session.wait(1);
        await this.check(place);
      }
    }
  }

  private async check(where: string): Promise<void> {
    const met = findCoveredButtons();
    if (!met.length) return;
    // Pages glide, and lists come late.
    await this.session.wait(3);
    for (const fault of findCoveredButtons())
      if (met.includes(fault) && !this.found.has(fault)) this.found.set(fault, where);
  }
}
