import { TabStage } from '#common/tabs/TabStage';
import { PlayerManager } from '#data/PlayerManager';
import { registerClass } from '#framework/classes/registry';
import { BoardType } from '#framework/constants/BoardType';
import { GameModule } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { ViewManager } from '#framework/views/ViewManager';
import { boardEntered } from '../boardMoments';
import type { BaseBoardData } from '../data/BaseBoardData';
import type { BaseBoardViewController } from '../screen/BaseBoardViewController';
import type { GameBoardView } from '../screen/GameBoardView';
import { BoardFuncHelper } from './BoardFuncHelper';
import { getOtherBoard } from './otherBoards';

type Callback = () => void;

/** The controller of the page around a board. */
export interface BoardScreen {
  readonly gameBoardView: GameBoardView | undefined;
  readonly isViewVisible: boolean;
  readonly hasFreeBubble: boolean;
  /** Changes to the page of the room, and opens the window in which the player builds furniture. */
  jumpToBuild(): void;
}

const getBoardScreen = (type: BoardType | undefined): BoardScreen | undefined =>
  type === BoardType.MAIN ? Entry.getController('BoardViewController') : getOtherBoard(type)?.screen();

const tabs = () => Entry.getManager('TabBarManager');

interface EnteredBoard {
  readonly type: BoardType;
  readonly board: GameBoardView | undefined;
}

const isShown = ({ board }: EnteredBoard): boolean => board?.isActive() ?? false;

/** Keeps the list of open boards. The board that was opened last is the current board. */
@registerClass('BoardController')
export class BoardController {
  /** The open boards, the current one first. */
  private static openBoards: readonly EnteredBoard[] = [];
  private static readonly enterEvents = new Map<number, Callback>();
  private static readonly exitEvents = new Map<number, Callback>();
  private static lastHandle = 0;

  static get curBoardType(): BoardType | undefined {
    return BoardController.openBoards[0]?.type;
  }

  /** Makes this the current board. `board` is its view; undefined if the board is played without a view. */
  static enterBoard(type: BoardType, board?: GameBoardView): void {
    const previousBoard = BoardController.openBoards[0]?.board;
    BoardController.clearBoardType(type);
    BoardController.openBoards = [{ type, board }, ...BoardController.openBoards];
    if (previousBoard !== board) previousBoard?.onCovered();
    BoardController.updatePowerType();
    boardEntered.emit(type);
    runCallbacks(BoardController.enterEvents);
  }

  static exitBoard(type: BoardType): void {
    const wasInFront = BoardController.curBoardType === type;
    BoardController.clearBoardType(type);
    BoardController.updatePowerType();
    runCallbacks(BoardController.exitEvents);
    if (wasInFront) BoardController.openBoards[0]?.board?.onUncovered();
  }

  static clearBoardType(type: BoardType): void {
    BoardController.openBoards = BoardController.openBoards.filter((each) => each.type !== type);
  }

  /** Removes the board of a destroyed view from the list of open boards. */
  static unregisterView(board: GameBoardView): void {
    const openBoard = BoardController.openBoards.find((each) => each.board === board);
    if (openBoard) BoardController.exitBoard(openBoard.type);
  }

  static inBoard(): boolean {
    return BoardController.openBoards.length > 0;
  }

  static isInChefBoard(): boolean {
    return BoardController.curBoardType === BoardType.CHEF;
  }

  static get curBoardViewController(): BoardScreen | undefined {
    return getBoardScreen(BoardController.curBoardType);
  }

  static get curTabBarBoardViewController(): BoardScreen | undefined {
    const module = tabs()?.currentGameModule;
    if (module === GameModule.Main) return getBoardScreen(BoardType.MAIN);
    return module === GameModule.Cup ? getBoardScreen(BoardType.CUP) : undefined;
  }

