import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import { AutoProduceItem } from '#board/items/AutoProduceItem';
import { BoxProduceItem } from '#board/items/BoxProduceItem';
import { BoxItemState, DragResult } from '#board/items/ItemDefine';
import { ProduceItem } from '#board/items/ProduceItem';
import { BoardViewController } from '#board/screen/BoardViewController';
import type { GameBoardView } from '#board/screen/GameBoardView';
import { MergeItemModel } from '#config/generated/models';
import type { Point } from '#engine/math';
import { BoardType } from '#framework/BoardType';
import { Entry } from '#framework/Entry';
import { GameModule } from '#framework/GameEnum';
import { ResourceType } from '#framework/ResourceDefine';
import type { BoardScreen } from '#hosts/headless/BoardScreen';
import { RoomConfigController } from '#rooms/config/RoomConfigController';
import type { RoomViewController } from '#rooms/RoomViewController';
import { gainLevel } from '#shell/levelup/gainLevel';
import { TaskView } from '#tasks/bar/TaskView';
import type { TaskManager } from '#tasks/TaskManager';

/** Frames a second: enough for a bot, and quick. */
const RATE = 10;
const ROOMY = 12;
/** What a burst bubble leaves. */
const BURST = '10215';
/** How often things are put away although there is room. */
const TIDY = 0.02;

/** Plays the main board as a patient player does, and counts every item by hand. */
export class BoardBot {
  readonly done = { orders: 0, merges: 0, products: 0, stored: 0, unpacked: 0, received: 0, sold: 0, built: 0 };
  /** What should not have happened to the player's things. */
  readonly faults: string[] = [];
  seconds = 0;
  energy = 0;

  constructor(
    private readonly screen: BoardScreen,
    private readonly orders: TaskManager,
    private readonly rooms: RoomViewController,
    private seed: number,
    /** Energy comes back at once. */
    private readonly tireless: boolean,
  ) {}

  async wait(seconds: number): Promise<void> {
    const { stage } = this.screen;
    for (let frame = 0; frame < seconds * RATE; frame++) {
      stage.host.clock.forward(1000 / RATE);
      await stage.frames(1, 1 / RATE);
    }
    this.seconds += seconds;
  }

  /** One thing that a player does; without anything to do it waits. */
  async act(): Promise<void> {
    if (this.build()) return this.leaveAndReturn(5);
    if (this.random() < TIDY && (await this.makeRoom())) return;
    if (await this.handIn()) return;
    if (await this.merge()) return;
    if (await this.open()) return;
    if (await this.receive()) return;
    if (await this.unpack()) return;
    if (await this.produce()) return;
    if (this.board.isBoardFull && (await this.makeRoom())) return;
    if (this.tireless && this.power <= 0) this.screen.save.resData.setResourceByType(ResourceType.Power, 100);
    await this.checked('waiting', [], () => this.leaveAndReturn(30));
  }

  /** To the room and back. */
  private async leaveAndReturn(seconds: number): Promise<void> {
    const page = Entry.getController(BoardViewController);
    page?.onResign();
    await this.wait(seconds);
    page?.onFocus();
    page?.onTabBarTransiteFocus();
    await this.wait(1);
  }

  get stars(): number {
    return this.screen.save.resData.getResourceByType(ResourceType.Star);
  }

  private get board(): GameBoardView {
    const view = Entry.getController(BoardViewController)?.gameBoardView;
    if (!view) throw new Error('The board is not open.');
    return view;
  }

  private get free(): GameBoardGrid[] {
    return this.board.gameBoard.boardGrids.filter(({ item, isItemValid }) => isItemValid && !item?.isFrozen);
  }

  private get wanted(): readonly string[] {
    return this.orders.getAllNeedItemIds(BoardType.MAIN);
  }

