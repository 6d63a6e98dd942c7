import { registerClass } from '#framework/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { CardFunctionView } from './CardFunctionView';

/** Buttons beside the card albums. They are hidden while another page covers the albums. */
@registerClass('CardFunctionViewController')
export class CardFunctionViewController extends BaseViewController<CardFunctionView> {}

declare module '#framework/Controllers' {
  interface Controllers {
    CardFunctionViewController: CardFunctionViewController;
  }
}
