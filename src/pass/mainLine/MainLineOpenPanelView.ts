import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { BaseView } from '#framework/views/BaseView';

const RUN_ID = '1890001';

/** Invites the player to the daily tasks. They begin when the player accepts. */
@registerClass('MainLineOpenPanelView')
export class MainLineOpenPanelView extends BaseView<'remote/-activity/-mainLineBp/openpanel/prefab/main_line_open_panel_view'> {
  override onInit(): void {
    this.addClickEventListenerByName('go_btn', () => {
      const dailyTasks = Entry.getController('MainBPController');
      dailyTasks?.firstOpenBp(RUN_ID);
      this.viewController?.hideView(() => dailyTasks?.goToBoard());
    });
  }
}
