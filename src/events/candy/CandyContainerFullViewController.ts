import { viewController } from '#framework/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { CandyContainerFullView } from './CandyContainerFullView';

@viewController('CandyContainerFullViewController')
export class CandyContainerFullViewController extends BaseViewController<CandyContainerFullView> {}

declare module '#framework/Controllers' {
  interface Controllers {
    CandyContainerFullViewController: CandyContainerFullViewController;
  }
}
