/*
 * Importing this module runs all its registrations; it exports nothing. The callbacks look
 * controllers up when they are called instead of storing them, so they also work for controllers
 * that are missing now and come later. The tutorials share `guideCardData` of the album page:
 * conditions test that card, locations find its place on screen, and steps open its group and
 * touch it. The buttons are independent of this and combine a condition with a click action.
 */
import { type Entrance, registerEntrance } from '#activity/entrances/Entrance';
import { RedDotType } from '#common/redDots/RedDotType';
import { ClientActivityType, ClientButtonType } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { isNew, level } from '#guide/conditions';
import { registerGuide } from '#guide/registerGuide';
import { registerLocation } from '#guide/registerLocation';
import { registerStep } from '#guide/registerStep';
import { PlatformManager } from '#platform/PlatformManager';
import { SDKManager } from '#platform/SDKManager';

/* Registers the tutorials of the albums, and the buttons beside the album page. */

const cards = () => Entry.getController('CardController');
const albumPage = () => Entry.getController('CardViewController');
const album = () => albumPage()?.getView();
const group = () => Entry.getController('GroupDetailViewController');

const isInAlbum = () => albumPage()?.isFocused ?? false;
/**
 * The controller only has to exist here, while `isIntroOpen` also needs its view to be visible.
 */
const hasWindow = (name: 'CardIntroViewController' | 'CardDivinationViewController') =>
  Entry.getController(name) !== undefined;
const isIntroOpen = () => Entry.getController('CardIntroViewController')?.isViewVisible ?? false;
/** True if the player has at least three spare copies of cards. A wish for another card costs three. */
const hasSpares = () => {
  // Without card data the list is empty, so the sum is 0 and the result false.
  const all = [...(cards()?.userCardData?.cardDataMap.values() ?? [])];
  // One copy of each card is not spare. Counts of 3, 1 and 2 give 2 + 0 + 1 = 3, which is just
  // enough. `Math.max` keeps a count of 0 from lowering the sum.
  return all.reduce((spare, { count }) => spare + Math.max(0, count - 1), 0) >= 3;
};
/**
 * True if the tutorial `name` about a new card is due. `isMain` is true for the tutorial that first changes to the tab
 * of the permanent albums.
 */
const isFirstCard = (name: string, isMain: boolean) => {
  const card = albumPage()?.guideCardData;
  if (!isNew(name) || !card?.isUnlocked()) return false;
  // Without a valid card activity, the left side is false even for a main card. Such a card then
  // gets the tutorial without the change of tab. For one card, the left side can match only one of
  // the two values of `isMain`.
  return (card.isMainCard() && (cards()?.cardActivityValid ?? false)) === isMain;
};

// 18 is the required level while the card controller is missing.
registerGuide('ClickCardTabChecker', '210042', (name) => isNew(name) && level() >= (cards()?.levelLimit ?? 18));
registerGuide(
  'CardIntroChecker',
  '210043',
  (name) => isNew(name) && isInAlbum() && hasWindow('CardIntroViewController'),
);
registerGuide('CardIntroNextChecker', '210044', (name) => isNew(name) && isIntroOpen());
registerGuide('CardIntroCloseChecker', '210045', (name) => isNew(name) && isIntroOpen());
registerGuide('MainCardFirstOpenChecker', '210046', (name) => isFirstCard(name, true));
registerGuide('SeasonCardFirstOpenChecker', '210047', (name) => isFirstCard(name, false));
registerGuide(
  'CardDivinationChecker',
  '220047',
  (name) =>
    isNew(name) && isInAlbum() && SDKManager.Pay.hasPay && hasWindow('CardDivinationViewController') && hasSpares(),
);

