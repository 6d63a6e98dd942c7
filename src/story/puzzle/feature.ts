import type { Feature } from '#common/Feature';
import { PuzzleModel } from '#config/generated/models';

/** Loaded if the room on the screen has puzzles, and the player has built nothing in the current room yet. */
export const feature: Feature = {
  concerns: ({ sceneData }) =>
    !sceneData.hasAnyObjectBuilt() && PuzzleModel.modelsArray.some(({ room }) => room === sceneData.stayRoomId),
};
