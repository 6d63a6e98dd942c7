/*
 * Gives `CandyFinalRewardView` a registered controller, through which `CandyView` opens it. All
 * behavior comes from `BaseViewController`.
 */
import { viewController } from '#framework/classes/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { CandyFinalRewardView } from './CandyFinalRewardView';

@viewController('CandyFinalRewardViewController')
export class CandyFinalRewardViewController extends BaseViewController<CandyFinalRewardView> {}
