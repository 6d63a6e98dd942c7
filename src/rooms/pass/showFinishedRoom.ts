import { runDuringTransition } from '#common/runDuringTransition';
import { Entry } from '#framework/Entry';

/** Shows a finished room again. A transition covers the screen while the room loads, then the builds are replayed. */
export async function showFinishedRoom(roomId: string): Promise<void> {
  const viewer = Entry.getController('CompleteRoomViewController');
  await runDuringTransition(async () => viewer?.showRoomWithId(roomId));
  await viewer?.getView()?.replayBuilds();
}
