import type { Rect } from '#engine/math';
import { viewController } from '#framework/classes/decorators';
import { registerClass } from '#framework/classes/registry';
import { BaseView } from '#framework/views/BaseView';
import { BaseViewController } from '#framework/views/BaseViewController';

interface LockedGift {
  /** Number of stars that the player needs for the gift. */
  readonly value: number;
  /** World bounds of the button on the gift. */
  readonly box: Rect;
}

/** Shows how many stars the player needs for a large gift. */
@registerClass('DreamValuePromptView')
export class DreamValuePromptView extends BaseView<'remote/-activity/-dream/main/prefab/dream_value_prompt_view'> {
  override onOpen({ value, box }: LockedGift): void {
    this.setText('count', value);
    const background = this.getNodeWithName('bg');
    if (background) background.worldPosition = { x: box.x + box.width / 2, y: box.y + box.height * 0.9 };
  }
}

@viewController('DreamValuePromptViewController')
export class DreamValuePromptViewController extends BaseViewController<DreamValuePromptView> {}
