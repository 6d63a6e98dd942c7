import { registerClass } from '#framework/classes/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { CardFunctionView } from './CardFunctionView';

/** Shows and hides the buttons beside the card albums. */
@registerClass('CardFunctionViewController')
export class CardFunctionViewController extends BaseViewController<CardFunctionView> {}
