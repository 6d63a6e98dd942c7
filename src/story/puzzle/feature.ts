import type { Feature } from '#common/Feature';
import { PuzzleModel } from '#config/generated/models';

/** Loaded if the current room is new and has puzzles. */
export const feature: Feature = {
  concerns: ({ sceneData }) =>
    !sceneData.hasAnyObjectBuilt() && PuzzleModel.modelsArray.some(({ room }) => room === sceneData.stayRoomId),
};
