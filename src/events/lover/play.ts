import type { Play } from '#activity/testing/EventRun';
import { PlayerManager } from '#data/PlayerManager';
import { Entry } from '#framework/Entry';
import { ResourceType } from '#framework/ResourceDefine';
import { RoomConfigController } from '#rooms/config/RoomConfigController';
import { ChapterActivityController } from './ChapterActivityController';

/** Builds what the hearts pay for, piece by piece. */
export const play: Play = () => {
  const lover = Entry.getController(ChapterActivityController);
  const save = PlayerManager.instance?.userData;
  const room = save?.activitySceneData.getSceneData(lover?.activityRoomId ?? '');
  if (!lover || !save || !room) throw new Error('There is no room to build.');
  const pieces = RoomConfigController.getActivityRoomAllObjectConfig(lover.activityRoomId);
  for (const { id, unlockType, unlockspecialnum: price } of pieces) {
    const isNext = !room.allBuiltObjectIds.includes(id) && (!unlockType || room.allBuiltObjectIds.includes(unlockType));
    if (!isNext || lover.hearts < price) continue;
    save.resData.minusResource(ResourceType.Lover_star, price);
    room.objects.build(id);
  }
  return { pieces: room.allBuiltObjectIds.length, hearts: lover.hearts };
};
