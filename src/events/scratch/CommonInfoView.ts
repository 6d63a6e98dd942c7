/*
 * Puts the content of a prompt into the window and hands the player's choice back to the
 * controller. The view decides nothing itself: what a yes means is up to the code that asked.
 */
import { Label } from '#engine/components/Label';
import { RichText } from '#engine/components/RichText';
import { registerClass } from '#framework/classes/registry';
import { BaseView } from '#framework/views/BaseView';
import type { CommonInfoViewController, PromptContent } from './CommonInfoViewController';

/** Window for the questions of the scratch card event, such as whether to open all remaining cells. */
@registerClass('CommonInfoView')
export class CommonInfoView extends BaseView<'remote/-activity/-scratch/common_view/prefab/common_info_view'> {
  override onInit(): void {
    // Both confirm buttons give the same answer.
    for (const name of ['sure_btn_1', 'sure_btn_2'] as const) {
      this.addClickEventListenerByName(name, () => this.answer(true));
    }
    this.addClickEventListenerByName('cancel_btn', () => this.answer(false));
  }

  override onOpen({ title, info, hasLargeCancelButton }: PromptContent): void {
    const [heading, words] = [
      this.getComponentWithName('title_label', Label),
      this.getComponentWithName('content_text', RichText),
    ];
    if (heading) heading.text = title;
    if (words) words.text = info;
    // Exactly one of the two containers is active, so both must be set on each opening; otherwise
    // the layout of the previous question could remain.
    this.setNodeActive('btn_container_1', hasLargeCancelButton);
    this.setNodeActive('btn_container_2', !hasLargeCancelButton);
  }

  private answer(yes: boolean): void {
    (this.viewController as CommonInfoViewController).answer(yes);
  }
}
