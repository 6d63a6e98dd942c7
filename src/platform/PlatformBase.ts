import type { Node } from '#engine/Node';
import { Entry } from '#framework/Entry';
import type { ShareType } from '#framework/GameEnum';
import { PromiseError } from '#framework/PromiseError';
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
  /** The paragraph of the consent dialog, as rich text. */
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

/** What a runtime tells of the player, sealed for the server. */
export interface EncryptedData {
  readonly signature?: string;
  readonly encryptedData?: string;
  readonly iv?: string;
}

/** What a runtime does for a game when the player agrees: an icon, a mark in its lists, messages of the game. */
export type PlatformAction = 'desktop' | 'sign' | 'messages';

/** A code to scan: for a group of players, for whoever serves the VIPs, for the game's official account, for a winner's chat. */
export type QrCodeKind = 'group' | 'vip' | 'gzh' | 'vip_kefu';

/** A picture on the game's own server, and where this device keeps a copy. */
export interface CachedPicture {
  readonly url: string;
  readonly path: string;
}

/** Another app inside of the runtime. */
export interface OtherApp {
  readonly appId: string;
  readonly path: string;
  readonly extraData: Readonly<Record<string, string>>;
}

type Answers<Value> = ReadonlyMap<string, Value>;

/**
 * All that differs from runtime to runtime; features ask here instead of testing where they run. These are the answers
 * of a runtime that can do nothing special: callbacks answer at once, and what has no effect reports success.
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

  /** Once, when the platform has been chosen. */
  abstract init(): void;
  abstract isPayEnabled(): boolean;
  abstract version(): string;
  abstract onVibrate(type: VibrateType): void;
  abstract platformType(): PLATFORM_TYPE;
  abstract pbPlatformType(): EnPlatform;
  abstract enableShare(): boolean;
  /** The player must consent before play. */
  abstract enablePrivacy(): boolean;

  vibrate(type: VibrateType): void {
    if (this.isVibrateEnabled) this.onVibrate(type);
  }

  enableMainPrivacy(): boolean {
    return false;
  }

  /** Links open the publisher's own pages instead of the game's documents. */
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

  copyToClipboard(_text: string): void {}

  /** In the browser, beside the game. */
  openPage(url: string): void {
    device.page?.open(url);
  }

  getLaunchQuery(): Readonly<Record<string, string>> {
    return {};
  }

  /** What was acted on: where a restart reads the same query again, it comes without these. */
  forgetLaunchQuery(_names: readonly string[]): void {}

  getLaunchOptions(): LaunchOptions {
    return { query: this.getLaunchQuery() };
  }

  /** Hears of each time that the game shows again. */
  onShow(hear: (options: LaunchOptions) => void): void {
    Entry.onAppEnterForeground(() => hear(this.getLaunchOptions()));
  }

  getSystemInfoSync(): Readonly<Record<string, unknown>> {
    return {};
  }

  getLaunchScene(): string {
    return '';
  }

  exitGame(): void {}

  restartGame(): void {}

  /** `node` is the button over which a runtime may lay its own. */
  login(_node: Node): Promise<Readonly<Record<string, unknown>>> {
    return Promise.reject(PromiseError.errorWith("Platform doesn't support login."));
  }

  cleanLogin(): void {}

  share(_message: ShareMessage, _type: ShareType): void {}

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
   * Lays a film over the node and plays it. `onEnd` hears once whether it was seen to its end. The answer takes it away
   * before that, without a word; there is none where films cannot be played.
   */
  playFilm(_url: string, _node: Node, _onEnd: (isSeen: boolean) => void): (() => void) | undefined {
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
    _onResult: (accepted: Answers<boolean>) => void,
    _onFail: (codes: Answers<number>) => void,
  ): void {}

  getSubscribeSetting(
    _templateIds: readonly string[] | null,
    _onSetting: (mainSwitch: boolean, accepted: Answers<boolean>) => void,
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

  /** Purchases succeed at once without payment. */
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

  /** Only the server can open it. Rejects when the player or the runtime does not allow it. */
  getGameClubData(
    _types: readonly { readonly type: WxGameClubType; readonly subKey?: string }[],
  ): Promise<EncryptedData> {
    return Promise.resolve({});
  }

  addToSigns(): void {}

  requestAction(deed: PlatformAction): Promise<unknown> {
    return Promise.reject(PromiseError.errorWith(`This runtime has no "${deed}".`));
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

  /** A player who has been here before comes in without being asked. */
  enableAutoLogin(): boolean {
    return true;
  }

  /** Its store reviews builds, which then have to show themselves differently. */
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
