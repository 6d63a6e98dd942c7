/*
 * Provides the named controller through which the board opens and closes the choice of a number.
 */
import { viewController } from '#framework/classes/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { LuckyDiceView } from './LuckyDiceView';

@viewController('LuckyDiceViewController')
export class LuckyDiceViewController extends BaseViewController<LuckyDiceView> {}
