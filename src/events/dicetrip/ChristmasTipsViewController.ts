import { viewController } from '#framework/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { ChristmasTipsView } from './ChristmasTipsView';

@viewController('ChristmasTipsViewController')
export class ChristmasTipsViewController extends BaseViewController<ChristmasTipsView> {}

declare module '#framework/Controllers' {
  interface Controllers {
    ChristmasTipsViewController: ChristmasTipsViewController;
  }
}
