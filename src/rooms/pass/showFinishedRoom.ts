import { Entry } from '#framework/Entry';
import { curtain } from '../otherControllers';

/** Shows a finished room again, with a transition. */
export function showFinishedRoom(roomId: string): void {
  const watch = () => Entry.getController('CompleteRoomViewController')?.showRoomWithId(roomId);
  const transition = curtain();
  if (transition) transition.playCloseCurtainAnimation(watch);
  else watch();
}
