import { cheerOnce } from '#common/cheerOnce';
import { Skeleton } from '#engine/components/Skeleton';
import { tween } from '#engine/Tween';
import { viewController } from '#framework/classes/decorators';
import { registerClass } from '#framework/classes/registry';
import { BaseView } from '#framework/views/BaseView';
import { BaseViewController } from '#framework/views/BaseViewController';
import { showAndWait } from '#framework/views/showAndWait';

/** Duration of half a rotation of the rays. */
const HALF_TURN_SECONDS = 5;
const CHEER_INTERVAL_SECONDS = 2.5;

/** Window with the finished picture. */
@registerClass('JigsawCompleteView')
export class JigsawCompleteView extends BaseView<'remote/-jigsaw/completeview/jigsaw_complete_view'> {
  override onInit(): void {
    this.addClickEventListenerByName('reward_btn', () => this.viewController?.hideView());
    const rays = this.getNodeWithName('jh_light');
    if (rays) tween(rays).by(HALF_TURN_SECONDS, { angle: -180 }).repeatForever().start();
    this.loopCall(CHEER_INTERVAL_SECONDS, CHEER_INTERVAL_SECONDS, () => this.cheer());
  }

  override onOpen(): void {
    this.cheer();
  }

  private cheer(): void {
    for (const name of ['friend_left', 'friend_right'] as const) cheerOnce(this.getComponentWithName(name, Skeleton));
  }
}

@viewController('JigsawCompleteViewController')
export class JigsawCompleteViewController extends BaseViewController<JigsawCompleteView> {
  /** Opens the window. Resolves when the player has closed it, or if it could not open. */
  async showPicture(): Promise<void> {
    await showAndWait(this);
  }
}
