import { Component } from '#engine/Component';
import { component, stored } from '#engine/metadata';
import {
  type NextPuzzleChoice,
  type RoomPuzzleAnimation,
  type RoomPuzzleChoice,
  RoomPuzzleStep,
} from '../puzzle/RoomPuzzleDefines';

/** Marks the root of a room, which the view moves when it looks closer at something, and knows the room's riddles. */
@component('RoomEditor', { single: true })
export class RoomEditor extends Component {
  /** The scene when the riddles begin. */
  @stored initPuzzleAnimations: readonly RoomPuzzleAnimation[] = [];
  /** The scene when all are solved. */
  @stored successPuzzleAnimations: readonly RoomPuzzleAnimation[] = [];
  @stored puzzleChoices: readonly RoomPuzzleChoice[] = [];

  /** From where the player stands; none when nothing is left to solve. */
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
