import { PrefUtils } from '#framework/PrefUtils';
import { PromiseError } from '#framework/PromiseError';
import { registerClass } from '#framework/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import { PlatformManager } from '../PlatformManager';

export const UserPrivacyPrefKey = 'agree_to_privacy';

/** The answer that the view gives; a refusal may be taken back. */
export interface PrivacyCallbacks {
  agree(): void;
  refuse(): void;
}

/** Has the player agree to the terms before play, on runtimes that want it. */
@registerClass('PrivacyViewController')
export class PrivacyViewController extends BaseViewController {
  hasAgreedPrivacy(): boolean {
    return PrefUtils.getBool(UserPrivacyPrefKey);
  }

  /** Resolves once there is consent. Refusing leaves the game; where that is impossible the question stays. */
  waitForNext(): Promise<void> {
    if (!PlatformManager.instance.platform?.enablePrivacy() || this.hasAgreedPrivacy()) return Promise.resolve();
    return new Promise((resolve, reject) => {
      const answers: PrivacyCallbacks = {
        agree: () => {
          PrefUtils.setBool(UserPrivacyPrefKey, true);
          this.hideView();
          resolve();
        },
        refuse: () => PlatformManager.instance.platform?.exitGame(),
      };
      this.showView(answers, () => {
        if (!this.view?.isValid()) reject(PromiseError.errorWith('The terms could not be shown.'));
      });
    });
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    PrivacyViewController: PrivacyViewController;
  }
}
