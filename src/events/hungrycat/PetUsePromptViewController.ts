import { viewController } from '#framework/classes/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { PetUsePromptView } from './PetUsePromptView';

/**
 * Asks for confirmation before the cat eats a fish that an order needs. Pass `showView` a function that uses the fish.
 * It is called after the confirmation.
 */
@viewController('PetUsePromptViewController')
export class PetUsePromptViewController extends BaseViewController<PetUsePromptView> {}
