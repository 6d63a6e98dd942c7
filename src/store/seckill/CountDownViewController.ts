import { viewController } from '#framework/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { CountDownView } from './CountDownView';

/** The last seconds before a flash sale, over the whole screen. */
@viewController('CountDownViewController')
export class CountDownViewController extends BaseViewController<CountDownView> {}

declare module '#framework/Controllers' {
  interface Controllers {
    CountDownViewController: CountDownViewController;
  }
}
