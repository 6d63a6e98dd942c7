/*
 * Forwards its two buttons to the controller, which hides the prompt and whose `isDeclined` flag
 * decides whether the promise of `showViewSignal` resolves or rejects.
 */
import { registerClass } from '#framework/classes/registry';
import { BaseView } from '#framework/views/BaseView';
import type { PassCardSureViewController } from './PassCardSureViewController';

@registerClass('PassCardSureView')
export class PassCardSureView extends BaseView<'remote/-passCard/remind/pass_card_sure_view'> {
  override onInit(): void {
    const question = this.viewController as PassCardSureViewController;
    this.addClickEventListenerByName('think$Button', () => question.onThink());
    this.addClickEventListenerByName('cancel$Button', () => question.onCancel());
  }
}
