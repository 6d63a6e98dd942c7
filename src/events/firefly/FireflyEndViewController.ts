import { viewController } from '#framework/classes/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { FireflyEndView } from './FireflyEndView';

/** Opens the window in which the player can start a match. */
@viewController('FireflyEndViewController')
export class FireflyEndViewController extends BaseViewController<FireflyEndView> {}
