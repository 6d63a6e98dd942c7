/*
 * Provides the named controller through which the board shows a bubble's reward and waits until it
 * closes.
 */
import { viewController } from '#framework/classes/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { MonopolyRewardView } from './MonopolyRewardView';

@viewController('MonopolyRewardViewController')
export class MonopolyRewardViewController extends BaseViewController<MonopolyRewardView> {}
