/*
 * Implements the platform functions of the game with the WeChat runtime: sharing, customer
 * service, reminders, the game club button, game club data and videos. `init` registers the
 * sharing handler. The reminder methods work together: a request is followed by a reading of the
 * settings, and refusals end in one event. The club button is kept in `club`, so it has to be
 * created before it can be shown. Positions on the screen come from engine nodes through
 * `screenRect`.
 */
import type { Node } from '#engine/Node';
import { registerClass } from '#framework/classes/registry';
import { EventName, ShareType } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { Logger } from '#framework/host/Logger';
import { PLATFORM_TYPE } from '#platform/AppEnum';
import { buildSettings } from '#platform/buildSettings';
import { channelSettings } from '#platform/channelSettings';
import type {
  CachedPicture,
  CustomerServiceOptions,
  EncryptedData,
  OtherApp,
  QrCodeKind,
} from '#platform/PlatformBase';
import type { WxGameClubType } from '#platform/PlatformEnum';
import { EnPlatform } from '#schema/pb';
import { callRuntime, type OverlayButton, type RuntimeError } from '../MiniGame';
import { MiniGamePlatform } from '../MiniGamePlatform';
import { screenRect } from '../screenRect';

/** WeChat can ask the player to allow at most this many kinds of reminders at once. */
const MAX_TEMPLATES = 3;
const REFUSED_FOR_GOOD = 20004;
const NOT_ALLOWED = -999;

@registerClass('WXPlatform')
export class WXPlatform extends MiniGamePlatform {
  protected readonly loginFailure = '微信登录失败';
  private club: OverlayButton | undefined;

  init(): void {
    Logger.info('微信小游戏平台');
    this.runtime.showShareMenu?.({ menus: ['shareAppMessage', 'shareTimeline'] });
    // The handler runs at each share from the menu, so the message is picked anew each time.
    this.runtime.onShareAppMessage?.(() => {
      this.report(ShareType.WX_VOLUNTARY);
      return this.pickShareMessage(this.shareAppMessages);
    });
  }

  platformType(): PLATFORM_TYPE {
    return PLATFORM_TYPE.MiniWechat;
  }

  pbPlatformType(): EnPlatform {
    return EnPlatform.PLATFORM_WX_MINI;
  }

  version(): string {
    return '2.8.8';
  }

  enablePrivacy(): boolean {
    return false;
  }

  override checkCustomerServiceEnable(): boolean {
    return true;
  }

  override openCustomerServiceConversation(showMessageCard: boolean, options: CustomerServiceOptions = {}): void {
    const { sessionFrom = '', sendMessageTitle = '', sendMessagePath = '', sendMessageImg = '' } = options;
    const chatOptions = { sessionFrom, showMessageCard, sendMessageTitle, sendMessagePath, sendMessageImg };
    this.runtime.openCustomerServiceConversation?.(chatOptions);
  }

  override enableSubscribe(): boolean {
    // Reminders count as available only if the channel has at least one template configured.
    return Object.keys(channelSettings.reminderTemplates).length > 0;
  }

  override requestSubscribe(ids: readonly string[], onResult: (accepted: ReadonlyMap<string, boolean>) => void): void {
    // Ids after the third are dropped. With four ids, the map given to `onResult` has three
    // entries, and the fourth id is absent rather than false.
    const tmplIds = ids.slice(0, MAX_TEMPLATES);
    callRuntime(this.runtime.requestSubscribeMessage, { tmplIds }).then(
      (answer) => {
        // Called without `onSetting`, so its only effect here is to report a rejection if one of
        // `ids` is turned off in the settings. It gets the full list, including ids that were not
        // asked for.
        this.getSubscribeSetting(ids);
        // An id without an answer counts as not accepted.
        onResult(new Map(tmplIds.map((id) => [id, (answer[id] ?? '').includes('accept')])));
      },
      ({ errCode }: RuntimeError) => {
        // If the request fails, `onResult` is not called. Only this error code is reported as a
        // rejection.
        if (errCode === REFUSED_FOR_GOOD) this.reportRejection();
      },
    );
  }

