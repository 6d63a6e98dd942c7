const ANIMATIONS = 'gameassets/-views/board-2/game_board/animations';

/** Names of the prefabs that are loaded with the board. */
export const EffectTemplates = {
  ready: 'game_board_mt_anim',
  readyBox: 'game_board_box_anim',
  openChest: 'game_board_mt_cbox_anim',
  mergePrompt: 'game_board_merge_prompt_anim',
  merged: 'game_board_merge_succ_anim',
  born: 'game_board_born_anim',
  speedUp: 'game_board_speed_up_anim',
  selected: 'game_board_selected_anim',
  extraBorn: 'game_board_extra_botn_anim',
  normalChest: 'game_board_normalcbox_anim',
  rareChest: 'game_board_rarecbox_anim',
  prompt: 'game_board_prompt_anim',
} as const;

/** Paths of prefabs that only some boards or events need. They are loaded when they are needed. */
export const LoadedEffectTemplates = {
  reveal: `${ANIMATIONS}/status/game_board_status_change_anim`,
  iceReveal: `${ANIMATIONS}/ice_status/game_board_ice_status_change_anim`,
  sandReveal: `${ANIMATIONS}/sand_status/game_board_sand_status_change_anim`,
  juicer: 'remote/-cup/board/prefab/juicer_animation',
  freeFront: 'remote/-activity/-workShop/board/workshop_board_front',
  freeBack: 'remote/-activity/-workShop/board/workshop_board_back',
} as const;
