/*
 * Links the stored items of the player with the main board, the button below it and the tips on
 * the screen. Questions about slots go to `Warehouse`, which reads them from the save. This class
 * adds the parts that need views: the tip or animation after storing, and the place from which an
 * item leaves. The button registers itself through `wareHouseEntry`, and until then positions and
 * rectangles are zero.
 */
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import type { WareObject } from '#data/parts/WareObject';
import { hasVipRights } from '#data/saveMoments';
import { Warehouse } from '#data/Warehouse';
import { type Point, Rect, ZERO } from '#engine/math';
import { registerClass } from '#framework/classes/registry';
import { BoardType } from '#framework/constants/BoardType';
import { BaseViewController } from '#framework/views/BaseViewController';
import { TipsManager } from '#framework/views/TipsManager';
import type { BaseItem } from '../items/BaseItem';
import { BoardController } from '../registry/BoardController';
import { takeStoredItem } from '../rules/moves/takeItems';
import type { GameBoardView } from '../screen/GameBoardView';
import type { WareHouseView } from './view/WareHouseView';

/** The button of the warehouse below the board. */
interface WarehouseButton {
  readonly worldPosition: Point;
  readonly worldRect: Rect;
  playAddItemAnim(): void;
}

/** Stores items of the main board, and puts them back on the board. */
@registerClass('WareHouseViewController')
export class WareHouseViewController extends BaseViewController<WareHouseView> {
  /** Ids of items that can't be stored. Empty in this game. */
  readonly cantSaveItemIds: readonly string[] = [];
  private entrance: WarehouseButton | undefined;
  /**
   * The save is looked up through a function rather than held, so the rules follow the player data
   * in use at that time. Without a player manager there are simply no slots.
   */
  private readonly rules = new Warehouse(
    () => PlayerManager.instance?.userData.unclaimedData ?? { wareHouseDatas: [], vipWareHouseDatas: [] },
  );

  set wareHouseEntry(entrance: WarehouseButton) {
    this.entrance = entrance;
  }

  get wareObjects(): readonly WareObject[] {
    return this.allWareObjects.filter((slot) => !slot.isVip);
  }

  get mVipWareObjects(): readonly WareObject[] {
    return this.allWareObjects.filter((slot) => slot.isVip);
  }

  getVipWareObjects(): readonly WareObject[] {
    return this.mVipWareObjects;
  }

  get allWareObjects(): readonly WareObject[] {
    return this.rules.allWareObjects;
  }

  /**
   * The rights are asked for at each read, so a change takes effect without any update here.
   */
  get isVip(): boolean {
    return hasVipRights.ask();
  }

  get entryWorldPosition(): Point {
    return this.entrance?.worldPosition ?? ZERO;
  }

  getUnlockedWareObjects(): readonly WareObject[] {
    return this.rules.getUnlockedWareObjects();
  }

  getAllUnlockedWareObjects(): readonly WareObject[] {
    return this.rules.getAllUnlockedWareObjects();
  }

  getWareObject(wareId: string): WareObject | undefined {
    return this.rules.getWareObject(wareId);
  }

  ExistItemById(itemId: string): boolean {
    return this.getItemById(itemId) !== undefined;
  }

  getItemById(itemId: string): WareObject | undefined {
    return this.rules.getItemById(itemId);
  }

  getCurUnlockData(): WareObject | undefined {
    return this.rules.getCurUnlockData();
  }

  isFull(): boolean {
    return this.rules.isFull();
  }

  hasAnyItemInWareHouse(): boolean {
    return this.rules.hasAnyItemInWareHouse();
  }

  isBoardFull(): boolean {
    // Without a view of the main board this returns false, so false alone doesn't prove that there
    // is room.
    return this.board?.isBoardFull ?? false;
  }

  canAddItem(item: BaseItem): boolean {
    return !this.isFull() && !this.cantSaveItemIds.includes(item.itemId ?? '');
  }

  addItem(item: BaseItem): boolean {
    // The reason is chosen before the attempt. A full warehouse takes precedence, and any other
    // refusal, including one by `rules.addItem`, shows `tishi_cant_save`.
    const refusal = this.isFull() ? 'tishi_ckfull' : 'tishi_cant_save';
    if (!this.canAddItem(item) || !this.rules.addItem(item)) {
      TipsManager.instance?.show(refusal);
      return false;
    }
    this.entrance?.playAddItemAnim();
    return true;
  }

  /** Takes an item out of the warehouse for an order, and reports the item's marks to live events. */
  deleteItem(itemId: string): boolean {
    const slot = this.getItemById(itemId);
    if (!slot) return false;
    takeStoredItem(slot, this.entryWorldPosition);
    return true;
  }

  /** Puts the items that the player has chosen back on the board, as many as fit. */
  takeItem(): void {
    const { board } = this;
    // Counts the cells in the saved board. Without board data the count is 0.
    const emptyCellCount = PlayerManager.instance?.userData.boardData?.gameBoard.validGridCount ?? 0;
    if (!board) return;
    const { x, y } = this.entryWorldPosition;
    // The callback tells the rules for each item whether the board has accepted it. The request
    // carries the position of the button as the item's starting point.
    this.rules.takeItem(emptyCellCount, (item) => {
      const request = { manual: true, itemId: item.itemId, item, x, y };
      return board.putItemInBoardInsteadOfEvent(request, GetType.Board).isSuccess;
    });
  }

  worldPosInEntryRect(point: Point): boolean {
    return this.entrance?.worldRect.contains(point) ?? false;
  }

  entryRect(): Rect {
    return this.entrance?.worldRect ?? new Rect(0, 0, 0, 0);
  }

  unlockWare(wareId: string): void {
    this.rules.unlockWare(wareId);
  }

  sortWares(): void {
    this.rules.sortWares();
  }

  getFirstGridRect(): Rect | undefined {
    return this.invokeViewMethod('getFirstGridRect');
  }

  private get board(): GameBoardView | undefined {
    // Names the main board explicitly, so stored items go there even while another board is open.
    return BoardController.getBoardView(BoardType.MAIN);
  }
}
