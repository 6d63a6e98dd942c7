import { registerClass } from '#framework/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { CongratsView } from './CongratsView';

/** Thirty levels of a pass are reached. */
@registerClass('CongratsViewController')
export class CongratsViewController extends BaseViewController<CongratsView> {}

declare module '#framework/Controllers' {
  interface Controllers {
    CongratsViewController: CongratsViewController;
  }
}
