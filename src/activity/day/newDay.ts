import { Moment } from '#framework/hooks/Moment';

/**
 * Emitted when a new day starts for the player, at the start of the game or at midnight. Features reset their daily
 * counters in the order of this list, because some read values that others change later.
 */
export const newDay = new Moment([
  'ReturningViewController',
  'capsules',
  'producers',
  'CircleTaskController',
  'adBubble',
  'orderCount',
  'TaskManager',
  'InviteViewController',
  'offers',
  'CardController',
  'BankController',
  'saleTags',
  'GameAdManager',
  'loginTime',
  'laterOffers',
  'SignInViewController',
  'YearsEveController',
  'FortunateCatController',
  'ChefController',
  'AdGiftBoxViewController',
  'dumplingOffers',
  'refresh',
  'DreamActivityController',
  'TapEnterGroupDailyShowViewController',
  'SkyTravelController',
  'LimitGiftViewController',
  'LittleShopViewController',
  'WorkshopController',
  'ThreeGiftPackViewController',
  'GoddessDayController',
  'PetPassCardController',
  'BingoViewController',
]);
