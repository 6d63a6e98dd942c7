import { TabStage } from '#common/tabs/TabStage';
import { Widget } from '#engine/components/Widget';
import { EngineEvent, engine } from '#engine/Engine';
import { clamp, lerp, type Point, Rect, ZERO } from '#engine/math';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { createInstance } from '#framework/classes/registry';
import type { BoardType } from '#framework/constants/BoardType';
import { Entry } from '#framework/Entry';
import { BaseView } from '#framework/views/BaseView';
import type { ChildView } from '#framework/views/ChildView';
import { MoveOutManager } from '#framework/widgets/MoveOutManager';
import { VibrateType } from '#platform/PlatformBase';
import { PlatformManager } from '#platform/PlatformManager';
import { SDKManager } from '#platform/SDKManager';
import type { BaseBoardData } from '../data/BaseBoardData';
import type { BoardOrder } from '../orders';
import type { UnclaimedItemButton } from '../received/UnclaimedItemButton';
import { BoardBackground } from './BoardBackground';
import { BoardBottomView } from './BoardBottomView';
import type { BoardPage } from './BoardPage';
import { GameBoardView } from './GameBoardView';
import type { ItemDataProvider } from './ItemDataProvider';
import { Ornament } from './Ornament';

/** The order bar of a board page. `TaskView` implements it. */
export interface OrderBar extends ChildView {
  boardType: BoardType;
  gameBoardView: GameBoardView | undefined;
  readonly unclaimedBtn: UnclaimedItemButton | undefined;
  /** Height between the board and the status bar. */
  availableHeight: number;
  onOpen(): void;
  completeTask(order: BoardOrder): boolean;
  checkCollectItems(): void;
  noviceCompleteFirstTask(): void;
  getUnclaimedBtnWorldPos(): Point;
  getRoseWorldPosition(): Point;
  getMagicViewWorldRect(): Rect;
  getFirstTaskWorldRect(): Rect;
  getFirstTaskTargetItemInfo(index?: number): { readonly position: Point; readonly itemId: string } | undefined;
  getChefTaskViewRect(taskId: string): Rect;
  openWorkshopTask(): void;
}

const EMPTY_RECT = new Rect(0, 0, 0, 0);
/** Decorations on the wall behind the customers are visible only if the wall is higher than this. */
const MIN_WALL_HEIGHT = 480;
const STATUS_BAR_HEIGHT = 77;
/** Distance from the top of the screen to the awning, on a phone without a notch. */
const AWNING_TOP = 73;
/** Space below the information bar. Smaller on low screens. */
const BOTTOM_MARGIN = 20;
/**
 * On low screens, the parts of the page move closer together by up to this height in total. If that is not enough, the
 * board gets smaller.
 */
const MAX_SAVED_HEIGHT = 39;

/** The page of a board: orders at the top, the board in the middle, the information bar at the bottom. */
export abstract class BaseBoardView extends BaseView implements BoardPage {
  private bottom: BoardBottomView | undefined;
  private board: GameBoardView | undefined;
  private orders: OrderBar | undefined;
  private background: BoardBackground | undefined;
  private ornaments: readonly Ornament[] = [];

  abstract get boardData(): BaseBoardData;

  /** Name of the theme for the background of the page; "" for the plain background. */
  get themeName(): string {
    return '';
  }

  onBoardInit(): void {}
  onFocusEnd(): void {}

  override onInit(): void {
    this.board = new GameBoardView(this, this.boardData);
    this.bottom = new BoardBottomView(this, this.boardData.boardType);
    this.orders = createInstance<OrderBar>('TaskView', this);
    if (this.orders) {
      this.orders.boardType = this.boardData.boardType;
      this.orders.bindNode(this.createPart('task_view'));
      this.orders.gameBoardView = this.board;
    }
    this.bottom.bindNode(this.createPart('board_bottom_view'));
    this.bottom.backButtonCallback = () => this.onBackButtonHandle();
    this.bottom.gameItemInfoView.gameBoardView = this.board;
    this.board.bindNode(this.createPart('game_board'));
    this.board.boardPage = this;
    const backgroundNode = this.getNodeWithName('bg');
    this.background = backgroundNode && new BoardBackground(backgroundNode);
    this.layoutView();
    engine.events.on(EngineEvent.Resize, this.layoutView, this);
    void this.loadBackgroundTheme();
    this.onBoardInit();
    this.ornaments = this.createOrnaments();
    for (const each of this.ornaments) void each.update();
  }

  /** Shows the background of the current theme, and updates the decorations. */
  async loadBackgroundTheme(): Promise<void> {
    for (const each of this.ornaments) void each.update();
    await this.background?.showTheme(this.themeName);
  }

  override onOpen(): void {
    void SDKManager.Pay.orders.check();
  }

  override onClose(): void {
    void SDKManager.Pay.orders.check();
    this.board?.onClose();
    Entry.getManager(MoveOutManager)?.onBack('main');
  }

  override onDestroy(): void {
    engine.events.off(EngineEvent.Resize, this.layoutView, this);
    this.background?.release();
    for (const each of this.ornaments) each.release();
  }

  onShow(): void {
    this.board?.onOpen();
    this.orders?.onOpen();
    this.bottom?.onOpen();
  }

  get gameBoardView(): GameBoardView | undefined {
    return this.board;
  }

  get bottomView(): BoardBottomView | undefined {
    return this.bottom;
  }

