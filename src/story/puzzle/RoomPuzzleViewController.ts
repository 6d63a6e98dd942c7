import { isPlayerBusy } from '#board/boardMoments';
import { isMoving } from '#board/registry/automaticWindows';
import { PlayerManager } from '#data/PlayerManager';
import type { UserResDataModel } from '#data/parts/UserResDataModel';
import type { UserSceneDataModel } from '#data/parts/UserSceneDataModel';
import { Rect } from '#engine/math';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { delayPromise } from '#framework/utils/GameUtils';
import { BaseViewController } from '#framework/views/BaseViewController';
import { RoomConfigController } from '#rooms/config/RoomConfigController';
import { playChoiceAnimation } from '#rooms/puzzle/playChoiceAnimation';
import type { NextPuzzleChoice } from '#rooms/puzzle/RoomPuzzleDefines';
import type { RoomPuzzleView } from './RoomPuzzleView';

export interface PuzzleOptions {
  readonly roomId: string;
  readonly puzzleChoice: NextPuzzleChoice | undefined;
  readonly isPreview: boolean;
  /** True if the player cannot close the puzzle. */
  readonly force: boolean;
  readonly closeCallback?: () => void;
}

/** Seconds to wait before the title appears, so that the player can see the celebration. */
const CHEER_SECONDS = 1.4;
const CHECK_SECONDS = 0.1;

/** Controls the puzzles of a new room. For each puzzle, the player chooses one of two answers. */
@registerClass('RoomPuzzleViewController')
export class RoomPuzzleViewController extends BaseViewController<RoomPuzzleView> {
  readonly playChoiceAnimation = playChoiceAnimation;

  get sceneData(): UserSceneDataModel | undefined {
    return PlayerManager.instance?.userData.sceneData;
  }

  get resouceData(): UserResDataModel | undefined {
    return PlayerManager.instance?.userData.resData;
  }

  get roomId(): string {
    return this.sceneData?.stayRoomId || RoomConfigController.initRoomId;
  }

  async initPuzzle(): Promise<void> {
    await this.view?.initPuzzle();
  }

  /**
   * Waits until the player does not touch the screen, so that no answer is tapped by accident. Then opens the answers.
   * Returns false if there is no puzzle.
   */
  async startPuzzle(): Promise<boolean> {
    while (isMoving() && this.view?.canOpenChoices) await delayPromise(CHECK_SECONDS);
    return (await this.view?.startRoomPuzzle()) ?? false;
  }

  /** Called when all puzzles of the room are solved. Shows the celebration, then starts the game. */
  async onPuzzleComplete(): Promise<void> {
    this.hideView();
    const celebration = Entry.getController('PassRoomViewController');
    const roomPage = Entry.getController('RoomViewController');
    void delayPromise(0.8).then(() => roomPage?.showPuzzleSuccessAnimation());
    try {
      await celebration?.playWellDoneAnimation(0.9);
      await delayPromise(CHEER_SECONDS);
      await celebration?.playBrushAnimation('puzzle_renovate_room');
    } catch (error) {
      Logger.warn('The celebration after the puzzles failed.', error);
    }
    celebration?.hideView();
    this.enterGame();
  }

  /** Starts the game, whether the puzzles are solved or not. */
  enterGame(): void {
    this.hideView();
    Entry.getController('RoomViewController')?.showAllShortcutButtons();
    Entry.getController('StatusBarViewController')?.hideMask();
    Entry.getController('MainViewController')?.showUI(true);
    Entry.instance?.game?.afterShowViews?.();
  }

  guideEntryRect(index: number): Rect {
    return this.view?.guideEntryRect(index) ?? new Rect(0, 0, 0, 0);
  }
}

isPlayerBusy.attach(
  'RoomPuzzleViewController',
  () => Entry.getController('RoomPuzzleViewController')?.getView()?.isActive() ?? false,
);
