import { startGuide } from '#common/guides';
import { PuzzleModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { Entry } from '#framework/Entry';
import { delayPromise } from '#framework/GameUtils';
import { Logger } from '#framework/Logger';
import { trackEvent } from '#framework/trackEvent';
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
export async function startPuzzles(rooms: RoomViewController): Promise<void> {
  rooms.hideAllShortcutButtons();
  rooms.showPuzzleInitAnimation();
  await celebration()?.playBrushAnimation('puzzle_warm_up');
  celebration()?.hideView();
  await rooms.startRoomPuzzleGuideTour(1);
}

/** Opens the next puzzle. `tour` is 1 for the first puzzle after the game was opened, and 2 for later ones. */
export async function showNextPuzzle(rooms: RoomViewController, tour: number): Promise<void> {
  trackEvent('AnimationTwoandOne', { TwoandOne_id: 0 });
  if (!(await openPuzzle(rooms))) {
    await endWithoutPuzzle(rooms, tour);
    return;
  }
  await delayPromise(0.1);
  startGuide(tour === 1 ? 'RoomFirstPuzzleChecker' : 'RoomSecondPuzzleChecker');
}

/** Returns false if no puzzle has opened. */
async function openPuzzle(rooms: RoomViewController): Promise<boolean> {
  try {
    await rooms.tryShowPuzzleChoiceTips(true);
    await puzzles()?.initPuzzle();
    statusBar()?.showView();
    return (await puzzles()?.startPuzzle()) ?? false;
  } catch (error) {
    Logger.error(`A puzzle of room ${rooms.roomId} could not be opened.`, error);
    return false;
  }
}

/** Called if no puzzle has opened. If the room has no puzzle left, all its puzzles are saved as solved. */
async function endWithoutPuzzle(rooms: RoomViewController, tour: number): Promise<void> {
  const view = rooms.getView();
  const isSolved = view?.getRoom() !== undefined && !view.nextPuzzleChoice();
  if (isSolved) {
    PlayerManager.instance?.userData.sceneData.updateScenePuzzle(countPuzzles(rooms.roomId), RoomPuzzleStep.SOLVED);
    PlayerManager.sync();
  }
  if (isSolved && tour > 1) {
    await puzzles()?.onPuzzleComplete();
    return;
  }
  rooms.showPuzzleSuccessAnimation();
  puzzles()?.enterGame();
}
