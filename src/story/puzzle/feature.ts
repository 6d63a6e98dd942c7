import type { Feature } from '#common/Feature';
import { PuzzleModel } from '#config/generated/models';

/**
 * Loaded if the room that the main game shows has puzzles, and the room that the player currently furnishes is still
 * empty. These can be two different rooms.
 */
export const feature: Feature = {
  concerns: ({ sceneData }) =>
    !sceneData.hasAnyObjectBuilt() && PuzzleModel.modelsArray.some(({ room }) => room === sceneData.stayRoomId),
};
