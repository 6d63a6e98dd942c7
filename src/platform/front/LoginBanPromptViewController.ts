import { registerClass } from '#framework/registry';
import { BaseViewController } from '#framework/views/BaseViewController';

/** Tells a banned player how long it lasts. Opened with the text of the server, "<user id>_<seconds>". */
@registerClass('LoginBanPromptViewController')
export class LoginBanPromptViewController extends BaseViewController {}

declare module '#framework/Controllers' {
  interface Controllers {
    LoginBanPromptViewController: LoginBanPromptViewController;
  }
}
