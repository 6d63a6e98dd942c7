import { viewController } from '#framework/classes/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { InfinitePowerView } from './InfinitePowerView';

/** Gives unlimited energy for a number of seconds: `showView(seconds)`. */
@viewController('InfinitePowerViewController')
export class InfinitePowerViewController extends BaseViewController<InfinitePowerView> {}
