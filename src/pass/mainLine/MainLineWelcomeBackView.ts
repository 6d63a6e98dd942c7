import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { BaseView } from '#framework/views/BaseView';

/** Tells players who were away for several days that their tasks give more points. */
@registerClass('MainLineWelcomeBackView')
export class MainLineWelcomeBackView extends BaseView<'remote/-activity/-mainLineBp/mainboard/prefab/main_line_welcome_back_view'> {
  override onInit(): void {
    this.addClickEventListenerByName('mask', () => this.viewController?.hideView());
    this.setText('times', `×${Entry.getController('MainBPController')?.RemedyFactory ?? 1}`);
  }
}
