import { ViewLayer } from '#framework/FrameworkDefine';
import type { RewardItem } from '#schema/pb';
import { FunctionsUtils, type PopupOptions } from './FunctionsUtils';

/**
 * Shows new rewards above all windows. Resolves when the player has closed them, or at once if there is nothing to
 * show.
 */
export const showRewards = (rewards: readonly RewardItem[], options?: PopupOptions): Promise<void> =>
  new Promise((resolve) => FunctionsUtils.showFullScreenRewardViewReOrder(rewards, ViewLayer.Top, resolve, options));