registerLocation('CardMain', () => album()?.mainAlbumRect);
registerLocation('CardGroup', () => album()?.guideGroupRect, { delta: { x: 0, y: 15 } });
// The rectangle depends on the card, so it is looked up in the open group on each call.
registerLocation('CardDetail', () => group()?.getView()?.rectOf(albumPage()?.guideCardData), {
  delta: { x: 0, y: 20 },
});
for (const name of ['CardFunc', 'CardDivination', 'CardIntroNext', 'CardIntroClose']) registerLocation(name);

// The index arrives as text. A missing or unreadable one is parsed as NaN, which `|| 0` turns into
// album 0.
registerStep('ChangeCardTab', ([index]) => album()?.changeAlbum(Number.parseInt(index ?? '', 10) || 0));
registerStep(
  'OpenCardGroup',
  async () => {
    // If the group is not found, the step ends without opening anything.
    const shown = cards()?.getGroupData(albumPage()?.guideCardData?.groupId ?? '');
    if (shown) await group()?.openAndWait(shown);
  },
  { prepare: () => albumPage()?.scrollToGuideGroup() },
);
registerStep('ClaimCardEnengy', () => {
  const card = albumPage()?.guideCardData;
  if (card) group()?.getView()?.touch(card);
});

/**
 * Builds the entrance of a window that opens with a plain `showView`. The extra condition is asked
 * only if the controller exists.
 */
const entranceOf = (
  name: 'CardIntroViewController' | 'ChangeListViewController' | 'VideoChestViewController' | 'CardGiftViewController',
  canShow = () => true,
): Entrance => ({
  canShow: () => Entry.getController(name) !== undefined && canShow(),
  onClick: () => Entry.getController(name)?.showView(),
});
const hasPayment = () => SDKManager.Pay.hasPay;
const pass = () => Entry.getController('CardBattlepassViewController');
const market = () => Entry.getController('MarketViewController');
const history = () => Entry.getController('CardHistoryViewController');

registerEntrance(ClientButtonType.CARD_INTRO, entranceOf('CardIntroViewController'));
// Without a platform object, sharing counts as disabled and the button stays hidden.
registerEntrance(
  ClientButtonType.CARD_EXCHAGE,
  entranceOf('ChangeListViewController', () => PlatformManager.instance.platform?.enableShare() ?? false),
);
registerEntrance(ClientButtonType.CARD_HISTORY, {
  // An empty history and a missing controller both give false.
  canShow: () => Boolean(history()?.historyMatchDatas.length),
  onClick: () => history()?.showViewWithRequestData(),
});
registerEntrance(ClientButtonType.CARD_DIVINATION, {
  canShow: () => hasPayment() && hasWindow('CardDivinationViewController'),
  onClick: () => {
    const showWishPage = () => Entry.getController('CardDivinationViewController')?.showView();
    // The curtain receives the opening of the wish page as a callback. Without a curtain
    // controller, the page opens at once.
    const curtain = Entry.getController('CardAnimationViewController');
    if (curtain) curtain.openCurtainAnimation(showWishPage);
    else showWishPage();
  },
});
registerEntrance(ClientActivityType.CARD_PASS, {
  canShow: () => {
    const season = cards()?.cardActivity;
    // Comparing with `true` turns the undefined of a missing controller or season into false. It
    // also ensures that `season` exists in the last check, which hides the button while the season
    // is online but not open.
    return pass()?.levelOK === true && hasPayment() && season?.isOnline() === true && !season.isOnlineButNotOpen();
  },
  onClick: () => pass()?.showView(),
  redDot: RedDotType.CardBattlePass,
});
registerEntrance(ClientButtonType.CARD_AD, entranceOf('VideoChestViewController', hasPayment));
registerEntrance(ClientButtonType.CARD_PACKAGE, entranceOf('CardGiftViewController', hasPayment));
registerEntrance(ClientButtonType.CARD_MARKET, {
  canShow: () => market()?.marketIsOpen() ?? false,
  onClick: () => market()?.showView({ cardDatas: [], type: 1 }),
  countDown: () => market()?.getEndShowTime() ?? 0,
  redDot: RedDotType.MarketView,
  pulses: true,
});
