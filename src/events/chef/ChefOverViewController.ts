import { viewController } from '#framework/classes/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { ChefOverView } from './ChefOverView';

/** Exchanges the power that was left at the end of the event for stars. */
@viewController('ChefOverViewController')
export class ChefOverViewController extends BaseViewController<ChefOverView> {}
