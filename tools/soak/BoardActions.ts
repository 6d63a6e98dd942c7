import { isEventBottle } from '#board/boardMoments';
import { CustomBoxViewController } from '#board/chest/CustomBoxViewController';
import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import { AutoProduceItem } from '#board/items/AutoProduceItem';
import { BoxProduceItem } from '#board/items/BoxProduceItem';
import { CustomBoxItem } from '#board/items/CustomBoxItem';
import { BoxItemState } from '#board/items/ItemDefine';
import { BoardViewController } from '#board/screen/BoardViewController';
import type { GameBoardView } from '#board/screen/GameBoardView';
import type { Point } from '#engine/math';
import { BoardType } from '#framework/constants/BoardType';
import { GameModule } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import type { BaseViewController } from '#framework/views/BaseViewController';
import type { BoardScreen } from '#hosts/headless/BoardScreen';
import { BuildRoomViewController } from '#rooms/build/BuildRoomViewController';
import { RoomConfigController } from '#rooms/config/RoomConfigController';
import { commitBuild } from '#rooms/flows/buildObject';
import type { RoomViewController } from '#rooms/RoomViewController';
import { gainLevel } from '#shell/levelup/gainLevel';
import { BoardOrderViewController } from '#tasks/BoardOrderViewController';
import { TaskView } from '#tasks/bar/TaskView';
import type { BaseTask } from '#tasks/orders/BaseTask';
import { without } from './without';

/** Low, because no frame is drawn. */
const FRAMES_PER_SECOND = 10;
/** The item that a burst bubble leaves on the board. */
export const BURST_BUBBLE_ITEM = '10215';
/** Seconds for each action and its animation, without `SLOWNESS`. */
const ACTION_SECONDS = { tap: 0.8, merge: 1.8, order: 4.5, build: 11, take: 1.5, use: 1.2, sell: 2.5 } as const;
/**
 * Factors for `ACTION_SECONDS`. `practised` always counts. New players read and look around, so `newcomer` is added at
 * first. After `fades` seconds, only about a third of `newcomer` is still added.
 */
const SLOWNESS = { practised: 1.2, newcomer: 0.9, fades: 600 } as const;

/** Actions of a player around the main board, with checks that no item is lost or doubled. */
export class BoardActions {
  readonly done = {
    orders: 0,
    merges: 0,
    products: 0,
    stored: 0,
    unpacked: 0,
    received: 0,
    chosen: 0,
    sold: 0,
    built: 0,
  };
  /** Faults such as lost or doubled items. */
  readonly faults: string[] = [];
  seconds = 0;
  energy = 0;

  constructor(
    protected readonly screen: BoardScreen,
    protected readonly rooms: RoomViewController,
  ) {}

  async wait(seconds: number): Promise<void> {
    const { stage } = this.screen;
    for (let frame = 0; frame < seconds * FRAMES_PER_SECOND; frame++) {
      stage.host.clock.forward(1000 / FRAMES_PER_SECOND);
      await stage.frames(1, 1 / FRAMES_PER_SECOND);
    }
    this.seconds += seconds;
  }

  /** Runs an action, and waits as long as a player would need for it. */
  private async atPlayerPace<T>(kind: keyof typeof ACTION_SECONDS, run: () => Promise<T>): Promise<T> {
    const hasBegun = this.seconds;
    const result = await run();
    const slowness = SLOWNESS.practised + SLOWNESS.newcomer * Math.exp(-hasBegun / SLOWNESS.fades);
    const left = ACTION_SECONDS[kind] * slowness - (this.seconds - hasBegun);
    if (left > 0) await this.wait(left);
    return result;
  }

  get stars(): number {
    return this.screen.save.resData.getResourceByType(ResourceType.Star);
  }

  protected get power(): number {
    return this.screen.save.resData.getResourceByType(ResourceType.Power);
  }

  protected get board(): GameBoardView {
    const view = Entry.getController(BoardViewController)?.gameBoardView;
    if (!view) throw new Error('The board is not open.');
    return view;
  }

  /** Board cells with an item that can be moved. */
  protected get freeItems(): GameBoardGrid[] {
    return this.board.gameBoard.boardGrids.filter(({ item, isItemValid }) => isItemValid && !item?.isFrozen);
  }

  /** Goes to the room for some seconds, and back to the board. */
  async leaveAndReturn(seconds: number): Promise<void> {
    const page = Entry.getController(BoardViewController);
    page?.onResign();
    await this.wait(seconds);
    page?.onFocus();
    page?.onTabBarTransiteFocus();
    await this.wait(1);
  }

