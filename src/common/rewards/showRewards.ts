import { ViewLayer } from '#framework/constants/FrameworkDefine';
import type { RewardItem } from '#schema/pb';
import { FunctionsUtils, type PopupOptions } from './FunctionsUtils';

/** Shows new rewards in a window on the top layer. Resolves when it has closed or cannot open. */
export const showRewards = (rewards: readonly RewardItem[], options?: PopupOptions): Promise<void> =>
  new Promise((resolve) => FunctionsUtils.showFullScreenRewardViewReOrder(rewards, ViewLayer.Top, resolve, options));
