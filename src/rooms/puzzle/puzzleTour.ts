import { startGuide } from '#common/guides';
import { PuzzleModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { Logger } from '#framework/host/Logger';
import { delayPromise } from '#framework/utils/GameUtils';
import { celebration, statusBar } from '../otherControllers';
import type { RoomViewController } from '../RoomViewController';
import { RoomPuzzleStep } from './RoomPuzzleDefines';

/*
 * New main rooms can begin with puzzles. The player solves all of them, one after another, before anything is built.
 */

const puzzles = () => Entry.getController('RoomPuzzleViewController');

const countPuzzles = (roomId: string): number => PuzzleModel.modelsArray.filter(({ room }) => room === roomId).length;

/** True if the current main room has a puzzle that is not solved. */
export function hasUnsolvedPuzzle(roomId: string): boolean {
  const scene = PlayerManager.instance?.userData.sceneData;
  const count = countPuzzles(roomId);
  if (!scene || !count) return false;
  return (
    scene.currentPuzzleId < count ||
    (scene.currentPuzzleId === count && scene.currentPuzzleStep !== RoomPuzzleStep.SOLVED)
  );
}

/** Starts or continues the puzzles of the current room. */
export async function startPuzzles(roomPage: RoomViewController): Promise<void> {
  roomPage.hideAllShortcutButtons();
  roomPage.showPuzzleInitAnimation();
  await celebration()?.playBrushAnimation('puzzle_warm_up');
  celebration()?.hideView();
  await roomPage.startRoomPuzzleGuideTour(1);
}

/** Opens the next puzzle. `tour` is 1 for the first puzzle after the game was opened, and 2 for later ones. */
export async function showNextPuzzle(roomPage: RoomViewController, tour: number): Promise<void> {
  trackEvent('AnimationTwoandOne', { TwoandOne_id: 0 });
  if (!(await openPuzzle(roomPage))) {
    await endWithoutPuzzle(roomPage, tour);
    return;
  }
  await delayPromise(0.1);
  startGuide(tour === 1 ? 'RoomFirstPuzzleChecker' : 'RoomSecondPuzzleChecker');
}

/** Returns false if no puzzle has opened. */
async function openPuzzle(roomPage: RoomViewController): Promise<boolean> {
  try {
    await roomPage.tryShowPuzzleChoiceTips(true);
    await puzzles()?.initPuzzle();
    statusBar()?.showView();
    return (await puzzles()?.startPuzzle()) ?? false;
  } catch (error) {
    Logger.error(`A puzzle of room ${roomPage.roomId} could not be opened.`, error);
    return false;
  }
}

/** Called if no puzzle has opened. If the room has no puzzle left, all its puzzles are saved as solved. */
async function endWithoutPuzzle(roomPage: RoomViewController, tour: number): Promise<void> {
  const view = roomPage.getView();
  const isSolved = view?.getRoom() !== undefined && !view.nextPuzzleChoice();
  if (isSolved) {
    PlayerManager.instance?.userData.sceneData.updateScenePuzzle(countPuzzles(roomPage.roomId), RoomPuzzleStep.SOLVED);
    PlayerManager.sync();
  }
  if (isSolved && tour > 1) {
    await puzzles()?.onPuzzleComplete();
    return;
  }
  roomPage.showPuzzleSuccessAnimation();
  puzzles()?.enterGame();
}
