import { ViewLayer } from '#framework/FrameworkDefine';
import type { RewardItem } from '#schema/pb';
import { FunctionsUtils, type PopupOptions } from './FunctionsUtils';

/** Shows above all windows what the player has received. Resolves when the box has closed; at once when none opens. */
export const showRewards = (rewards: readonly RewardItem[], options?: PopupOptions): Promise<void> =>
  new Promise((resolve) => FunctionsUtils.showFullScreenRewardViewReOrder(rewards, ViewLayer.Top, resolve, options));
