import { Moment } from '#framework/Moment';

/**
 * A new day has begun for this player, at a start of the game or while he plays. Features attach under these names and
 * begin their counters anew; the order is binding, since some read what others are about to change.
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
