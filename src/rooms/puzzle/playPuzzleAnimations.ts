import type { RoomResourceLoader } from '../RoomResourceLoader';
import { playChoiceAnimation } from './playChoiceAnimation';
import type { RoomPuzzleAnimation } from './RoomPuzzleDefines';

/** Brings a room's riddles into one of their scenes; nobody waits for it. */
export function playPuzzleAnimations(
  animations: readonly RoomPuzzleAnimation[] = [],
  room: RoomResourceLoader | undefined,
): void {
  if (room) for (const animation of animations) void playChoiceAnimation(animation, room.roomId, room);
}