  get taskView(): OrderBar | undefined {
    return this.orders;
  }

  isBoardFull(): boolean {
    return this.board?.isBoardFull ?? false;
  }

  onBackButtonHandle(): void {
    PlatformManager.instance.platform?.vibrate(VibrateType.Light);
    Entry.getManager('TabBarManager')?.currentTabViewController?.showViewController(TabStage.Room);
  }

  async btnFlash(seconds: number): Promise<void> {
    await this.bottom?.gameItemInfoView.btnFlash(seconds);
  }

  onSelectDataProvider(provider: ItemDataProvider): void {
    this.bottom?.gameItemInfoView.showItemInfoView(provider);
  }

  onUnselectDataProvider(): void {
    this.bottom?.gameItemInfoView.showInitView();
  }

  completeTask(order: BoardOrder): boolean {
    return this.orders?.completeTask(order) ?? false;
  }

  getRoseWorldPositon(): Point | undefined {
    return this.orders?.getRoseWorldPosition();
  }

  checkCollectItems(): void {
    this.orders?.checkCollectItems();
  }

  receiveWorldPositionForAnimation(): Point {
    return this.orders?.getUnclaimedBtnWorldPos() ?? ZERO;
  }

  get magicViewWorldRect(): Rect {
    return this.orders?.getMagicViewWorldRect() ?? EMPTY_RECT;
  }

  get firstTaskWorldRect(): Rect {
    return this.orders?.getFirstTaskWorldRect() ?? EMPTY_RECT;
  }

  getFirstTaskTargetItemInfo(index?: number) {
    return this.orders?.getFirstTaskTargetItemInfo(index);
  }

  noviceCompleteFirstTask(): void {
    this.orders?.noviceCompleteFirstTask();
  }

  openWorkshopTask(): void {
    this.orders?.openWorkshopTask();
  }

  getChefTaskViewRect(taskId: string): Rect {
    return this.orders?.getChefTaskViewRect(taskId) ?? EMPTY_RECT;
  }

  /** Returns the decorations around the board. They are visible only if the screen has space for them. */
  protected createOrnaments(): readonly Ornament[] {
    return [];
  }

  /** Creates a decoration on the wall behind the customers. It is visible only if the wall is high enough. */
  protected createWallOrnaments(path: string, isWanted = () => true): readonly Ornament[] {
    const shop = this.getNodeWithName('shop');
    return shop ? [new Ornament(path, shop, 1, () => shop.height > MIN_WALL_HEIGHT && isWanted())] : [];
  }

  /**
   * Positions the three parts of the page. On low screens, they move closer together, and the board and the information
   * bar get smaller.
   */
  layoutView(): void {
    const { board, bottom, orders } = this;
    if (!board || !bottom) return;
    const { visibleSize, safeArea } = engine.screen;
    const top = visibleSize.height / 2;
    // Half of the height between the notch and the home bar.
    const half = safeArea.height / 2;
    const middle = safeArea.y + half - top;
    const { width, height: fullHeight } = board.boundNode;
    const missingHeight = Math.max(0, fullHeight + 2 * bottom.boundNode.height + 270 - 2 * half);
    // On low screens, the space below the information bar can be behind the home bar.
    const heightBehindHomeBar = Math.min(missingHeight, BOTTOM_MARGIN, safeArea.y);
    const excessHeight = missingHeight - heightBehindHomeBar;
    const compression = clamp(excessHeight / MAX_SAVED_HEIGHT, 0, 1);
    const scale = 1 - Math.max(0, excessHeight - MAX_SAVED_HEIGHT) / fullHeight;
    const height = fullHeight * scale;
    board.boundNode.scale = scale;
    // The information bar and the board are positioned from the bottom. The orders get the remaining space above.
    const bottomEdge = middle - half - heightBehindHomeBar;
    board.boundNode.x = (-width * scale) / 2;
    board.boundNode.y = bottomEdge + bottom.boundNode.height + lerp(22, -3, compression);
    bottom.boundNode.y = bottomEdge + lerp(BOTTOM_MARGIN, 12, compression);
    bottom.boundNode.scale = lerp(1, 0.94, compression);
    const orderBarBottom = board.boundNode.y + height + lerp(5, -9, compression);
    if (orders) {
      orders.boundNode.y = orderBarBottom;
      orders.availableHeight = middle + half - orderBarBottom - STATUS_BAR_HEIGHT;
    }
    const shop = this.getNodeWithName('shop');
    if (shop) {
      shop.y = orderBarBottom;
      shop.height = top - orderBarBottom;
      this.fitRoof(top - middle - half);
    }
    this.background?.setTopEdge(orderBarBottom);
    for (const each of this.ornaments) void each.update();
  }

  /** Makes the roof higher by the height of the phone's notch, and moves the awning down by the same height. */
  private fitRoof(notch: number): void {
    const roof = this.getNodeWithName('roof');
    if (roof) roof.scaleY = 1 + notch / roof.height;
    const awning = this.getComponentWithName('awning', Widget);
    if (awning) awning.top = AWNING_TOP + notch;
    for (const part of [roof?.getComponent(Widget), awning]) part?.updateAlignment();
  }

  private createPart(name: string): Node {
    const prefab = this.getPrefabWithName(name);
    if (!prefab) throw new Error(`The board's screen has no template "${name}".`);
    const node = instantiate(prefab);
    this.boundNode.addChild(node);
    return node;
  }
}
