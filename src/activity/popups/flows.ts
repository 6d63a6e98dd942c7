import { PlayerManager } from '#data/PlayerManager';
import { Entry } from '#framework/Entry';
import { playerLevel } from '../playerLevel';

/*
 * Defines when automatic windows can open, and in which order. Each name is registered with `registerPopup`, but without
 * an ending such as ":login".
 * The invitation to a new event belongs in three lists: `eventsAtStart`, `levelUp` and `onlineInterval`.
 */

/**
 * Help windows of events. If one of them is due at the start of the game, the flow contains these windows instead of
 * `SHOP_WINDOWS`.
 */
export const HELP_WINDOWS = [
  'MainPassCardViewRuleTask',
  'JigsawRuleViewTask:login',
  'ButterFlyRuleViewTask',
  'PetRuleViewTask',
  'BalloonRuleViewTask',
  'FireflyRuleViewTask',
  'DreamStartViewTask',
] as const;
/** Windows that open at the start of the game only if none of `WINDOWS_BEFORE_INVITATIONS` is due. */
const INVITATIONS = ['MainBpFirstEnterTask'] as const;
const WINDOWS_BEFORE_INVITATIONS = ['ReturningTask', 'SignInTask', 'NoticeViewTask', ...HELP_WINDOWS] as const;
const SHOP_WINDOWS = ['BankViewTask', 'LittleShopGameStartTask'] as const;

/**
 * Returns the windows for the start of the game. `selectEndingSoon` selects those of `eventsAtStart` that come before
 * the others, because they end soon.
 */
export const gameStart = (
  isDue: (name: string) => boolean,
  selectEndingSoon: (names: readonly string[]) => readonly string[] = () => [],
): readonly string[] => {
  const events = eventsAtStart(isDue);
  const first = selectEndingSoon(events);
  return [...PERSONAL_WINDOWS, ...first, ...events.filter((name) => !first.includes(name))];
};

/** The first windows at the start of the game, such as those with earned rewards. */
const PERSONAL_WINDOWS = [
  'LostPlayTask',
  'NothingKeptTask',
  'ReturningTask',
  'HalloweenEndViewTask',
  'SignInTask',
  'NoticeViewTask',
  'ButtlyRankAwardTask',
  'CupRankAwardTask',
  'MainRankAwardTask',
  'ChefRankAwardTask',
  'PetRankAwardTask',
  'WorkShopRankAwardTask',
  'LoverRankAwardTask',
  'MidAtumRankAwardTask',
  'BalloonRankAwardTask',
  'SpaceTravelAwardTask',
  'YuanXiaoRankAwardTask',
  'GoddessDayRankAwardTask',
  'BingoRankAwardTask',
  'LeftRunsTask',
  'FireflyViewTask',
  'RichManAccountShowViewTask',
  'WeeklyPassTask',
  'ReceiveCardsTask',
  'WaitingCardsTask',
] as const;

/** Windows of events and offers for the start of the game. They come after `PERSONAL_WINDOWS`. */
const eventsAtStart = (isDue: (name: string) => boolean): readonly string[] => [
  'ChefRuleTask',
  'SpaceTravelRuleTask',
  'MidAutumnActivityOpenTask',
  'GoldenPigActivityOpenTask',
  'YearsEveActivityOpenTask',
  'LoverActivityOpenTask',
  'GoddessDayOpenTask',
  'BingoOpenTask',
  'WorkShopActivityOpenTask',
  'YuanXiaoOpenTask',
  'ScratchStartViewTask',
  'SpaceTravelGameOverTask',
  'LoverActivityCloseTask',
  'CandyActivityOverTask',
  'MidAutumnEndViewTask',
  'FansWarOpenViewTask',
  'MainPassCardRemindViewTask',
  'ButterFlyPassCardRemindViewTask',
  'ChefPassCardRemindViewTask',
  'PetPassCardRemindViewTask',
  'MidAtumPassCardRemindViewTask',
  'MainBpPassCardRemindViewTask',
  'ScratchRemindViewTask',
  'BalloonPassCardRemindViewTask',
  'CandyPassCardRemindViewTask',
  'SpritePassCardRemindViewTask',
  'NewYearPassCardRemindViewTask',
  'LoverPassCardRemindViewTask',
  'YuanXiaoPassCardRemindViewTask',
  'GoddessDayPassCardRemindViewTask',
  'BingoPassCardRemindViewTask',
  'HalloweenStartViewTask',
  ...(WINDOWS_BEFORE_INVITATIONS.some(isDue) ? [] : INVITATIONS),
  'MainLineWelcomeViewTask',
  'MainLineUnlockViewTask',
  'DreamEndViewTask',
  'CandyFirstEnterTask',
  'ChristmasActivityOpenTask',
  'GameStoneActivityOpenTask',
  'SkyOpenViewTask',
  'LoverRaffleViewTask',
  ...(HELP_WINDOWS.some(isDue) ? HELP_WINDOWS : SHOP_WINDOWS),
  'ChefPowerConvertViewTask',
  'VipRewardViewTask',
  'StoreHotSaleQuickViewTask',
  'TapEnterGroupDailyShowViewPopTask',
  'ZcmRightOverTask',
];

