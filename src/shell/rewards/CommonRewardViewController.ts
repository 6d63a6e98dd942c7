import { registerClass } from '#framework/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { CommonRewardView } from './CommonRewardView';

export interface CommonRewards {
  /** From the id of a resource, an item, a decoration or a store card to its amount; emptied when the panel closes. */
  readonly rewards: Map<string, number>;
  readonly extraInfo?: unknown;
  readonly closeCall?: (() => void) | undefined;
}

/** The small panel for rewards; they are in the save already. */
@registerClass('CommonRewardViewController')
export class CommonRewardViewController extends BaseViewController<CommonRewardView> {
  showCommonReward(rewards: Map<string, number>, extraInfo?: unknown, closeCall?: () => void): void {
    this.showView({ rewards, extraInfo, closeCall } satisfies CommonRewards);
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    CommonRewardViewController: CommonRewardViewController;
  }
}
