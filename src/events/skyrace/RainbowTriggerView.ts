/*
 * Shows a view that the player closes by tapping its button.
 */
import { registerClass } from '#framework/classes/registry';
import { BaseView } from '#framework/views/BaseView';

/** Explains what a rainbow gives. */
@registerClass('RainbowTriggerView')
export class RainbowTriggerView extends BaseView<'remote/-activity/-sky/-rainbow/trigger/rainbow_trigger_view'> {
  override onInit(): void {
    // The button stays inactive until onOpenAnimationComplete, so an early tap cannot cut the
    // opening animation short.
    this.setNodeActive('click_btn', false);
    this.addClickEventListenerByName('click_btn', () => this.viewController?.hideView());
  }

  override onOpenAnimationComplete(): void {
    this.setNodeActive('click_btn', true);
  }
}
