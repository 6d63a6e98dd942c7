import { registerClass } from '#framework/classes/registry';
import { BaseView } from '#framework/views/BaseView';
import { CostumedCat } from './CostumedCat';

@registerClass('PetUsePromptView')
export class PetUsePromptView extends BaseView<'remote/-pet/useprompt/pet_use_prompt_view'> {
  private feed: (() => void) | undefined;

  override onInit(): void {
    CostumedCat.createFor(this);
    this.addClickEventListenerByName('ok_btn', () => {
      const { feed } = this;
      // Only the first tap counts, even if the player taps again while the window closes.
      this.feed = undefined;
      feed?.();
      this.viewController?.hideView();
    });
    this.addClickEventListenerByName('red_btn', () => this.viewController?.hideView());
  }

  override onOpen(feed: () => void): void {
    this.feed = feed;
  }
}
