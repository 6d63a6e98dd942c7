import { registerClass } from '#framework/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { CardFunctionView } from './CardFunctionView';

/** The entrances beside the albums; who covers the card tab hides them meanwhile. */
@registerClass('CardFunctionViewController')
export class CardFunctionViewController extends BaseViewController<CardFunctionView> {}

declare module '#framework/Controllers' {
  interface Controllers {
    CardFunctionViewController: CardFunctionViewController;
  }
}
