/*
 * Ties the view's type to a controller that inherits all its behaviour from BaseViewController.
 */
import { viewController } from '#framework/classes/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { RainbowTriggerView } from './RainbowTriggerView';

@viewController('RainbowTriggerViewController')
export class RainbowTriggerViewController extends BaseViewController<RainbowTriggerView> {}
