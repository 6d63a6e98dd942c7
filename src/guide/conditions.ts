import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import { BoardController } from '#board/registry/BoardController';
import type { GameBoardView } from '#board/screen/GameBoardView';
import { TabStage } from '#common/tabs/TabStage';
import { GuideModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { Entry } from '#framework/Entry';
import { ViewManager } from '#framework/views/ViewManager';
import type {} from '#shell/tabs/TabBarManager';

/* This file contains functions for the start conditions of tutorials. */

export const player = () => PlayerManager.instance?.userData.playerData;
export const level = (): number => player()?.level ?? 1;

/** True if the tutorial was never started, or can start again. */
export const isNew = (name: string): boolean => !Entry.getManager('GuideManager')?.isGuideCheckerExecuted(name);

/** True if the save lists the tutorial as started. */
export const hasBegun = (name: string): boolean => Entry.getManager('GuideManager')?.hasBegun(name) ?? false;

/**
 * The board that the player sees as a page of the tabs. undefined if there is none, or if a window covers it or is
 * being loaded.
 */
export const board = (): GameBoardView | undefined =>
  BoardController.isTabBoardViewTop() ? BoardController.getCurBoard() : undefined;

export function isRoomTop(): boolean {
  const views = Entry.getManager(ViewManager);
  const isRoom = Entry.getManager('TabBarManager')?.currentTabViewController?.isInTabBarStage(TabStage.Room) ?? false;
  return isRoom && !views?.showingMaskCount && !views?.hadViewOpening;
}

/** Changes the targets of a tutorial step. Returns true, so that it can be used in a condition. */
export function pointAt(row: string, ...locations: readonly string[]): true {
  const model = GuideModel.getModelById(row);
  if (model) model.locations = [...locations];
  return true;
}

/** Makes a tutorial step point at a board cell. Returns false if `cell` is undefined. */
export const pointAtCell = (row: string, cell: GameBoardGrid | undefined): boolean =>
  cell !== undefined && pointAt(row, `BoardGrid_${cell.vector.x}_${cell.vector.y}`);
