import { registerClass } from '#framework/classes/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { CongratsView } from './CongratsView';

/** Opens the window that congratulates the player on 30 levels. */
@registerClass('CongratsViewController')
export class CongratsViewController extends BaseViewController<CongratsView> {}
