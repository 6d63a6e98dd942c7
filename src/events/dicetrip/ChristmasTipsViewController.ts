/*
 * Provides the named controller through which the order bar cell shows the tip about new dice.
 */
import { viewController } from '#framework/classes/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { ChristmasTipsView } from './ChristmasTipsView';

@viewController('ChristmasTipsViewController')
export class ChristmasTipsViewController extends BaseViewController<ChristmasTipsView> {}