  private build(): boolean {
    const [id] = this.rooms.nextCanBuildRoomObjectIds();
    const row = id ? RoomConfigController.roomObjectModelWithObjectId(GameModule.Main, id) : undefined;
    if (!id || !row || !this.rooms.unlockRoomObject(id)) return false;
    const { resData, sceneData } = this.screen.save;
    resData.addResource(ResourceType.Exp, row.xpreward, { getType: 0, price: 0, isNotShowAnimation: true });
    while (gainLevel()) {}
    this.done.built++;
    if (!this.rooms.isRoomObjectAllBuilt) return true;
    const next = RoomConfigController.nextRoomModelWithRoomId(GameModule.Main, this.rooms.roomId);
    if (!next) return true;
    sceneData.gotoScene(next.id);
    sceneData.setStayRoomId(next.id);
    RoomConfigController.tryChangeRoomConfigDatas(GameModule.Main, next.id);
    return true;
  }

  private async handIn(): Promise<boolean> {
    const here = this.free.map(({ item }) => item?.itemId);
    const order = this.orders.getAllDoingTasks(BoardType.MAIN).find((each) => {
      const left = [...here];
      return each.taskItems.every(({ goodId }) => {
        const at = left.indexOf(goodId);
        if (at >= 0) left.splice(at, 1);
        return at >= 0;
      });
    });
    if (!order) return false;
    const goods = order.taskItems.map(({ goodId }) => goodId);
    let begun = false;
    await this.checked(
      `order ${order.taskId}`,
      goods,
      async () => {
        begun = TaskView.instantiate?.completeTask(order) ?? false;
        if (begun) await this.wait(4);
      },
      () => begun,
    );
    if (begun) this.done.orders++;
    return begun;
  }

  private async merge(): Promise<boolean> {
    const { board, wanted } = this;
    for (const from of this.free) {
      const id = from.item?.itemId ?? '';
      const kept = wanted.filter((each) => each === id).length;
      const count = board.gameBoard.boardGrids.filter(({ item }) => item?.itemId === id && !item.isInvisible).length;
      if (count - kept < 2) continue;
      const to = board.gameBoard.boardGrids.find(
        (each) =>
          each !== from &&
          each.item?.itemId === id &&
          board.rules.drag.predictDragResult(from, each) === DragResult.Merge,
      );
      if (!to) continue;
      await this.checked(`merging ${id}`, [id, id], () => this.drag(from.center, to.center));
      this.done.merges++;
      return true;
    }
    return false;
  }

  /** Boxes, and what is worth something by itself. */
  private async open(): Promise<boolean> {
    const { board } = this;
    for (const grid of this.free) {
      const { item } = grid;
      const id = item?.itemId ?? '';
      if (item instanceof BoxProduceItem && item.unlockState === BoxItemState.LockUp && !board.hasBoxBeingUnlock) {
        board.unlockItemWithProvider(grid);
        await this.wait(1);
        if (item.unlockState !== BoxItemState.LockUp) return true;
      }
      if (!grid.isResource) continue;
      await this.checked(`using ${id}`, [id], () => this.tap(grid));
      if (grid.item !== item) return true;
    }
    return false;
  }

  private async receive(): Promise<boolean> {
    const [entry] = this.screen.received.getUnclaimedGridDatas(BoardType.MAIN);
    if (!entry || this.board.gameBoard.validGridCount < 2) return false;
    const { itemId } = entry;
    const before = this.screen.owned;
    const taken = this.screen.received.putOnBoard(itemId, { x: 0, y: 0 });
    this.compare(`receiving ${itemId}`, before, [], []);
    await this.wait(1);
    if (taken) this.done.received++;
    return taken;
  }

  /** With much room again, everything comes back from the warehouse. */
  private async unpack(): Promise<boolean> {
    const { screen } = this;
    if (!screen.warehouse.hasAnyItemInWareHouse() || this.board.gameBoard.validGridCount < ROOMY) return false;
    const before = screen.owned;
    screen.warehouse.showView();
    await this.wait(1);
    const slot = screen.warehouse.allWareObjects.findIndex(({ itemData }) => itemData);
    await screen.tap('ware_grid', slot);
    await screen.tap('close_btn');
    this.done.unpacked++;
    if (screen.warehouse.allWareObjects[slot]?.itemData)
      this.faults.push(`The warehouse keeps what slot ${slot} gave.`);
    this.compare('unpacking', before, [], []);
    await this.wait(1);
    return true;
  }

