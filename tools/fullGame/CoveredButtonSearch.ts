import { BoardFuncHelper } from '#board/registry/BoardFuncHelper';
import { TaskType } from '#data/TaskType';
import { ScrollView } from '#engine/components/ScrollView';
import { BoardType } from '#framework/BoardType';
import { Entry } from '#framework/Entry';
import { TickManager } from '#framework/TickManager';
import { TaskView } from '#tasks/bar/TaskView';
import { overlaps } from './coveredButtons';
import { Surroundings, see, touchable } from './GameNavigator';
import type { Session } from './HeadlessGame';
import { boardInFront, hideThingsOf, readyOrders } from './touchTrials';
import { Windows } from './WindowOpener';

/** Design units from one look along the orders to the next: half a screen. */
const STEP = 375;
/** Of other rows of equal buttons the first is enough. */
const ENTRANCES = /\/btn_content\//;
const REPEATED = / \d+$/;
const HALF_AN_HOUR = 1800;

/** Opens every door of a place while as much as possible is going on, and looks for buttons that no finger reaches. */
export class Doors {
  private readonly found = new Map<string, string>();
  private readonly around: Surroundings;
  private readonly windows: Windows;

  constructor(private readonly session: Session) {
    this.around = new Surroundings(session);
    this.windows = new Windows(session);
  }

  get faults(): string[] {
    return [...this.found].map(([fault, where]) => `${where}: ${fault}`);
  }

  /** The sand clock runs, the cat sits on the orders, and energy counts double. */
  async begin(): Promise<void> {
    await this.around.loadCode();
    await this.around.goHome();
    Entry.getController('FortunateCatController')?.takeFreeRight();
    this.session.save.playerData.setCDTime(TickManager.timestamp + HALF_AN_HOUR, HALF_AN_HOUR);
    if (BoardFuncHelper.isDoubleBetFuncOpen()) BoardFuncHelper.toggleDoubleBet();
    // The first order for flowers wants one thing only, the next one two.
    const orders = Entry.getManager('TaskManager');
    const flowers = orders?.getAllDoingTasks(BoardType.MAIN).find(({ taskType }) => taskType === TaskType.RosePassTask);
    if (flowers) orders?.getNextTasks(TaskType.RosePassTask, flowers.taskId, BoardType.MAIN);
  }

  /** Answers how many there were. */
  async open(way: readonly string[]): Promise<number> {
    const { session, around } = this;
    await around.goHome();
    const place = await this.follow(way);
    await this.look(place);
    await this.lookAlongOrders(place);
    // Whoever only looks on is given hints.
    await around.clear();
    const doors = touchable().filter((path) => ENTRANCES.test(path) || !REPEATED.test(path));
    let opened = 0;
    for (const door of doors) {
      const button = see(door);
      if (!button) continue;
      opened++;
      await session.tap(button);
      await session.wait(2);
      await this.look(`${door} of ${place}`);
      const back = await around.clear();
      if (back === place) continue;
      // Where no finger gets out, the rest can be looked at all the same.
      if (!back) await this.windows.close();
      await around.goHome();
      await this.follow(way);
    }
    return opened;
  }

  private async follow(way: readonly string[]): Promise<string> {
    await this.around.follow(way);
    return (await this.around.clear()) ?? 'nowhere';
  }

  /** Those that can be handed in look different from the others. */
  private async lookAlongOrders(place: string): Promise<void> {
    const [board, bar] = [boardInFront(), TaskView.instantiate];
    const list = bar?.getComponentWithName('scrollview', ScrollView);
    if (!board || !bar || !list) return;
    for (const isReady of [true, false]) {
      if (!isReady) for (const order of readyOrders(bar)) hideThingsOf(board, order);
      for (let x = 0; x < list.maxOffset.x + STEP; x += STEP) {
        void list.scrollTo({ x });
        await this.session.wait(1);
        await this.look(place);
      }
    }
  }

  private async look(where: string): Promise<void> {
    const met = overlaps();
    if (!met.length) return;
    // Pages glide, and lists come late.
    await this.session.wait(3);
    for (const fault of overlaps()) if (met.includes(fault) && !this.found.has(fault)) this.found.set(fault, where);
  }
}
