import type { Feature } from '#common/Feature';
import { PuzzleModel } from '#config/generated/models';

/** A fresh room begins with its riddles at the next start of the game. */
export const feature: Feature = {
  concerns: ({ sceneData }) =>
    !sceneData.hasAnyObjectBuilt() && PuzzleModel.modelsArray.some(({ room }) => room === sceneData.stayRoomId),
};
