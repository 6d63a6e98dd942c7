import { viewController } from '#framework/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { PetUsePromptView } from './PetUsePromptView';

/** Asks before the cat gets a fish that an order wants; opened with what feeds it. */
@viewController('PetUsePromptViewController')
export class PetUsePromptViewController extends BaseViewController<PetUsePromptView> {}

declare module '#framework/Controllers' {
  interface Controllers {
    PetUsePromptViewController: PetUsePromptViewController;
  }
}
