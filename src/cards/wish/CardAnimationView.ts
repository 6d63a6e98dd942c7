import { Skeleton } from '#engine/components/Skeleton';
import { registerClass } from '#framework/classes/registry';
import { BaseView } from '#framework/views/BaseView';

export type CurtainAnimation = 'Enter' | 'Opening';

/**
 * A curtain that covers the screen when the player enters or leaves the wish page. It blocks touches until it opens.
 */
@registerClass('CardAnimationView')
export class CardAnimationView extends BaseView<'remote/-card/divination/main/prefab/card_animation_view'> {
  async play(play: CurtainAnimation): Promise<void> {
    this.setNodeActive('mask', play === 'Enter');
    await this.getComponentWithName('curtain', Skeleton)?.play(play);
  }
}
