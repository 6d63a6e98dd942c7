import { Entry } from '#framework/Entry';
import { curtain } from '../otherControllers';

/** Shows a finished room again, after a transition. */
export function showFinishedRoom(roomId: string): void {
  const watch = () => Entry.getController('CompleteRoomViewController')?.showRoomWithId(roomId);
  const drapes = curtain();
  if (drapes) drapes.playCloseCurtainAnimation(watch);
  else watch();
}
