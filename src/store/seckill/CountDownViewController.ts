import { viewController } from '#framework/classes/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { CountDownView } from './CountDownView';

/** The countdown during the last seconds before a flash sale. */
@viewController('CountDownViewController')
export class CountDownViewController extends BaseViewController<CountDownView> {}
