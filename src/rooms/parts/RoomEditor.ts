import { Component } from '#engine/Component';
import { component, stored } from '#engine/metadata';
import {
  type NextPuzzleChoice,
  type RoomPuzzleAnimation,
  type RoomPuzzleChoice,
  RoomPuzzleStep,
} from '../puzzle/RoomPuzzleDefines';

/**
 * Marks the root node of a room, which is moved and scaled to show a part of the room larger. The component also stores
 * the puzzles of the room.
 */
@component('RoomEditor', { single: true })
export class RoomEditor extends Component {
  /** Animations that show the room as it looks before the first puzzle. */
  @stored initPuzzleAnimations: readonly RoomPuzzleAnimation[] = [];
  /** Animations that show the room as it looks after all puzzles are solved. */
  @stored successPuzzleAnimations: readonly RoomPuzzleAnimation[] = [];
  @stored puzzleChoices: readonly RoomPuzzleChoice[] = [];

  /** Returns the next puzzle, depending on the saved progress. undefined if no puzzle is left. */
  findNextPuzzleChoice(
    puzzleId: number | undefined,
    step: RoomPuzzleStep | undefined,
    isObjectBuilt: (objectId: string) => boolean,
  ): NextPuzzleChoice | undefined {
    const current = Math.max(1, puzzleId ?? 1);
    const reached = Math.max(RoomPuzzleStep.UNSOLVED, step ?? RoomPuzzleStep.UNSOLVED);
    const first = reached >= RoomPuzzleStep.SOLVED ? current + 1 : current;
    for (let id = first; id <= this.puzzleChoices.length; id++) {
      const choice = this.puzzleChoices[id - 1];
      if (!choice || (choice.skipObject && isObjectBuilt(choice.skipObject))) continue;
      return { ...choice, id, step: id === current ? reached : RoomPuzzleStep.UNSOLVED };
    }
    return undefined;
  }
}