  protected build(id: string): Promise<boolean> {
    return this.atPlayerPace('build', async () => {
      const built = this.buildNow(id);
      if (built) await this.leaveAndReturn(5);
      return built;
    });
  }

  /**
   * Builds a piece of furniture. If a level-up is due or the room is complete, also starts the next level or room at
   * once.
   */
  private buildNow(id: string): boolean {
    const { rooms } = this;
    const row = RoomConfigController.roomObjectModelWithObjectId(GameModule.Main, id);
    const reward = Entry.getController(BuildRoomViewController)?.getNextBuildRewardItemId();
    if (!row || !commitBuild(rooms, row, reward)) return false;
    while (gainLevel()) {}
    this.done.built++;
    if (!rooms.isRoomObjectAllBuilt) return true;
    const next = RoomConfigController.nextRoomModelWithRoomId(GameModule.Main, rooms.roomId);
    if (!next) return true;
    const { sceneData } = this.screen.save;
    sceneData.gotoScene(next.id);
    sceneData.setStayRoomId(next.id);
    RoomConfigController.tryChangeRoomConfigDatas(GameModule.Main, next.id);
    return true;
  }

  private async confirm(question: BaseViewController | undefined, button: string): Promise<void> {
    await this.wait(0.5);
    if (question?.isViewVisible) await this.screen.tap(button);
  }

  protected async handIn(order: BaseTask): Promise<boolean> {
    const goods = order.taskItems.map(({ goodId }) => goodId);
    let hasBegun = false;
    await this.checked(
      `order ${order.taskId}`,
      goods,
      () =>
        this.atPlayerPace('order', async () => {
          hasBegun = TaskView.instantiate?.completeTask(order) ?? false;
          if (!hasBegun) return;
          // The game may ask the player first, for example before it takes items from the warehouse.
          await this.confirm(Entry.getController(BoardOrderViewController), 'go_btn');
          await this.confirm(Entry.getController('CommonViewController'), 'ok_btn');
          await this.wait(3);
        }),
      () => hasBegun,
    );
    if (hasBegun) this.done.orders++;
    return hasBegun;
  }

  protected async merge(from: GameBoardGrid, to: GameBoardGrid): Promise<void> {
    const id = from.item?.itemId ?? '';
    await this.checked(`merging ${id}`, [id, id], () =>
      this.atPlayerPace('merge', () => this.drag(from.center, to.center)),
    );
    this.done.merges++;
  }

  /** Uses an item by dropping it on another one. */
  protected async apply(booster: GameBoardGrid, to: GameBoardGrid): Promise<void> {
    const ids = [booster, to].map(({ item }) => item?.itemId ?? '');
    await this.checked(`using ${ids.join(' on ')}`, ids, () =>
      this.atPlayerPace('merge', () => this.drag(booster.center, to.center)),
    );
  }

  /** Starts to unlock a box. Returns false if the box is not locked, or if another one is being unlocked. */
  protected async unlock(grid: GameBoardGrid): Promise<boolean> {
    const { item } = grid;
    if (!(item instanceof BoxProduceItem) || item.unlockState !== BoxItemState.LockUp) return false;
    if (this.board.hasBoxBeingUnlock) return false;
    this.board.unlockItemWithProvider(grid);
    await this.wait(1);
    return item.isUnlocking;
  }

  /** Uses an item that contains energy, diamonds or another resource. Returns false if the item is still there. */
  protected async use(grid: GameBoardGrid): Promise<boolean> {
    const { item } = grid;
    const id = item?.itemId ?? '';
    await this.checked(`using ${id}`, [id], () => this.atPlayerPace('use', () => this.tap(grid)));
    return grid.item !== item;
  }

  /** Takes one of the items that a chest offers: a wanted one if possible, otherwise the first. */
  protected async choose(grid: GameBoardGrid, wanted: readonly string[]): Promise<boolean> {
    const { item } = grid;
    if (!(item instanceof CustomBoxItem)) return false;
    const id = item.itemId ?? '';
    await this.checked(`choosing from ${id}`, [id], async () => {
      await this.tap(grid);
      // Waits for the animations of the window.
      await this.wait(5);
      if (!Entry.getController(CustomBoxViewController)?.isViewVisible) return;
      const at = Math.max(
        0,
        item.selectedItems.findIndex((each) => wanted.includes(each)),
      );
      await this.screen.tap(`choice_${at}`);
      await this.screen.tap('ok_btn');
      await this.wait(1);
    });
    if (grid.item !== item) this.done.chosen++;
    return grid.item !== item;
  }

