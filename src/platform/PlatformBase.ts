import type { Node } from '#engine/Node';
import { PromiseError } from '#framework/async/PromiseError';
import type { ShareType } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { services } from '#net/ports';
import type { EnPlatform } from '#schema/pb';
import type { PLATFORM_TYPE } from './AppEnum';
import { buildSettings, consentText } from './buildSettings';
import type { LaunchOptions } from './LaunchOptions';
import type { WxGameClubType } from './PlatformEnum';
import { device } from './page';

export enum VibrateType {
  Light = 0,
  Medium = 1,
}

export interface ShareMessage {
  readonly title: string;
  readonly imageUrl: string;
  /** "key=value" pairs joined by "&". */
  readonly query: string;
}

export interface PrivacyConfig {
  /** Paragraph of the consent window, as rich text. */
  readonly title: string;
  readonly privacyTitle: string;
  readonly privacyFileName: string;
  readonly agreementTitle: string;
  readonly agreementFileName: string;
}

export interface CustomerServiceOptions {
  readonly sessionFrom?: string;
  readonly sendMessageTitle?: string;
  readonly sendMessagePath?: string;
  readonly sendMessageImg?: string;
}

export interface IOSPayFilter {
  readonly iOSPayLevel: number;
  readonly iOSPayFilter: boolean;
}

/** Data about the player that only the game server can decrypt. */
export interface EncryptedData {
  readonly signature?: string;
  readonly encryptedData?: string;
  readonly iv?: string;
}

/**
 * Requests that need the player's consent: add an icon to the desktop, show the game to friends in QQ (`addColorSign`),
 * or allow messages of the game.
 */
export type PlatformAction = 'desktop' | 'sign' | 'messages';

/** QR codes for players: a group chat, the service for VIPs, the game's official account, a chat for prize winners. */
export type QrCodeKind = 'group' | 'vip' | 'gzh' | 'vip_kefu';

/** A picture on the publisher's server, and the path of its copy on this device. */
export interface CachedPicture {
  readonly url: string;
  readonly path: string;
}

/** Another app that the runtime can open. */
export interface OtherApp {
  readonly appId: string;
  readonly path: string;
  readonly extraData: Readonly<Record<string, string>>;
}

type ResultsById<Value> = ReadonlyMap<string, Value>;

/**
 * Base class for functions that differ between runtimes, such as login and sharing.
 * The methods here are the defaults.
 */
export abstract class PlatformBase {
  shareAppMessages: ShareMessage[] = [
    { title: '最近超火超解压的小游戏！', imageUrl: buildSettings.sharePicture, query: '' },
  ];
  inviteMessages: ShareMessage[] = [
    { title: '这游戏太上头了！快来和我一起玩！', imageUrl: buildSettings.sharePicture, query: '' },
  ];
  isVibrateEnabled = false;
  hasLogout = false;

  /** Called once, after the platform was chosen. */
  abstract init(): void;
  abstract isPayEnabled(): boolean;
  abstract version(): string;
  abstract onVibrate(type: VibrateType): void;
  abstract platformType(): PLATFORM_TYPE;
  abstract pbPlatformType(): EnPlatform;
  abstract enableShare(): boolean;
  /** True if the player must accept the privacy policy before the login. */
  abstract enablePrivacy(): boolean;

  vibrate(type: VibrateType): void {
    if (this.isVibrateEnabled) this.onVibrate(type);
  }

  enableMainPrivacy(): boolean {
    return false;
  }

  /** True if the legal texts are on web pages, not in the game. */
  useKwendoPrivacy(): boolean {
    return true;
  }

  kwendoPrivacyURL(): string {
    return buildSettings.privacyPolicyUrl;
  }

  kwendoUserURL(): string {
    return this.kwendoPrivacyURL();
  }

  kwendoPrivacyTitle(): string {
    return consentText();
  }

  customPrivacyConfig(): PrivacyConfig | null {
    return null;
  }

  shouldDeleteAccountWhenLogout(): boolean {
    return false;
  }

  /** Resolves with false if the text could not be copied. */
  async copyToClipboard(text: string): Promise<boolean> {
    if (!device.page) return false;
    try {
      await device.page.copy(text);
      return true;
    } catch (error) {
      Logger.warn('The page could not copy a text.', error);
      return false;
    }
  }

  /** Opens a web page outside of the game. */
  openPage(url: string): void {
    device.page?.open(url);
  }

  /** Returns the parameters of the link that has started the game. `openedLinks` has those of all links. */
  getLaunchQuery(): Readonly<Record<string, string>> {
    return {};
  }

  getLaunchOptions(): LaunchOptions {
    return { query: this.getLaunchQuery() };
  }

  /** Calls `listener` each time the game is shown again. */
  onShow(listener: (options: LaunchOptions) => void): void {
    Entry.onAppEnterForeground(() => listener(this.getLaunchOptions()));
  }

  getSystemInfoSync(): Readonly<Record<string, unknown>> {
    return {};
  }

  getLaunchScene(): string {
    return '';
  }

  /** Writes the local save, then ends the game. */
  exitGame(): void {
    services.save?.synchronizeUserData();
    this.exit();
  }

