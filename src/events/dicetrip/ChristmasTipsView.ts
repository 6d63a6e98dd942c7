import { riseAndGo } from '#activity/kit/widgets/riseAndGo';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { BaseView } from '#framework/views/BaseView';

/** Shows over the board how many dice the snow of an order has given. */
@registerClass('ChristmasTipsView')
export class ChristmasTipsView extends BaseView<'remote/-activity/-christmas/tips/prefab/christmas_tips_view'> {
  override hideViewRegardlessOfVisible = true;

  override onOpen(): void {
    this.setText('dice_count', `+${Entry.getController('ChristmasController')?.taskAddDick ?? 0}`);
    const tips = this.getNodeWithName('tips');
    if (tips) riseAndGo(tips, () => this.viewController?.hideView());
  }
}
