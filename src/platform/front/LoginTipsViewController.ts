import { registerClass } from '#framework/classes/registry';
import { BaseViewController } from '#framework/views/BaseViewController';

/**
 * Tells why the player cannot log in. Open it with a `TipsType`, or with [type, text instead of the player's id,
 * callback of the button].
 */
@registerClass('LoginTipsViewController')
export class LoginTipsViewController extends BaseViewController {}
