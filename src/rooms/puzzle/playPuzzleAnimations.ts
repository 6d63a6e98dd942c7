import { Entry } from '#framework/Entry';
import type { RoomPuzzleAnimation } from './RoomPuzzleDefines';

/** Brings a room's riddles into one of their scenes; nobody waits for it. */
export function playPuzzleAnimations(animations: readonly RoomPuzzleAnimation[] = [], roomId: string): void {
  const puzzles = Entry.getController('RoomPuzzleViewController');
  for (const animation of animations) void puzzles?.playChoiceAnimation(animation, roomId);
}
