/** Key of the player's save on the device. With another key, the game would not find any existing save. */
export const GameSynchronizeKey = { UserDataKey: 'OrmelMerge-Beta-v8' } as const;

/** Keys of settings and counters that are stored on the device. */
export const GamePreferenceKey = {
  BoardSettingOpen: 'board_setting_open',
  BoardAutoMerge: 'board_auto_merge',
  BoardBlast: 'board_blast',
  IslandDialogPlayed: 'island_dialog_played',
  LastTrackActivityTaskId: 'last_track_activity_task_id',
  RequestSubscribeKey: 'request_subscribe_key',
  RequestGameUpdateNoticeKey: 'request_game_update_notice_key',
  DayCompleteMainTaskCount: 'day_complete_main_task_count',
  UserAdBubbleCount: 'user_ad_bubble_count',
  ActivityPackageShowCountKey: 'ActivityPackageShowTime',
  subscribePopCount: 'subscribePopCount',
  ActivityGiftPackShowCountKey: 'ActivityGiftPackShowTime',
  DoubleBet: 'com.game.board.doubleBet',
  DoubleBetUsed: 'com.game.board.doubleBetUsed',
  BalloonGiftPackShowCountKey: 'BalloonGiftPackShowTime',
  FireflyGiftPackShowCountKey: 'FireflyGiftPackShowTime',
  WorkshopGiftPackShowCountKey: 'WorkshopGiftPackShowTime',
  CandyGiftPackShowCountKey: 'CandyGiftPackShowTime',
  ThreeGiftPackShowCount: 'ThreeGiftPackShowCount',
  FourGiftPackShowCount: 'FourGiftPackShowCount',
  ChristmasGiftPackShowCountKey: 'ChristmasGiftPackShowTime',
  ShortVideoTimeStaisfyShowCountKey: 'ShortVideoTimeStaisfyShowCountKey',
  ShortVideoPowerStaisfyShowCountKey: 'ShortVideoPowerStaisfyShowCountKey',
  DailyConsumePower: 'DailyConsumePower',
} as const;

/** Names of reports that are sent only for some players (see `needTrackEvent`). Test builds send all of them. */
export const ReduceTrackEventNames: readonly string[] = [
  'ad_start',
  'task_level',
  'building_level',
  'gift_trigger',
  'butterfly_get',
  'butterfly_com_lose',
  'cat_get',
  'butterflyfrenzy_lose',
  'naughtyball_lose',
  'butterflyfrenzy_get',
  'main_card_task',
  'naughtyball_get',
  'watch_ad_tap',
  'watch_ad_completed',
  'firefly_event_start',
  'firefly_event_end',
  'firefly_get',
  'match_activity_open',
  'select_wish_card',
  'ranklist_open',
  'ranklist_peak_open',
  'ranklist_region_open',
  'input_material',
  'inventory_card',
  'tap_explanation',
  'tap_ball_wishcard',
  'wish_finished',
  'activity_open',
  'activity_join',
  'check_open',
  'check_today_btn',
  'check_yesterday_btn',
  'throw_dice',
  'dice_get',
  'richman_open',
  'activity_page_open',
  'valentine_page_open',
];

/** Ids of the item lines whose highest discovered item level is reported to analytics. */
export const ReportLineIds: readonly string[] = ['20001', '20004', '20009', '20012', '20014', '20022'];

export const DoubleBetTrackEventName = 'double_bet_toggle';
