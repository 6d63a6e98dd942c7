/*
 * Describes the entries of the drawer as data: when one is shown, and what a tap on it does. The
 * drawer passes each entry to `isEntryVisible` whenever it updates its list, and connects `open`
 * to the node of the same name once, when it is set up. Controllers, platform and player are
 * looked up inside functions, so the answers reflect the moment of the call and not the moment of
 * import.
 */
import { packNumber } from '#config/packNumber';
import { PlayerManager } from '#data/PlayerManager';
import { Entry } from '#framework/Entry';
import { ServerConfigManager } from '#net/ServerConfigManager';
import { PLATFORM_TYPE } from '#platform/AppEnum';
import { PlatformManager } from '#platform/PlatformManager';
import { EnDecorateType } from '#schema/pb';
import { canAskForProfile } from '../profileLogin';

interface DrawerEntry {
  /**
   * Must equal the name of the entry's node in the drawer's prefab, since both visibility and taps
   * are bound through it.
   */
  readonly name: string;
  /** Returns the controller of the feature. Without a controller, the entry is hidden. */
  readonly feature?: () => unknown;
  /**
   * Further condition besides `feature`. An entry without it counts as available.
   */
  readonly isAvailable?: () => boolean;
  readonly vibrates?: boolean;
  /**
   * 'stays': the drawer stays open after a tap on the entry. 'goes first': `open` is called only after the drawer has
   * closed. By default, `open` is called while the drawer closes.
   */
  readonly drawer?: 'stays' | 'goes first';
  readonly open: () => void;
}

const platform = () => PlatformManager.instance.platform;
/**
 * Without a loaded player the level counts as 1, so entries with a higher minimum stay hidden.
 */
const level = (): number => PlayerManager.instance?.userData.level ?? 1;
const isWechat = (): boolean => platform()?.platformType() === PLATFORM_TYPE.MiniWechat;
/** True if the player owns a frame or a business card for their profile. */
const ownsDecoration = (): boolean => {
  const { DECORATE_TYPE_AVATAR_BOX: frame, DECORATE_TYPE_BUSINESS_CARD: card } = EnDecorateType;
  // `some` turns the length into a boolean: one owned item of either type is enough, and no player
  // means false.
  return [frame, card].some((type) => PlayerManager.instance?.userData.resData.ownedDecorateIds(type).length);
};
const isVip = (): boolean => PlayerManager.instance?.userData.playerData.vipUserData.isVip ?? false;

/**
 * The order of this array does not set the order in the menu, because the drawer finds the nodes
 * by name.
 */
export const drawerEntries: readonly DrawerEntry[] = [
  {
    name: 'notice',
    feature: () => Entry.getController('NoticeViewController'),
    isAvailable: () => level() >= packNumber('noticeLevel') && !ServerConfigManager.isInReview,
    vibrates: true,
    open: () => Entry.getController('NoticeViewController')?.showNormalNoticeView(true),
  },
  {
    name: 'mail',
    feature: () => Entry.getController('MailViewController'),
    vibrates: true,
    open: () => Entry.getController('MailViewController')?.showView(),
  },
  {
    name: 'setting',
    feature: () => Entry.getController('SettingViewController'),
    vibrates: true,
    open: () => Entry.getController('SettingViewController')?.showView(),
  },
  {
    name: 'atlas',
    feature: () => Entry.getController('AtlasViewController'),
    // The match ignores case, so "Windows 10" hides the entry while "iOS 17" does not. An unknown
    // system becomes an empty string and does not hide it.
    isAvailable: () => level() >= packNumber('bookLevel') && !/windows|mac|os x/i.test(platform()?.os() ?? ''),
    open: () => Entry.getController('AtlasViewController')?.showView(),
  },
  {
    name: 'wxShare',
    feature: () => Entry.getController('WxShareViewController'),
    isAvailable: isWechat,
    open: () => Entry.getController('WxShareViewController')?.showView(isVip() ? 1 : 0),
  },
  {
    name: 'exchangeCode',
    feature: () => Entry.getController('ExchangeCodeViewController'),
    isAvailable: () => !ServerConfigManager.isInReview,
    open: () => Entry.getController('ExchangeCodeViewController')?.showView(),
  },
  {
    name: 'kefu',
    // There is no `feature` because the platform opens the conversation itself; without a platform
    // the entry is hidden.
    isAvailable: () => platform()?.checkCustomerServiceEnable() ?? false,
    vibrates: true,
    drawer: 'stays',
    open: () => platform()?.openCustomerServiceConversation(false),
  },
  {
    name: 'subscribe',
    feature: () => Entry.getController('SubscribeViewController'),
    isAvailable: () => platform()?.enableSubscribe() ?? false,
    open: () => Entry.getController('SubscribeViewController')?.tryShowView(),
  },
  {
    name: 'theme',
    feature: () => Entry.getController('ThemeViewController'),
    drawer: 'goes first',
    // Runs as the callback of the drawer's `hideView`, when the slide has ended.
    open: () => Entry.getController('ThemeViewController')?.showView(),
  },
  {
    name: 'edit_bg',
    feature: () => Entry.getController('DecorateEditViewController'),
    // Stays hidden while the login can still be offered, even if the player owns a decoration.
    isAvailable: () => !canAskForProfile() && ownsDecoration(),
    vibrates: true,
    open: () => Entry.getController('DecorateEditViewController')?.showView(),
  },
];

/**
 * The controller is checked first, and `isAvailable` is not called if it is missing. 'mail'
 * depends on its controller alone, 'kefu' on `isAvailable` alone.
 */
export const isEntryVisible = ({ feature, isAvailable }: DrawerEntry): boolean =>
  (feature === undefined || feature() !== undefined) && (isAvailable?.() ?? true);
