import type { RoomResourceLoader } from '../RoomResourceLoader';
import { playChoiceAnimation } from './playChoiceAnimation';
import type { RoomPuzzleAnimation } from './RoomPuzzleDefines';

/** Starts the animations, and does not wait for their end. */
export function playPuzzleAnimations(
  animations: readonly RoomPuzzleAnimation[] = [],
  room: RoomResourceLoader | undefined,
): void {
  if (room) for (const animation of animations) void playChoiceAnimation(animation, room.roomId, room);
}
