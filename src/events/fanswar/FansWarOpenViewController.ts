/*
 * Binds the window for choosing a character to its registered name; the base class does the rest.
 */
import { viewController } from '#framework/classes/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { FansWarOpenView } from './FansWarOpenView';

@viewController('FansWarOpenViewController')
export class FansWarOpenViewController extends BaseViewController<FansWarOpenView> {}
