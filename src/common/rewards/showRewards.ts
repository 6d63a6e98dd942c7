import { ViewLayer } from '#framework/FrameworkDefine';
import type { RewardItem } from '#schema/pb';
import { FunctionsUtils } from './FunctionsUtils';

/** Shows above all windows what the player has received. Resolves when the box has closed; at once when none opens. */
export const showRewards = (rewards: readonly RewardItem[]): Promise<void> =>
  new Promise((resolve) => FunctionsUtils.showFullScreenRewardViewReOrder(rewards, ViewLayer.Top, resolve));
