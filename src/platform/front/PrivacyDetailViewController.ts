import { registerClass } from '#framework/classes/registry';
import { BaseViewController } from '#framework/views/BaseViewController';

/** Shows a whole legal text. Open it with a `PrivacyType`. */
@registerClass('PrivacyDetailViewController')
export class PrivacyDetailViewController extends BaseViewController {}
