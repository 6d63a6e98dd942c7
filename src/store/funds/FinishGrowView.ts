/*
 * Lets the player close the window with its button; what follows the closing is left to the view
 * controller.
 */
import { registerClass } from '#framework/classes/registry';
import { BaseView } from '#framework/views/BaseView';

@registerClass('FinishGrowView')
export class FinishGrowView extends BaseView<'remote/-views/growthfund/finish_grow_view'> {
  override onInit(): void {
    this.addClickEventListenerByName('ok_btn', () => this.getViewController()?.hideView());
  }
}
