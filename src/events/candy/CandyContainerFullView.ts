import { Entry } from '#framework/Entry';
import { registerClass } from '#framework/registry';
import { BaseView } from '#framework/views/BaseView';

/** The jar is full: the candies are for driving. */
@registerClass('CandyContainerFullView')
export class CandyContainerFullView extends BaseView<'remote/-candy/match/prefab/candy_container_full_view'> {
  viewPrefabDirectory(): string {
    return 'remote/-candy/match/prefab';
  }

  override onInit(): void {
    this.addClickEventListenerByName('go_btn', () =>
      this.viewController?.hideView(() => Entry.getController('CandyViewController')?.showView()),
    );
  }
}
