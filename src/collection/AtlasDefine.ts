export { AtlasState, AtlasType } from '#data/enums/AtlasType';

/** Names of the settings that contain the number of diamonds for a discovery. `packNumber` reads these settings. */
export const RewardCountKey = {
  ITEM_REWARD_KEY: 'newItemDiamonds',
  BUILDING_REWARD_KEY: 'newBuildingDiamonds',
} as const;

/** Seconds until the closed collection book is removed from memory. */
export const DestroyAtlasAssetDelayTime = 20;
