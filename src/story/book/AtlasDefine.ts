export { AtlasState, AtlasType } from '#data/AtlasType';

/** Rows of "packs" with the diamonds that a found thing pays. */
export enum RewardCountKey {
  ITEM_REWARD_KEY = '30018',
  BUILDING_REWARD_KEY = '30019',
}

/** Seconds that the closed book keeps its pages. */
export const DestroyAtlasAssetDelayTime = 20;
