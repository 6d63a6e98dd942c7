import { PackModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { Entry } from '#framework/Entry';
import { ServerConfigManager } from '#net/ServerConfigManager';
import { PLATFORM_TYPE } from '#platform/AppEnum';
import { PlatformManager } from '#platform/PlatformManager';

/** One line of the drawer: when it shows, and what it opens. */
interface DrawerEntry {
  readonly name: string;
  /** The feature behind it; without it there is no line. */
  readonly controller?: string;
  readonly shows?: () => boolean;
  readonly vibrates?: boolean;
  /** It closes while the entry opens, unless this says otherwise. */
  readonly drawer?: 'stays' | 'goes first';
  readonly open: () => void;
}

type Operations = Readonly<Record<string, (...args: readonly unknown[]) => void>>;

const platform = () => PlatformManager.instance.platform;
const level = (): number => PlayerManager.instance?.userData.level ?? 1;
const limit = (id: string, usual: number): number => PackModel.getModelById(id)?.unlockprice ?? usual;
const isWechat = (): boolean => platform()?.platformType() === PLATFORM_TYPE.MiniWechat;
const isVip = (): boolean => PlayerManager.instance?.userData.playerData.vipUserData.isVip ?? false;
const call =
  (controller: string, operation = 'showView', ...args: readonly unknown[]) =>
  () =>
    Entry.getController<Operations>(controller)?.[operation]?.(...args);

export const drawerEntries: readonly DrawerEntry[] = [
  {
    name: 'notice',
    controller: 'NoticeViewController',
    shows: () => level() >= limit('30032', 8) && !ServerConfigManager.isInReview,
    vibrates: true,
    open: call('NoticeViewController', 'showNormalNoticeView', true),
  },
  { name: 'mail', controller: 'MailViewController', vibrates: true, open: call('MailViewController') },
  { name: 'setting', controller: 'SettingViewController', vibrates: true, open: call('SettingViewController') },
  {
    name: 'atlas',
    controller: 'AtlasViewController',
    shows: () => level() >= limit('30029', 10) && !/windows|mac|os x/i.test(platform()?.os() ?? ''),
    open: call('AtlasViewController'),
  },
  {
    name: 'wxShare',
    controller: 'WxShareViewController',
    shows: isWechat,
    open: () => call('WxShareViewController', 'showView', isVip() ? 1 : 0)(),
  },
  {
    name: 'exchangeCode',
    controller: 'ExchangeCodeViewController',
    shows: () => !ServerConfigManager.isInReview,
    open: call('ExchangeCodeViewController'),
  },
  {
    name: 'kefu',
    shows: () => platform()?.checkCustomerServiceEnable() ?? false,
    vibrates: true,
    drawer: 'stays',
    open: () => platform()?.openCustomerServiceConversation(false),
  },
  {
    name: 'subscribe',
    controller: 'SubscribeViewController',
    shows: isWechat,
    open: call('SubscribeViewController', 'tryShowView'),
  },
  { name: 'theme', controller: 'ThemeViewController', drawer: 'goes first', open: call('ThemeViewController') },
];

export const entryShows = ({ controller, shows }: DrawerEntry): boolean =>
  (controller === undefined || Entry.getController(controller) !== undefined) && (shows?.() ?? true);