  /** Controller of the chef's board if this is the current board. Otherwise undefined. */
  static get curNormalBoardViewController(): BaseBoardViewController | undefined {
    return getOtherBoard(BoardController.curBoardType)?.window?.();
  }

  static get currentStarResourceType(): ResourceType {
    return tabs()?.currentGameModule === GameModule.Cup ? ResourceType.CupStar : ResourceType.Star;
  }

  /** True if another visible board lies above this one. */
  static isCovered(board: GameBoardView): boolean {
    const depth = BoardController.openBoards.findIndex((each) => each.board === board);
    return depth > 0 && BoardController.openBoards.slice(0, depth).some(isShown);
  }

  /** True if another visible board lies below this one. */
  static coversOtherBoards(board: GameBoardView): boolean {
    const depth = BoardController.openBoards.findIndex((each) => each.board === board);
    return depth >= 0 && BoardController.openBoards.slice(depth + 1).some(isShown);
  }

  static getBoardView(type: BoardType | undefined): GameBoardView | undefined {
    const openBoard = BoardController.openBoards.find((each) => each.type === type);
    return getBoardScreen(type)?.gameBoardView ?? openBoard?.board;
  }

  static getCurBoard(): GameBoardView | undefined {
    return BoardController.getBoardView(BoardController.curBoardType);
  }

  /** Data of the current board. The main board's data if no board is open, or if a festival's small board is open. */
  static getCurBoardData(): BaseBoardData | undefined {
    const other = getOtherBoard(BoardController.curBoardType);
    return other ? other.data() : PlayerManager.instance?.userData.boardData?.boardData;
  }

  /** True if the current board has no empty cell. */
  static get isBoardFull(): boolean {
    const board = BoardController.openBoards[0]?.board ?? BoardController.getCurBoard();
    return board?.isBoardFull ?? BoardController.getCurBoardData()?.gameBoard.isFull ?? false;
  }

  /** True if the current page of the tabs is a board. False while the chef's board is open above it. */
  static inTabBoardView(): boolean {
    if (BoardController.curNormalBoardViewController) return false;
    const isShown = BoardController.curTabBarBoardViewController?.isViewVisible ?? false;
    return isShown && (tabs()?.currentTabViewController?.isInTabBarStage(TabStage.Board) ?? false);
  }

  static isTabBoardViewTop(): boolean {
    const views = Entry.getManager(ViewManager);
    return BoardController.inTabBoardView() && !views?.showingMaskCount && !views?.hadViewOpening;
  }

  static registerEnterBoardEvent(callback: Callback): number {
    BoardController.enterEvents.set(BoardController.increaseEventIndex(), callback);
    return BoardController.lastHandle;
  }

  static registerExitBoardEvent(callback: Callback): number {
    BoardController.exitEvents.set(BoardController.increaseEventIndex(), callback);
    return BoardController.lastHandle;
  }

  static unregisterEnterBoardEvent(handle: number): void {
    BoardController.enterEvents.delete(handle);
  }

  static unregisterExitBoardEvent(handle: number): void {
    BoardController.exitEvents.delete(handle);
  }

  static clearEnterBoardEvent(): void {
    BoardController.enterEvents.clear();
  }

  static clearExitBoardEvent(): void {
    BoardController.exitEvents.clear();
  }

  static clearAllBoardEvent(): void {
    BoardController.clearEnterBoardEvent();
    BoardController.clearExitBoardEvent();
  }

  static increaseEventIndex(): number {
    return ++BoardController.lastHandle;
  }

  /** Makes producers use the energy of the current board. */
  private static updatePowerType(): void {
    BoardFuncHelper.setPowerType(BoardFuncHelper.energyTypeOf(BoardController.curBoardType));
  }
}

function runCallbacks(callbacks: ReadonlyMap<number, Callback>): void {
  for (const callback of [...callbacks.values()]) {
    try {
      callback();
    } catch (error) {
      Logger.error('A callback for opening or closing a board failed.', error);
    }
  }
}
