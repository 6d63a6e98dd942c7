import { TabStage } from '#common/tabs/TabStage';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { TipsManager } from '#framework/views/TipsManager';
import { RoomConfigController } from '#rooms/config/RoomConfigController';
import { showFinishedRoom } from '#rooms/pass/showFinishedRoom';
import { ChapterActivityController } from './ChapterActivityController';

/** Opens the event's room to furnish it. A finished room can only be viewed. */
export async function visitEventRoom(): Promise<void> {
  const event = Entry.getController(ChapterActivityController);
  if (!event) return;
  // The event may have ended while the opening page was open.
  if (!event.isPlayable) {
    TipsManager.instance?.show('UI_national_end');
    return;
  }
  const { activityRoomId: roomId } = event;
  if (event.isActivityRoomCompleted()) {
    void showFinishedRoom(roomId);
    return;
  }
  Entry.getManager('TabBarManager')?.currentTabViewController?.selectTabBarItemAtStage(TabStage.Room);
  if (roomId === RoomConfigController.curRoomId) return;
  try {
    await Entry.getController('RoomViewController')?.tryChangeRoom(roomId);
  } catch (error) {
    Logger.warn(`The room ${roomId} could not be opened.`, error);
  }
}
