import { Logger } from '#framework/Logger';
import { PlatformBase, type PrivacyConfig } from '#platform/PlatformBase';
import { standardDocuments } from '#platform/WebPlatform';
import { ask } from './MiniGame';

import type { QuickGame } from './QuickGame';
import { runtime as given } from './runtime';

/** Games of phone makers: nothing is shared there, and everybody consents to the game's own documents first. */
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

  /** No other system has such games. */
  override os(): string {
    return 'Android';
  }

  version(): string {
    return '2.6.0';
  }

  override exitGame(): void {
    this.runtime.exitApplication?.({});
  }

  /** These runtimes cannot begin anew: the player opens the game again. */
  override restartGame(): void {
    this.exitGame();
  }

  override useKwendoPrivacy(): boolean {
    return false;
  }

  override customPrivacyConfig(): PrivacyConfig {
    return standardDocuments();
  }

  protected copied(words: { readonly data?: string; readonly text?: string }): void {
    ask(this.runtime.setClipboardData, words).then(
      () => Logger.info('The text was copied.'),
      (error: unknown) => Logger.warn('The text could not be copied.', error),
    );
  }
}