/** Windows that can open when the player has reached a new level, such as the level at which an event opens. */
export const levelUp = (): readonly string[] => [
  'WaitingCardsTask',
  'ChefRuleTask',
  'SpaceTravelRuleTask',
  'MidAutumnActivityOpenTask',
  'GoldenPigActivityOpenTask',
  'YearsEveActivityOpenTask',
  'LoverActivityOpenTask',
  'GoddessDayOpenTask',
  'BingoOpenTask',
  'WorkShopActivityOpenTask',
  'ScratchStartViewTask',
  'ButterFlyRuleViewTask',
  'JigsawRuleViewTask',
  'MainPassCardViewRuleTask',
  'PetRuleViewTask',
  'BalloonRuleViewTask',
  'FireflyRuleViewTask',
  selectLevelOffer(),
  'DreamStartViewTask',
  'LimitGiftViewTask',
  'UpLevelSignInTask',
  'HalloweenStartViewTask',
  'FansWarOpenViewTask',
  'CandyFirstEnterTask',
  'ChristmasActivityOpenTask',
  'GameStoneActivityOpenTask',
  'YuanXiaoOpenTask',
  'SkyOpenViewTask',
];

/** Windows that can open during play, for example because an event has started. They are checked every 30 seconds. */
export const onlineInterval: readonly string[] = [
  'NothingKeptTask',
  'LeftRunsTask',
  'WaitingCardsTask',
  'VipServiceViewTask',
  'PluginActivityAutoTask',
  'ChefRuleTask',
  'SpaceTravelRuleTask',
  'MidAutumnActivityOpenTask',
  'GoldenPigActivityOpenTask',
  'YearsEveActivityOpenTask',
  'LoverActivityOpenTask',
  'GoddessDayOpenTask',
  'BingoOpenTask',
  'WorkShopActivityOpenTask',
  'ScratchStartViewTask',
  'ButterFlyRuleViewTask',
  'MainPassCardViewRuleTask',
  'PetRuleViewTask',
  'BalloonRuleViewTask',
  'FireflyRuleViewTask',
  'DreamStartViewTask',
  'DreamEndViewTask',
  'DreamViewOnlinePopTask',
  'LimitGiftViewTask',
  'StoreHotSaleQuickViewOnlineTask',
  'MidAutumnPackageOpenTask',
  'QqCollectionViewTask',
  'QqSignsViewTask',
  'QqSubscribeViewTask',
  'ChristmasActivityOpenTask',
  'LittleShopWaitTask',
  'ChefPowerConvertViewTask',
  'GameStoneActivityOpenTask',
  'SkyOpenViewTask',
  'ChefPowerConvertViewTask',
  'LoverRaffleViewTask',
];

/** Windows that can open when the player has closed a window of `ViewAutoPopupInterpolator` (closingWatchers.ts). */
export const closeView: readonly string[] = ['JigsawRuleViewTask', 'DreamStartViewTask'];
export const checkTimeout: readonly string[] = ['MatchCardTaskCheckTimeoutTask'];
export const displayGift: readonly string[] = [
  'MidAutumnEndViewTask',
  'TryCardViewTask',
  'VipViewTask',
  'SkipCardViewTask',
  'AdGiftBoxTask',
];
export const displayGift2: readonly string[] = ['MidAutumnEndViewTask', 'ChefPowerConvertViewTask', 'ChefRuleTask'];
/** Windows that can open when the player has opened the board. */
export const joinBoard: readonly string[] = ['EntrustLetterTask', 'GameStoneRulepenTask', 'SkyCompetitionViewTask'];

/** Offers after a new level. `selectLevelOffer()` selects one of them. */
export const levelOffers = ['GiftPackViewTask', 'LifelongFundTask', 'GrowthFundTask'] as const;

/**
 * Selects the offer for the new level. A bought fund opens if it has a reward to claim. Before the purchase, the fund
 * and the gift pack alternate.
 */
function selectLevelOffer(): (typeof levelOffers)[number] {
  const shop = PlayerManager.instance?.userData.shopData;
  const lifelong = Entry.getController('LifelongFundViewController');
  const isLifelong = lifelong?.isCanShow() ?? false;
  const fund = isLifelong ? lifelong : Entry.getController('GrowthFundViewController');
  const isBought = (isLifelong ? shop?.lifelongLevelFund : shop?.growthFund)?.isPaied ?? false;
  const isDue = isBought ? (fund?.getMinUnGetIndex() ?? -1) >= 0 : playerLevel() % 2 === 1;
  if (!fund || !isDue) return 'GiftPackViewTask';
  return isLifelong ? 'LifelongFundTask' : 'GrowthFundTask';
}