  private async produce(): Promise<boolean> {
    const { board, wanted } = this;
    if (board.isBoardFull || this.power <= 0) return false;
    const makers = this.free.filter(({ item }) => item instanceof ProduceItem && item.canProduce);
    const lines = new Set(wanted.map((id) => MergeItemModel.getModelById(id)?.ownchain));
    const useful = makers.filter(({ item }) =>
      item?.itemConfig?.createData.some((drop) =>
        lines.has(MergeItemModel.getModelById(drop.split('_')[0] ?? '')?.ownchain),
      ),
    );
    const pool = useful.length ? useful : makers;
    const grid = pool[Math.floor(this.random() * pool.length)];
    if (!grid) return false;
    const { power } = this;
    const id = grid.item?.itemId ?? '';
    const count = this.screen.owned.length;
    await this.checked(`producing from ${id}`, [id], () => this.tap(grid));
    this.energy += Math.max(0, power - this.power);
    this.done.products++;
    return this.screen.owned.length !== count || this.power !== power;
  }

  private async makeRoom(): Promise<boolean> {
    const { screen, board, wanted } = this;
    const spare = this.free.filter(
      ({ item }) => item && !(item instanceof ProduceItem) && !wanted.includes(item.itemId ?? ''),
    );
    spare.sort((a, b) => (a.item?.itemConfig?.lv ?? 0) - (b.item?.itemConfig?.lv ?? 0));
    const grid = spare[0];
    if (!grid?.item) return false;
    const { item } = grid;
    const id = item.itemId ?? '';
    if (screen.warehouse.canAddItem(item)) {
      const before = screen.owned;
      await this.drag(grid.center, board.convertWorldPositionToLocal(screen.warehouse.entryRect().center));
      this.compare(`storing ${id}`, before, [], []);
      if (grid.item !== item) this.done.stored++;
    } else {
      await this.checked(`selling ${id}`, [id], async () => {
        board.saleItemWithProvider(grid);
        await this.wait(1);
      });
      if (grid.item !== item) this.done.sold++;
    }
    return grid.item !== item;
  }

  private get power(): number {
    return this.screen.save.resData.getResourceByType(ResourceType.Power);
  }

  private async tap(grid: GameBoardGrid): Promise<void> {
    if (!grid.equalTo(this.board.selectBoardGrid)) this.board.onTouch(grid.center);
    await this.wait(0.3);
    this.board.onTouch(grid.center);
    await this.wait(0.7);
  }

  private async drag(from: Point, to: Point): Promise<void> {
    this.board.onDragStart(from);
    await this.wait(0.1);
    this.board.onDragMove(from, to);
    await this.wait(0.1);
    this.board.onDragEnd(from, to);
    await this.wait(1);
  }

  /** Nothing may go but what the action takes. */
  private async checked(
    what: string,
    goes: readonly string[],
    run: () => Promise<void>,
    counts = () => true,
  ): Promise<void> {
    const before = this.screen.owned;
    await run();
    this.compare(what, before, counts() ? goes : [], undefined);
  }

  /** `comes` undefined: anything may come. */
  private compare(
    what: string,
    before: readonly string[],
    goes: readonly string[],
    comes: readonly string[] | undefined,
  ): void {
    const after = this.screen.owned;
    const lost = without(without(before, after), goes);
    const won = comes && without(without(after, before), comes).filter((id) => !this.grows(id));
    if (lost.length) this.faults.push(`${what}: lost ${lost}`);
    if (won?.length) this.faults.push(`${what}: doubled ${won}`);
  }

  /** Some producers give by themselves, and bubbles burst, at any moment. */
  private grows(id: string): boolean {
    if (id === BURST) return true;
    return this.free.some(
      ({ item }) =>
        item instanceof AutoProduceItem && item.itemConfig?.createData.some((drop) => drop.split('_')[0] === id),
    );
  }

  private random(): number {
    this.seed = (Math.imul(this.seed, 1664525) + 1013904223) >>> 0;
    return this.seed / 2 ** 32;
  }
}

function without(all: readonly string[], gone: readonly string[]): string[] {
  const left = [...all];
  for (const id of gone) {
    const at = left.indexOf(id);
    if (at >= 0) left.splice(at, 1);
  }
  return left;
}
