import { registerClass } from '#framework/registry';
import { BaseViewController } from '#framework/views/BaseViewController';

/** Says why the login cannot go on. Opened with a kind, or with [kind, text of the id line, retry]. */
@registerClass('LoginTipsViewController')
export class LoginTipsViewController extends BaseViewController {}

declare module '#framework/Controllers' {
  interface Controllers {
    LoginTipsViewController: LoginTipsViewController;
  }
}
