import { registerClass } from '#framework/classes/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { CommonRewardView } from './CommonRewardView';

export interface CommonRewards {
  /** Amounts by ID of the resource, item, decoration or special card. Cleared when the window closes. */
  readonly rewards: Map<string, number>;
  readonly extraInfo?: unknown;
  readonly closeCall?: (() => void) | undefined;
}

/** Controller of the small reward window. It shows the rewards, but does not grant them. */
@registerClass('CommonRewardViewController')
export class CommonRewardViewController extends BaseViewController<CommonRewardView> {
  showCommonReward(rewards: Map<string, number>, extraInfo?: unknown, closeCall?: () => void): void {
    this.showView({ rewards, extraInfo, closeCall } satisfies CommonRewards);
  }
}