  /** Writes the local save, then restarts the game. */
  restartGame(): void {
    services.save?.synchronizeUserData();
    this.restart();
  }

  protected exit(): void {}

  /** Reloads the page. Does nothing if the runtime has none. */
  protected restart(): void {
    device.page?.reload();
  }

  /**
   * Logs the player in to the platform that runs the game, such as WeChat. `node` is the game's login button. Some
   * platforms place their own transparent button above it.
   */
  login(_node: Node): Promise<Readonly<Record<string, unknown>>> {
    return Promise.reject(PromiseError.errorWith("Platform doesn't support login."));
  }

  cleanLogin(): void {}

  /**
   * Shares a link. Resolves with false if the player has sent it to nobody. Resolves with true also if the runtime does not
   * report that.
   */
  share(_message: ShareMessage, _type: ShareType): Promise<boolean> {
    return Promise.resolve(false);
  }

  shareAppMessage(_query?: string): void {}

  invite(_query: string, _type: ShareType): void {}

  checkCustomerServiceEnable(): boolean {
    return false;
  }

  openCustomerServiceConversation(_showMessageCard: boolean, _options?: CustomerServiceOptions): void {}

  os(): string {
    return device.page?.os ?? '';
  }

  createGameClubBtn(_node: Node): boolean {
    return false;
  }

  enableGameClubBtn(_node: Node): void {}

  disableGameClubBtn(): void {}

  requestSaveImageToPhotos(): Promise<boolean> {
    return Promise.resolve(true);
  }

  downloadFile(_url: string, _filePath: string): Promise<boolean> {
    return Promise.resolve(true);
  }

  saveImage(_filePath: string): Promise<boolean> {
    return Promise.resolve(true);
  }

  qrCodePicture(_code: QrCodeKind): CachedPicture | undefined {
    return undefined;
  }

  /**
   * Plays a video above `node`. Calls `onEnd` once, with true if the player has watched the whole video.
   * Returns a function that stops the video without calling `onEnd`. undefined if the runtime cannot play videos.
   */
  playVideo(_url: string, _node: Node, _onEnd: (isSeen: boolean) => void): (() => void) | undefined {
    return undefined;
  }

  openOtherApp(_app: OtherApp): Promise<unknown> {
    return Promise.reject(PromiseError.errorWith('No other app can be opened from here.'));
  }

  enableSubscribe(): boolean {
    return false;
  }

  otherEnableSubscribe(): boolean {
    return false;
  }

  addToSubscribtion(): void {}

  requestSubscribe(
    _templateIds: readonly string[],
    _onResult: (accepted: ResultsById<boolean>) => void,
    _onFail: (codes: ResultsById<number>) => void,
  ): void {}

  getSubscribeSetting(
    _templateIds: readonly string[] | null,
    _onSetting: (mainSwitch: boolean, accepted: ResultsById<boolean>) => void,
  ): void {}

  checkScene(callback: (exists: boolean) => void): void {
    callback(false);
  }

  iosPayFilter(callback: (filter: IOSPayFilter | null) => void): void {
    callback(null);
  }

  enableGuestLogin(): boolean {
    return false;
  }

  enableAppleLogin(): boolean {
    return false;
  }

  enableWechatLogin(): boolean {
    return true;
  }

  /** True if purchases succeed without a payment. */
  isTestPay(): boolean {
    return false;
  }

  checkCanRecord(): boolean {
    return false;
  }

  isRecording(): boolean {
    return false;
  }

  startRecordVideo(): void {}

  stopRecordVideo(callback: (longEnough: boolean) => void): void {
    callback(false);
  }

  shareVideo(callback: (shared: boolean) => void): void {
    callback(false);
  }

  checkCanAddShortcut(): boolean {
    return false;
  }

  checkCanGetShortcutReward(): boolean {
    return false;
  }

  addDesktop(): void {}

  enableAddSigns(): boolean {
    return false;
  }

  hasGameClubTask(): boolean {
    return false;
  }

  /** Returns what the player has done in the game club. Only the game server can decrypt it. */
  getGameClubData(
    _types: readonly { readonly type: WxGameClubType; readonly subKey?: string }[],
  ): Promise<EncryptedData> {
    return Promise.resolve({});
  }

  addToSigns(): void {}

  requestAction(action: PlatformAction): Promise<unknown> {
    return Promise.reject(PromiseError.errorWith(`This runtime has no "${action}".`));
  }

  enableDailyShare(): boolean {
    return false;
  }

  dailyShare(): void {}

  enableJigsawExchange(): boolean {
    return false;
  }

  enablePassRoomShareReward(): boolean {
    return true;
  }

  enableBtnSpine(): boolean {
    return true;
  }

  statusBarScale(): number {
    return 1;
  }

  /** True if a stored account can replace the login of the runtime. */
  enableAutoLogin(): boolean {
    return true;
  }

  /** True if the game behaves differently while the store reviews a build. */
  enableReview(): boolean {
    return false;
  }

  enableLoginRetryBtn(): boolean {
    return false;
  }

  navigateToScene(_scene: string): void {}

  showEmail(): boolean {
    return false;
  }

  enableSidebar(): boolean {
    return false;
  }

  emailAdress(): string {
    return buildSettings.contactEmail;
  }
}
