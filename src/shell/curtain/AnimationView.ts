import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import type { Point } from '#engine/math';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { RecyclePoolManager } from '#framework/assets/RecyclePoolManager';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { BaseView } from '#framework/views/BaseView';
import { MaskManager } from '#framework/views/MaskManager';
import type { AnimationViewController, HitOptions } from './AnimationViewController';

export type Emblem = 'home' | 'icon_board';

const HIT_POOL = 'tabview.res_hit_animation';

/**
 * View of the transition: a cloth that moves down over the screen, or a skeletal animation of an event. Also plays a
 * short effect where icons of resources arrive.
 */
@registerClass('AnimationView')
export class AnimationView extends BaseView {
  private readonly hitAnimationLookup = new Map<number, Node>();
  private hitAnimationIndex = 0;
  /**
   * What `close()` has used to cover the screen. `open()` must remove the same, even if another event has started in
   * the meantime.
   */
  private activeCover: 'cloth' | 'skeleton' | undefined;
  /**
   * Callbacks for the moment when the screen is completely covered or uncovered. If a movement was interrupted, its
   * callbacks can still be in the list.
   */
  private readonly callbacks: (() => void)[] = [];

  override viewPrefabDirectory(): string {
    return 'gameassets/-views/main';
  }

  override onInit(): void {
    for (const name of ['curtain', 'curtainSke', 'mask']) this.setNodeActive(name, false);
    const prefab = this.getPrefabWithName('res_hit_animation');
    if (prefab) Entry.getManager(RecyclePoolManager)?.setRecyclePrefab(HIT_POOL, prefab);
  }

  get curtainAnimating(): boolean {
    const down = (name: string) => this.getNodeWithName(name)?.active ?? false;
    return down('curtain') || down('curtainSke');
  }

  /** Changes the picture on the cloth. */
  setEmblem(emblem: Emblem): void {
    const sprite = this.getComponentWithName('emblem', Sprite);
    const frame = this.getSpriteFrameWithName(emblem);
    if (sprite && frame) sprite.spriteFrame = frame;
  }

  close(done: () => void, delay: number): void {
    this.callbacks.push(done);
    const data = (this.viewController as AnimationViewController).getNowCurtainSpineData();
    const skeleton = this.getComponentWithName('curtainSke', Skeleton);
    if (data && skeleton) {
      // Keeps the skeleton loaded, because the event may end while the skeleton covers the screen.
      data.addRef();
      skeleton.data = data;
      this.activeCover = 'skeleton';
      this.delayCall(delay, () => void this.closeSkeleton(skeleton));
      return;
    }
    this.activeCover = 'cloth';
    const cloth = this.getNodeWithName('curtain');
    if (!cloth) {
      this.callCallbacks();
      return;
    }
    engine.tweens.stopAllByTarget(cloth);
    // Starts above the screen. A cloth that is still visible continues from its current position.
    if (!cloth.active) cloth.y = this.positionAbove(cloth);
    cloth.active = true;
    this.blockTouches();
    tween(cloth)
      .delay(delay)
      .to(0.4, { x: 0, y: 0 }, { easing: 'sineInOut' })
      .call(() => this.callCallbacks())
      .start();
  }

  open(done: () => void, delay: number): void {
    this.callbacks.push(done);
    const skeleton = this.getComponentWithName('curtainSke', Skeleton);
    const cloth = this.getNodeWithName('curtain');
    const { activeCover } = this;
    this.activeCover = undefined;
    if (activeCover === 'skeleton' && skeleton) {
      this.delayCall(delay, () => void this.openSkeleton(skeleton));
      return;
    }
    if (!cloth) {
      this.callCallbacks();
      return;
    }
    engine.tweens.stopAllByTarget(cloth);
    tween(cloth)
      .delay(delay)
      // The mask is no longer needed, because the cloth itself blocks touches on what it still covers.
      .call(() => this.setNodeActive('mask', false))
      .to(0.3, { y: this.positionAbove(cloth) }, { easing: 'sineInOut' })
      .call(() => {
        cloth.active = false;
        this.callCallbacks();
      })
      .start();
  }

  playHitAnimationAt(position: Point, { completeFn }: HitOptions): number {
    const id = ++this.hitAnimationIndex;
    const node = Entry.getManager(RecyclePoolManager)?.syncDequeueReuseNode(HIT_POOL);
    const container = this.getNodeWithName('res_hit_anims');
    const burst = node?.getComponentInChildren(Skeleton);
    if (!node || !container || !burst) {
      completeFn?.();
      return id;
    }
    this.hitAnimationLookup.set(id, node);
    container.addChild(node);
    node.position = container.toLocal(position);
    playSound(AudioPath.COLLECT_COIN);
    void burst.play('animation').then(() => {
      this.recycleHitAnimation(id);
      completeFn?.();
    });
    return id;
  }

  recycleHitAnimation(id: number): void {
    this.hitAnimationLookup.get(id)?.destroy();
    this.hitAnimationLookup.delete(id);
  }

  private positionAbove(cloth: Node): number {
    return engine.screen.visibleSize.height / 2 + (cloth.height / 2) * cloth.scaleY;
  }

  /** Blocks touches on everything behind the transition, and cancels those that have already started. */
  private blockTouches(): void {
    this.setNodeActive('mask', true);
    engine.touches.cancelAll();
  }

  private callCallbacks(): void {
    // Records this moment, because a tap shortly afterwards was probably meant for the previous page.
    Entry.getManager(MaskManager)?.lastUncovering.record();
    for (const done of this.callbacks.splice(0)) done();
  }

  private async closeSkeleton(skeleton: Skeleton): Promise<void> {
    skeleton.node.active = true;
    this.blockTouches();
    await skeleton.play('in');
    if (this.activeCover === 'skeleton') skeleton.setAnimation('idle', true);
    this.callCallbacks();
  }

  /**
   * Plays the animation in which the skeleton uncovers the screen. The mask blocks touches until this animation has
   * ended.
   */
  private async openSkeleton(skeleton: Skeleton): Promise<void> {
    const { data } = skeleton;
    const end = await skeleton.play('out');
    if (end !== 'stopped' && skeleton.isValid) {
      skeleton.node.active = false;
      skeleton.data = undefined;
    }
    data?.decRef();
    // The next transition has already started to cover the screen. When the screen is covered, the callbacks of both
    // transitions are called.
    if (this.activeCover) return;
    this.setNodeActive('mask', false);
    this.callCallbacks();
  }
}
