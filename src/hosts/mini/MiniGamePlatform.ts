import type { Node } from '#engine/Node';
import { PromiseError } from '#framework/async/PromiseError';
import { ShareType } from '#framework/constants/GameEnum';
import { trackEvent } from '#framework/hooks/trackEvent';
import { Logger } from '#framework/host/Logger';
import { TipsManager } from '#framework/views/TipsManager';
import type { LaunchOptions } from '#platform/LaunchOptions';
import { PlatformBase, type ShareMessage, VibrateType } from '#platform/PlatformBase';
import { randomMessage, sharerQuery } from '#platform/shareLink';
import { callRuntime, explainPrivacyError, type MiniGame, type OverlayButton, type SharedContent } from './MiniGame';
import './links';
import { runtime as given } from './runtime';
import { screenRect } from './screenRect';

const TRANSPARENT = '#ffffff00';
/** Fields that the answer of the login button must have. They prove who the player is. */
const PROOF_FIELDS = ['rawData', 'signature', 'encryptedData', 'iv'];

/**
 * Names of operating systems. The keys are the names that the runtime uses, the values are the names that the game
 * uses.
 */
const SYSTEM_NAMES: Readonly<Record<string, string>> = {
  ios: 'iOS',
  android: 'Android',
  windows: 'Windows',
  mac: 'Mac',
};

/** Base class of the platforms of WeChat, QQ and Douyin. */
export abstract class MiniGamePlatform extends PlatformBase {
  /** Name of the analytics event for shares. */
  protected readonly shareEvent: string = 'WxShare';
  protected readonly albumScope: string = 'scope.writePhotosAlbum';
  /** Error message if the login fails. */
  protected abstract readonly loginFailure: string;
  /** Buttons of the current login. `cleanLogin` replaces this list. */
  private buttons: OverlayButton[] = [];

  constructor(protected readonly runtime: MiniGame = given.game) {
    super();
  }

  isPayEnabled(): boolean {
    return true;
  }

  enableShare(): boolean {
    return true;
  }

  override os(): string {
    const { platform = '' } = this.runtime.getSystemInfoSync?.() ?? {};
    return SYSTEM_NAMES[platform.toLowerCase()] ?? platform;
  }

  onVibrate(type: VibrateType): void {
    this.runtime.vibrateShort?.({ type: type === VibrateType.Light ? 'light' : 'medium' });
  }

  override async copyToClipboard(text: string): Promise<boolean> {
    try {
      await callRuntime(this.runtime.setClipboardData, { data: text });
      await callRuntime(this.runtime.getClipboardData, {});
    } catch (error) {
      Logger.warn('The text could not be copied.', error);
      return false;
    }
    this.onCopied();
    return true;
  }

  override getLaunchQuery(): Readonly<Record<string, string>> {
    return this.getLaunchOptions().query ?? {};
  }

  override getLaunchOptions(): LaunchOptions {
    return this.runtime.getLaunchOptionsSync?.() ?? {};
  }

  override onShow(listener: (options: LaunchOptions) => void): void {
    if (!this.runtime.onShow) {
      super.onShow(listener);
      return;
    }
    this.runtime.onShow((options = {}) => listener(options));
  }

  protected override exit(): void {
    this.runtime.exitMiniProgram?.({});
  }

  protected override restart(): void {
    if (this.runtime.restartMiniProgram) this.runtime.restartMiniProgram({});
    else this.exit();
  }

  override share({ title, imageUrl, query }: ShareMessage, type: ShareType): Promise<boolean> {
    return this.send({ title, imageUrl, query: this.addSharer(query) }, type);
  }

  override shareAppMessage(query = ''): void {
    void this.send(this.pickShareMessage(this.shareAppMessages, query), ShareType.NONE);
  }

  override invite(query: string, type: ShareType): void {
    void this.send(this.pickShareMessage(this.inviteMessages, query), type);
  }

  /**
   * Shows a transparent button of the runtime above `node`, because the runtime reports who the player is only after a
   * tap on it. Resolves with this report, or rejects if the player refuses. Does neither after `cleanLogin`.
   */
  override async login(node: Node): Promise<Readonly<Record<string, unknown>>> {
    this.cleanLogin();
    const { buttons } = this;
    const { code } = await callRuntime(this.runtime.login, {});
    // `cleanLogin` was called in the meantime, so nothing would remove the button.
    if (buttons !== this.buttons) return new Promise(() => {});
    const rect = screenRect(this.runtime, node);
    const button = this.runtime.createUserInfoButton?.({
      type: 'text',
      text: '',
      withCredentials: true,
      style: {
        ...rect,
        textAlign: 'center',
        fontSize: 16,
        lineHeight: 40,
        borderWidth: 0,
        borderRadius: 0,
        borderColor: '#ff0000',
        backgroundColor: TRANSPARENT,
        color: TRANSPARENT,
      },
    });
    if (!button) throw PromiseError.errorWith(this.loginFailure);
    buttons.push(button);
    return new Promise((resolve, reject) => {
      button.onTap?.((answer) => {
        if (!PROOF_FIELDS.every((name) => answer[name])) {
          explainPrivacyError(answer);
          reject(PromiseError.errorWith(this.loginFailure));
          return;
        }
        this.cleanLogin();
        resolve({ code, ...answer });
      });
    });
  }

  override cleanLogin(): void {
    for (const button of this.buttons) button.destroy();
    this.buttons = [];
  }

  override async downloadFile(url: string, filePath: string): Promise<boolean> {
    return (await callRuntime(this.runtime.downloadFile, { url, filePath })).statusCode === 200;
  }

  override requestSaveImageToPhotos(): Promise<boolean> {
    return this.isAllowed(this.albumScope);
  }

  override async saveImage(filePath: string): Promise<boolean> {
    if (!(await this.requestSaveImageToPhotos())) {
      TipsManager.instance?.show('UI_savefail');
      return false;
    }
    const isSaved = await callRuntime(this.runtime.saveImageToPhotosAlbum, { filePath }).then(
      () => true,
      () => false,
    );
    TipsManager.instance?.show(isSaved ? 'UI_baocuncg' : 'UI_baocunsb');
    return isSaved;
  }

  protected onCopied(): void {
    Logger.info('复制成功');
  }

  /** True if the player allows `scope`. Asks the player if it is not allowed yet. */
  protected async isAllowed(scope: string): Promise<boolean> {
    try {
      const { authSetting = {} } = await callRuntime(this.runtime.getSetting, {});
      if (!authSetting[scope]) await callRuntime(this.runtime.authorize, { scope });
      return true;
    } catch (error) {
      Logger.info(`"${scope}" is not allowed.`, error);
      return false;
    }
  }

  protected pickShareMessage(messages: readonly ShareMessage[], query = ''): ShareMessage {
    return { ...randomMessage(messages), query: this.addSharer(query) };
  }

  protected report(type?: ShareType): void {
    trackEvent(this.shareEvent, type === undefined ? {} : { share_type: type });
  }

  /**
   * Opens the runtime's window for sharing. Resolves with false if the player has shared nothing. The default resolves with
   * true at once, because WeChat and QQ don't report what the player does.
   */
  protected openShareWindow(content: SharedContent): Promise<boolean> {
    this.runtime.shareAppMessage?.(content);
    return Promise.resolve(true);
  }

  private send(message: ShareMessage, type: ShareType): Promise<boolean> {
    const isShared = this.openShareWindow({ ...message });
    this.report(type);
    return isShared;
  }

  private addSharer(query: string): string {
    return [query, sharerQuery.ask()].filter(Boolean).join('&');
  }
}
