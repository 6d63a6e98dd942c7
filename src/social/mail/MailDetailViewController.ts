import { registerClass } from '#framework/classes/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { MailDetailView } from './MailDetailView';

/** Opens a mail: `showView(mail)`. */
@registerClass('MailDetailViewController')
export class MailDetailViewController extends BaseViewController<MailDetailView> {}
