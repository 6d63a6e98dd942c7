import { registerClass } from '#framework/classes/registry';
import { BaseViewController } from '#framework/views/BaseViewController';

/** Tells banned players how long the ban lasts. Open it with the server's text, "<user id>_<seconds>". */
@registerClass('LoginBanPromptViewController')
export class LoginBanPromptViewController extends BaseViewController {}
