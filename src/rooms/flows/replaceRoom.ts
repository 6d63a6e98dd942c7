import { chapterMap } from '../otherControllers';
import type { RoomViewController } from '../RoomViewController';

/** Replaces the room while the transition covers the screen. The transition ends even if `enter` fails. */
export async function replaceRoom(rooms: RoomViewController, enter: () => void): Promise<void> {
  await rooms.showCloseCurtainAnimation();
  try {
    removeRoom(rooms);
    enter();
  } finally {
    await rooms.showOpenCurtainAnimation(0.1);
  }
}

/** Removes the current room. The transition must cover the screen. */
export function removeRoom(rooms: RoomViewController): void {
  chapterMap()?.hideView();
  rooms.recycleBuildCompleteAnimations();
  rooms.destroyOldRoom();
}