  override getSubscribeSetting(
    ids: readonly string[] | null,
    onSetting?: (mainSwitch: boolean, accepted: ReadonlyMap<string, boolean>) => void,
  ): void {
    callRuntime(this.runtime.getSetting, { withSubscriptions: true }).then(
      ({ subscriptionsSetting }) => {
        const { mainSwitch = false, itemSettings } = subscriptionsSetting ?? {};
        // Without settings for single templates, `onSetting` is not called and nothing is
        // reported.
        if (!itemSettings) return;
        const accepted = new Map(Object.entries(itemSettings).map(([id, value]) => [id, value.includes('accept')]));
        onSetting?.(mainSwitch, accepted);
        // Compares with false on purpose: an id that is missing from the settings gives undefined,
        // which means no decision is known, and is not reported.
        if (ids?.some((id) => accepted.get(id) === false)) this.reportRejection();
      },
      (error: unknown) => Logger.info('The settings of messages cannot be read.', error),
    );
  }

  override createGameClubBtn(node: Node): boolean {
    // Keeps one button for the lifetime of the platform. A later call with another node does not
    // move it; `enableGameClubBtn` does that.
    if (this.club) return true;
    this.club = this.runtime.createGameClubButton?.({
      type: 'text',
      text: ' ',
      icon: 'green',
      image: '',
      style: {
        ...screenRect(this.runtime, node),
        backgroundColor: '',
        borderColor: '',
        color: '',
        borderWidth: 0,
        borderRadius: 0,
        fontSize: 0,
        lineHeight: 0,
        textAlign: 'center',
      },
    });
    // Hides the button, because it is invisible but would catch touches.
    this.club?.hide?.();
    // False if the runtime cannot create the button. The next call then tries again.
    return this.club !== undefined;
  }

  override enableGameClubBtn(node?: Node): void {
    if (!this.club) {
      Logger.info('Please create club button first!');
      return;
    }
    // Moves the button to the current place of the node before it is shown. Without a node, it
    // keeps its last position.
    if (node) Object.assign(this.club.style, screenRect(this.runtime, node));
    this.club.show?.();
  }

  override disableGameClubBtn(): void {
    this.club?.hide?.();
  }

  override hasGameClubTask(): boolean {
    return this.runtime.getGameClubData !== undefined;
  }

  override async getGameClubData(
    dataTypeList: readonly { readonly type: WxGameClubType; readonly subKey?: string }[],
  ): Promise<EncryptedData> {
    // The data is requested only after the permission is granted. Otherwise the promise rejects
    // with the plain number -999, not with an `Error`.
    if (!(await this.isAllowed('scope.gameClubData'))) return Promise.reject(NOT_ALLOWED);
    return callRuntime(this.runtime.getGameClubData, { dataTypeList });
  }

  override qrCodePicture(code: QrCodeKind): CachedPicture {
    const folder = this.runtime.env?.USER_DATA_PATH ?? '';
    // The local name differs from the one on the server: a code `abc` is loaded from `abc.png` and
    // stored as `abcQR.jpg`. Only `vip_kefu` keeps its name.
    const file = code === 'vip_kefu' ? 'vip_kefu.png' : `${code}QR.jpg`;
    return { url: `${buildSettings.shareHost}/ormelMerge/wxshare/${code}.png`, path: `${folder}/${file}` };
  }

  override playVideo(src: string, node: Node, onEnd: (isSeen: boolean) => void): (() => void) | undefined {
    const { left: x, top: y, width, height } = screenRect(this.runtime, node);
    const video = this.runtime.createVideo?.({ src, x, y, width, height, autoplay: true, controls: false });
    if (!video) return undefined;
    let isPlaying = true;
    // Returned to the caller, who can end the film early; `onEnd` is then not called. The flag
    // ensures that the video is destroyed once, however often this runs.
    const stop = () => {
      if (isPlaying) video.destroy();
      isPlaying = false;
    };
    const end = (isSeen: boolean) => {
      // Ignores events that arrive after the film was stopped, so `onEnd` runs at most once, even
      // if an error and the end both occur.
      if (!isPlaying) return;
      stop();
      onEnd(isSeen);
    };
    video.onEnded?.(() => end(true));
    video.onError?.((error) => {
      Logger.warn(`The film "${src}" does not play.`, error);
      end(false);
    });
    return stop;
  }

  /**
   * Opens another mini program of WeChat: its trial version if this game is a test version, otherwise its released
   * version.
   */
  override openOtherApp(app: OtherApp): Promise<unknown> {
    return callRuntime(this.runtime.navigateToMiniProgram, { ...app, envVersion: 'trial' });
  }

  override enableJigsawExchange(): boolean {
    return true;
  }

  private reportRejection(): void {
    Entry.getManager(EventManager)?.dispatchEvent(EventName.REJECT_SUBSCRIBE);
  }
}
