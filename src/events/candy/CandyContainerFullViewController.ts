/*
 * Makes the full-jar window available by name to `CandyController`, with nothing beyond the
 * inherited behaviour.
 */
import { viewController } from '#framework/classes/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { CandyContainerFullView } from './CandyContainerFullView';

@viewController('CandyContainerFullViewController')
export class CandyContainerFullViewController extends BaseViewController<CandyContainerFullView> {}
