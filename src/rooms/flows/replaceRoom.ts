import { chapterMap } from '../otherControllers';
import type { RoomViewController } from '../RoomViewController';

/** Replaces the room while the transition covers the screen. The transition ends even if `enter` fails. */
export async function replaceRoom(roomPage: RoomViewController, enter: () => void): Promise<void> {
  await roomPage.showCloseCurtainAnimation();
  try {
    removeRoom(roomPage);
    enter();
  } finally {
    await roomPage.showOpenCurtainAnimation(0.1);
  }
}

/** Removes the current room. The transition must cover the screen. */
export function removeRoom(roomPage: RoomViewController): void {
  chapterMap()?.hideView();
  roomPage.recycleBuildCompleteAnimations();
  roomPage.destroyOldRoom();
}
