import { viewController } from '#framework/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { RainbowTriggerView } from './RainbowTriggerView';

@viewController('RainbowTriggerViewController')
export class RainbowTriggerViewController extends BaseViewController<RainbowTriggerView> {}

declare module '#framework/Controllers' {
  interface Controllers {
    RainbowTriggerViewController: RainbowTriggerViewController;
  }
}
