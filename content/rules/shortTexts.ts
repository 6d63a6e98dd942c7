/**
 * Keys of texts that must fit into one short line. These texts must exist even if the code does not contain their keys.
 */
export const SHORT_TEXTS: readonly string[] = `
  activity_offline activity_start_level ad_carduse ad_loading_01 ad_skip ad_watch area_dont_have ball_no_storage
  card_request_refused card_season_offline card_send_out card_task_keep cdkey_failed cdkey_invalid cdkey_limit
  cdkey_timeout cdkey_type_repeat cdkey_use_repeat christmas_tips5 detail_weituo_01 doc-001
  fail_receice_rank_reward function_need_upgrade gift_giver_gone gift_is_yours
  gift_own_taken gift_own_waits house_complete invite_came invite_prompt mail_read mail_taken
  main_bp_task_01 main_bp_task_02 main_bp_task_03 main_bp_task_04 main_bp_task_05 main_bp_task_06
  MARKET_TIPS_MAX monday_change_region name_weituo_01 no_container no_last_region no_leftCard no_match_mat
  no_match_wish no_select_item novice_story_1 novice_story_2 novice_story_3 novice_story_4 novice_story_5
  novice_story_6 novice_story_7 pay_fail pay_last_gift_first pay_on_its_way please_select_region puzzle_renovate_room puzzle_warm_up qq_tips_1
  rank_group Rank_groupchange receive_tongyong save_success select_luck_card select_mat_card select_mat_tips
  select_three_matCards share_friend_failed share_link_copied shop_sxtime tab_not_yet_open TC_DENGJI_TS
  TC_TILI_SY tip_match_end tip_nostar TIPS_CARD_GROUP_LOCK TIPS_CARD_RECEIVE_LIMIT tips_firefly03 tips_firefly04
  tips_firefly05 tishi_cant_save tishi_cd tishi_ckfull tishi_GGfull tishi_nocoins tishi_nodiamond tishi_offline
  tishi_opening tishi_opening2 tishi_opening3 tishi_qpfull tishi_storage_full tishi_tilibuzhu tishi_zuobifengjin
  title_taptap1 UI_account_disabled UI_baocuncg UI_baocunsb UI_build_room_title UI_buy_countdown
  UI_CARD_SLOW_BIG UI_cxlj UI_decorate_save_success UI_discard_title UI_DY_subscribe_notice_settings
  UI_edit_decorate UI_GGfail UI_gmcsbz UI_growfund_tip UI_have_no_resource_d UI_internet_error
  UI_JIGSAW_GOTO_UPLEVEL UI_lifelongFund_tip UI_login_internet_error UI_login_socket_error UI_miaosha_countdown
  UI_national_end UI_no_decorate UI_no_eode UI_notice_settings UI_pb_version_low UI_platform_error
  UI_room_need_migrate UI_save_version_low UI_savefail UI_sell_title UI_shouqing UI_source UI_theme_board_locked
  UI_theme_no_npc UI_tishi_goumai_1 UI_tishi_goumai_2 UI_tishi_jiasu_1 UI_tishi_jiasu_2 UI_wechat_authorize
  UI_wechat_need_authorize UI_wlyc valentine_tip01 weekly_card_detail weekly_card_introduction xinxilan_dengji
`
  .trim()
  .split(/\s+/);
