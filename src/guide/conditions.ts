import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import { BoardController } from '#board/registry/BoardController';
import type { GameBoardView } from '#board/screen/GameBoardView';
import { TabStage } from '#common/tabs/TabStage';
import { GuideModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { Entry } from '#framework/Entry';
import { ViewManager } from '#framework/views/ViewManager';
import type {} from '#shell/tabs/TabBarManager';

/* What guides ask before they start. */

export const player = () => PlayerManager.instance?.userData.playerData;
export const level = (): number => player()?.level ?? 1;

/** Nobody has seen the guide yet. */
export const isNew = (name: string): boolean => !Entry.getManager('GuideManager')?.isGuideCheckerExecuted(name);

/** What it gives as it starts, the player has got. */
export const hasBegun = (name: string): boolean => Entry.getManager('GuideManager')?.hasBegun(name) ?? false;

/** The board that the player has before him; none when something lies over it. */
export const board = (): GameBoardView | undefined =>
  BoardController.isTabBoardViewTop() ? BoardController.getCurBoard() : undefined;

export function isRoomTop(): boolean {
  const views = Entry.getManager(ViewManager);
  const isRoom = Entry.getManager('TabBarManager')?.currentTabViewController?.isInTabBarStage(TabStage.Room) ?? false;
  return isRoom && !views?.showingMaskCount && !views?.hadViewOpening;
}

/** The row points at whatever the moment offers. */
export function pointAt(row: string, ...locations: readonly string[]): true {
  const model = GuideModel.getModelById(row);
  if (model) model.locations = [...locations];
  return true;
}

/** False without a cell. */
export const pointAtCell = (row: string, cell: GameBoardGrid | undefined): boolean =>
  cell !== undefined && pointAt(row, `BoardGrid_${cell.vector.x}_${cell.vector.y}`);
