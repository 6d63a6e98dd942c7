export { AtlasState, AtlasType } from '#data/AtlasType';

/** Under which names the table "packs" has the diamonds that a found thing pays. */
export const RewardCountKey = {
  ITEM_REWARD_KEY: 'foundItemDiamonds',
  BUILDING_REWARD_KEY: 'foundBuildingDiamonds',
} as const;

/** Seconds that the closed book keeps its pages. */
export const DestroyAtlasAssetDelayTime = 20;
