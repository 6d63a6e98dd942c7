import { SceneModel, VipsceneModel } from '#config/generated/models';
import type { UserDataModel } from '#data/UserDataModel';
import { ResourceType } from '#framework/constants/ResourceDefine';

/**
 * Sets `totalBornStar`, the number of stars that the player has ever received: those that are left, and those spent on
 * furniture. Does nothing if the save already has this number.
 */
export function countBornStars({ playerData, sceneData, activitySceneData, resData }: UserDataModel): void {
  if (playerData.hasSetTotalStar) return;
  const room = Number.parseInt(sceneData.currentRoomId, 10);
  const finished = SceneModel.modelsArray.filter(({ belongArea }) => belongArea < room);
  const building = sceneData.allBuiltObjectIds.map((id) => SceneModel.getModelById(id));
  const ofEvents = [...activitySceneData.sceneDataMap.values()].flatMap(({ allBuiltObjectIds }) =>
    allBuiltObjectIds.map((id) => VipsceneModel.getModelById(id)),
  );
  const built = [...finished, ...building, ...ofEvents].reduce((sum, row) => sum + (row?.unlockMagicnum ?? 0), 0);
  playerData.totalBornStar = built + resData.getResourceByType(ResourceType.Star);
  playerData.hasSetTotalStar = true;
}
