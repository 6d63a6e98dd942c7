import { registerClass } from '#framework/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { MailDetailView } from './MailDetailView';

/** Opens a mail: `showView(mail)`. */
@registerClass('MailDetailViewController')
export class MailDetailViewController extends BaseViewController<MailDetailView> {}

declare module '#framework/Controllers' {
  interface Controllers {
    MailDetailViewController: MailDetailViewController;
  }
}
