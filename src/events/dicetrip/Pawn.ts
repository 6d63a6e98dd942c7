import { isMe } from '#data/isMe';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import type { Point } from '#engine/math';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import type { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';
import { Avatar } from '#framework/widgets/Avatar';
import { pictureOf } from '#rank/common/RankedPlayer';
import type { RankEntry } from '#schema/pb';
import { setTripPicture } from './setTripPicture';

/** Unit for the durations of the animations: one frame at 30 frames per second. */
const FRAME_SECONDS = 1 / 30;
const FADE_SECONDS = 0.5;

/** The first hop after a stop, a hop on the way, or the last one before a stop. */
export type Hop = 'first' | 'middle' | 'last';

/** The figure of a player on the board. */
export class Pawn extends ChildView {
  field = '';
  private readonly avatar = new Avatar(this);

  constructor(page: BaseView, node: Node) {
    super(page);
    this.bindNode(node);
    const picture = this.getNodeWithName('avatar');
    if (picture) this.avatar.bindNode(picture);
  }

  showPlayer(player: RankEntry): void {
    setTripPicture(
      this.parentView,
      this.getComponentWithName('player_bg', Sprite),
      isMe(player) ? 'player_1' : 'player_2',
    );
    this.avatar.setAvatarData(pictureOf(player));
  }

  /** Moves the figure slightly up and down until it leaves the field. */
  playIdle(): void {
    this.resetPose();
    if (!this.lift) return;
    tween(this.lift).to(1, { y: 5 }).to(1.4, { y: -2 }).to(0.4, { y: 0 }).repeatForever().start();
  }

  async crouch(): Promise<void> {
    this.resetPose();
    const { body } = this;
    if (body)
      await tween(body)
        .to(4 * FRAME_SECONDS, { scaleX: 1.04, scaleY: 0.96 })
        .finished();
  }

  /**
   * Moves the figure to a field in one hop, and resolves when the hop has ended. `onLand` is called when the figure
   * touches the field.
   */
  async hopTo(target: Point, hop: Hop, onLand: () => void): Promise<void> {
    this.stop();
    const { boundNode: node, lift, body } = this;
    if (!lift || !body) return;
    const way = tween(node);
    if (hop === 'first') {
      way.to(5 * FRAME_SECONDS, { x: target.x, y: target.y }, { easing: 'sineOut' });
      tween(lift)
        .to(0.1, { y: 70 }, { easing: 'sineIn' })
        .to(2 * FRAME_SECONDS, { y: 0 }, { easing: 'sineOut' })
        .start();
      tween(body).to(0.1, { scaleX: 0.96, scaleY: 1.04 }).start();
    } else if (hop === 'middle') {
      way.to(0.2, { x: target.x, y: target.y });
      tween(lift).to(0.1, { y: 70 }, { easing: 'sineOut' }).to(0.1, { y: 0 }, { easing: 'sineIn' }).start();
    } else way.to(0.5, { x: target.x, y: target.y });
    way.call(onLand);
    if (hop !== 'last') {
      await way.finished();
      return;
    }
    tween(lift)
      .to(10 * FRAME_SECONDS, { y: 130 }, { easing: 'sineOut' })
      .to(5 * FRAME_SECONDS, { y: -10 }, { easing: 'sineIn' })
      .to(5 * FRAME_SECONDS, { y: 5 })
      .to(5 * FRAME_SECONDS, { y: 0 })
      .start();
    const landing = tween(body)
      .to(10 * FRAME_SECONDS, { scaleX: 0.97, scaleY: 1.1 })
      .to(5 * FRAME_SECONDS, { scaleX: 1.1, scaleY: 0.85 })
      .to(5 * FRAME_SECONDS, { scaleX: 0.95, scaleY: 1.05 })
      .to(5 * FRAME_SECONDS, { scaleX: 1, scaleY: 1 });
    await Promise.all([way.finished(), landing.finished()]);
  }

  /** Lets the figure disappear, and appear again at `target`. */
  async blinkTo(target: Point): Promise<void> {
    this.resetPose();
    const { body } = this;
    if (!body) return;
    playSound(AudioPath.APPEAR_DISAPPEAR);
    await tween(body).to(FADE_SECONDS, { scale: 0 }).finished();
    if (!this.isValid()) return;
    this.boundNode.position = target;
    playSound(AudioPath.APPEAR_DISAPPEAR);
    await tween(body).to(FADE_SECONDS, { scale: 1 }).finished();
    if (this.isValid()) this.playIdle();
  }

  private get lift(): Node | undefined {
    return this.getNodeWithName('jump');
  }

  private get body(): Node | undefined {
    return this.getNodeWithName('scale');
  }

  private stop(): void {
    for (const node of [this.boundNode, this.lift, this.body]) if (node) engine.tweens.stopAllByTarget(node);
  }

  private resetPose(): void {
    this.stop();
    if (this.lift) this.lift.y = 0;
    if (this.body) this.body.scale = 1;
  }
}
