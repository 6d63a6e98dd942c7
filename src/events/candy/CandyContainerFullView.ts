import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { BaseView } from '#framework/views/BaseView';

/** Tells the player that the candy jar is full, with a button to the town. */
@registerClass('CandyContainerFullView')
export class CandyContainerFullView extends BaseView<'remote/-candy/match/prefab/candy_container_full_view'> {
  override onInit(): void {
    this.addClickEventListenerByName('go_btn', () =>
      this.viewController?.hideView(() => Entry.getController('CandyViewController')?.showView()),
    );
  }
}