  protected async receive(): Promise<boolean> {
    const [entry] = this.screen.received.getUnclaimedGridDatas(BoardType.MAIN);
    if (!entry) return false;
    const { itemId } = entry;
    const before = this.screen.ownedItemIds;
    const taken = await this.atPlayerPace('take', async () => this.screen.received.putOnBoard(itemId, { x: 0, y: 0 }));
    this.compare(`receiving ${itemId}`, before, [], []);
    if (taken) this.done.received++;
    return taken;
  }

  protected async store(grid: GameBoardGrid): Promise<boolean> {
    const { screen, board } = this;
    const { item } = grid;
    if (!item || !screen.warehouse.canAddItem(item)) return false;
    const before = screen.ownedItemIds;
    await this.drag(grid.center, board.convertWorldPositionToLocal(screen.warehouse.entryRect().center));
    this.compare(`storing ${item.itemId}`, before, [], []);
    if (grid.item !== item) this.done.stored++;
    return grid.item !== item;
  }

  /** Takes one item out of the warehouse. */
  protected async unpack(): Promise<void> {
    const { screen } = this;
    const before = screen.ownedItemIds;
    screen.warehouse.showView();
    await this.wait(1);
    const { allWareObjects: all, mVipWareObjects: rare, wareObjects: usual } = screen.warehouse;
    // Ignores the VIP slots if all of them are empty, because the warehouse may then hide them.
    const slots = rare.some(({ isFilled }) => isFilled) ? all : usual;
    const index = slots.findIndex(({ itemData }) => itemData);
    await screen.tap('ware_grid', index);
    await screen.tap('close_btn');
    this.done.unpacked++;
    if (slots[index]?.itemData)
      this.faults.push(`Slot ${index} of the warehouse still has the item that was taken out.`);
    this.compare('unpacking', before, [], []);
    await this.wait(1);
  }

  protected async sell(grid: GameBoardGrid): Promise<boolean> {
    const { item } = grid;
    const id = item?.itemId ?? '';
    await this.checked(`selling ${id}`, [id], () =>
      this.atPlayerPace('sell', async () => {
        this.board.saleItemWithProvider(grid);
        await this.wait(1);
      }),
    );
    if (grid.item !== item) this.done.sold++;
    return grid.item !== item;
  }

  /** Taps a producer. Returns true if the number of items or the energy has changed. */
  protected async produce(grid: GameBoardGrid): Promise<boolean> {
    const { power } = this;
    const id = grid.item?.itemId ?? '';
    const count = this.screen.ownedItemIds.length;
    await this.checked(`producing from ${id}`, [id], () => this.atPlayerPace('tap', () => this.tap(grid)));
    this.energy += Math.max(0, power - this.power);
    this.done.products++;
    return this.screen.ownedItemIds.length !== count || this.power !== power;
  }

  private async tap(grid: GameBoardGrid): Promise<void> {
    if (!grid.equalTo(this.board.selectBoardGrid)) {
      this.board.onTouch(grid.center);
      await this.wait(0.3);
    }
    this.board.onTouch(grid.center);
    await this.wait(0.5);
  }

  private async drag(from: Point, to: Point): Promise<void> {
    this.board.onDragStart(from);
    await this.wait(0.1);
    this.board.onDragMove(from, to);
    await this.wait(0.1);
    this.board.onDragEnd(from, to);
    await this.wait(1);
  }

  /** Runs an action, and checks that it removes no other items than those in `consumed`. */
  protected async checked(
    what: string,
    consumed: readonly string[],
    run: () => Promise<void>,
    counts = () => true,
  ): Promise<void> {
    const before = this.screen.ownedItemIds;
    await run();
    this.compare(what, before, counts() ? consumed : [], undefined);
  }

  /** Adds a fault if items were lost or doubled. If `allowedGains` is undefined, any item may be added. */
  private compare(
    what: string,
    before: readonly string[],
    consumed: readonly string[],
    allowedGains: readonly string[] | undefined,
  ): void {
    const after = this.screen.ownedItemIds;
    const lost = without(without(before, after), consumed).filter((id) => !isEventBottle.ask(id));
    const gained =
      allowedGains && without(without(after, before), allowedGains).filter((id) => !this.appearsByItself(id));
    if (lost.length) this.faults.push(`${what}: lost ${lost}`);
    if (gained?.length) this.faults.push(`${what}: doubled ${gained}`);
  }

  /** True for items that can appear at any time, for example from automatic producers. */
  private appearsByItself(id: string): boolean {
    if (id === BURST_BUBBLE_ITEM || isEventBottle.ask(id)) return true;
    return this.freeItems.some(
      ({ item }) =>
        item instanceof AutoProduceItem && item.itemConfig?.createData.some((drop) => drop.split('_')[0] === id),
    );
  }
}
