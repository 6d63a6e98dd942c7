/*
 * Provides the named controller through which the board shows the match result and waits for it to
 * close.
 */
import { viewController } from '#framework/classes/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { ChristmasRewardView } from './ChristmasRewardView';

@viewController('ChristmasRewardViewController')
export class ChristmasRewardViewController extends BaseViewController<ChristmasRewardView> {}
