import type { Feature } from '#common/Feature';
import { PuzzleModel } from '#config/generated/models';

/** Loaded if the room that the main game shows has puzzles, and nothing is built in the current room yet. */
export const feature: Feature = {
  concerns: ({ sceneData }) =>
    !sceneData.hasAnyObjectBuilt() && PuzzleModel.modelsArray.some(({ room }) => room === sceneData.stayRoomId),
};
