import { Logger } from '#framework/host/Logger';
import { PlatformBase, type PrivacyConfig } from '#platform/PlatformBase';
import { standardDocuments } from '#platform/WebPlatform';
import { callRuntime } from './MiniGame';

import type { QuickGame } from './QuickGame';
import { runtime as given } from './runtime';

/**
 * Base class of the platforms of Huawei, vivo and OPPO. They have no sharing, and players must accept the privacy
 * policy before they play.
 */
export abstract class QuickGamePlatform extends PlatformBase {
  constructor(protected readonly runtime: QuickGame = given.quick) {
    super();
  }

  init(): void {}

  isPayEnabled(): boolean {
    return true;
  }

  enableShare(): boolean {
    return false;
  }

  enablePrivacy(): boolean {
    return true;
  }

  /** Quick games exist only on Android. */
  override os(): string {
    return 'Android';
  }

  version(): string {
    return '2.6.0';
  }

  protected override exit(): void {
    this.runtime.exitApplication?.({});
  }

  /** Only closes the game. The player must open it again. */
  protected override restart(): void {
    this.exit();
  }

  override useKwendoPrivacy(): boolean {
    return false;
  }

  override customPrivacyConfig(): PrivacyConfig {
    return standardDocuments();
  }

  protected copyText(options: { readonly data?: string; readonly text?: string }): Promise<boolean> {
    return callRuntime(this.runtime.setClipboardData, options).then(
      () => true,
      (error: unknown) => {
        Logger.warn('The text could not be copied.', error);
        return false;
      },
    );
  }
}
