import { registerClass } from '#framework/registry';
import { BaseViewController } from '#framework/views/BaseViewController';

/** Shows a whole legal text. Open it with a `PrivacyType`. */
@registerClass('PrivacyDetailViewController')
export class PrivacyDetailViewController extends BaseViewController {}

declare module '#framework/Controllers' {
  interface Controllers {
    PrivacyDetailViewController: PrivacyDetailViewController;
  }
}
