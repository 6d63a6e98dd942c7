import { PromiseError } from '#framework/async/PromiseError';
import { registerClass } from '#framework/classes/registry';
import { PrefUtils } from '#framework/host/PrefUtils';
import { BaseViewController } from '#framework/views/BaseViewController';
import { PlatformManager } from '../PlatformManager';
import { UserPrivacyPrefKey } from '../privacyConsent';

export interface PrivacyCallbacks {
  agree(): void;
  refuse(): void;
}

/** Asks the player to accept the privacy policy before the login, on runtimes that require it. */
@registerClass('PrivacyViewController')
export class PrivacyViewController extends BaseViewController {
  hasAgreedPrivacy(): boolean {
    return PrefUtils.getBool(UserPrivacyPrefKey);
  }

  /**
   * Asks the player to accept the privacy policy, if necessary. Resolves when the game may continue. If the player
   * refuses, tries to close the game.
   */
  waitForNext(): Promise<void> {
    if (!PlatformManager.instance.platform?.enablePrivacy() || this.hasAgreedPrivacy()) return Promise.resolve();
    return new Promise((resolve, reject) => {
      const callbacks: PrivacyCallbacks = {
        agree: () => {
          PrefUtils.setBool(UserPrivacyPrefKey, true);
          this.hideView();
          resolve();
        },
        refuse: () => PlatformManager.instance.platform?.exitGame(),
      };
      this.showView(callbacks, () => {
        if (!this.view?.isValid()) reject(PromiseError.errorWith('The terms could not be shown.'));
      });
    });
  }
}
