import { registerClass } from '#framework/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { MailDetailView } from './MailDetailView';

/** Opens a mail, which is the argument of `showView`. */
@registerClass('MailDetailViewController')
export class MailDetailViewController extends BaseViewController<MailDetailView> {}

declare module '#framework/Controllers' {
  interface Controllers {
    MailDetailViewController: MailDetailViewController;
  }
}
