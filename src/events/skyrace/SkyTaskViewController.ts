/*
 * Registers the notebook's controller by name, so that other code can open the window.
 */
import { viewController } from '#framework/classes/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { SkyTaskView } from './SkyTaskView';

@viewController('SkyTaskViewController')
export class SkyTaskViewController extends BaseViewController<SkyTaskView> {}
