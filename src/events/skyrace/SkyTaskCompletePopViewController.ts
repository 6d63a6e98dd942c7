/*
 * Gives the pop view a registered controller with the base behaviour, which the view uses to hide
 * itself.
 */
import { viewController } from '#framework/classes/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { SkyTaskCompletePopView } from './SkyTaskCompletePopView';

@viewController('SkyTaskCompletePopViewController')
export class SkyTaskCompletePopViewController extends BaseViewController<SkyTaskCompletePopView> {}
