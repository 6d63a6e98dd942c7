import { registerClass } from '#framework/registry';
import { BaseViewController } from '#framework/views/BaseViewController';

/** Shows a whole legal text. Opened with a `PrivacyType`. */
@registerClass('PrivacyDetailViewController')
export class PrivacyDetailViewController extends BaseViewController {
  onInit(): void {}

  onDestroy(): void {}

  onGameStart(): void {}
}

declare module '#framework/Controllers' {
  interface Controllers {
    PrivacyDetailViewController: PrivacyDetailViewController;
  }
}
