/*
 * Holds the names of the reward box skeletons and assigns some of them to reward types.
 */
import { RewardType } from '#common/rewards/FunctionsUtils';

/** Names of the skeletons for the reward box. */
export const RewardSpineName = {
  BG: 'BG',
  CAT: 'BoxCat',
  BOX_NORMAL: 'Boxputong01',
  BOX_PUZZLE: 'Boxpintu01',
  BOX_MAIN_CARD: 'Boxkapai04',
  BOX_MATCH_CARD: 'Boxkapai03',
  BOX_CHRISTMAS: 'SDQMY-BOX',
  BOX_LOW_LEVEL_MATCH_CARD: 'Boxkapai',
  BOX_GAME_STONE: 'BX',
} as const;

/**
 * Reward types without an entry give undefined, so code that reads this map needs its own
 * fallback. The normal and Christmas boxes are not assigned to a type here.
 */
export const boxOf: Readonly<Partial<Record<RewardType, string>>> = {
  [RewardType.PUZZLE]: RewardSpineName.BOX_PUZZLE,
  [RewardType.MAIN_CARD]: RewardSpineName.BOX_MAIN_CARD,
  [RewardType.MATCH_CARD]: RewardSpineName.BOX_MATCH_CARD,
  [RewardType.LOW_LEVEL_MATCH_CARD]: RewardSpineName.BOX_LOW_LEVEL_MATCH_CARD,
  [RewardType.GAME_STONE]: RewardSpineName.BOX_GAME_STONE,
};
