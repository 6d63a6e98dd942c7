import { viewController } from '#framework/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { MonopolyRewardView } from './MonopolyRewardView';

@viewController('MonopolyRewardViewController')
export class MonopolyRewardViewController extends BaseViewController<MonopolyRewardView> {}

declare module '#framework/Controllers' {
  interface Controllers {
    MonopolyRewardViewController: MonopolyRewardViewController;
  }
}
