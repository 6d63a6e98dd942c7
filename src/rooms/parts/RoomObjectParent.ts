import { Component } from '#engine/Component';
import { Skeleton } from '#engine/components/Skeleton';
import type { Point } from '#engine/math';
import { component, stored } from '#engine/metadata';
import type { Node } from '#engine/Node';
import { PromiseError } from '#framework/async/PromiseError';
import { AudioPath } from '#framework/generated/AudioPath';
import { Logger } from '#framework/host/Logger';
import { playSound } from '#framework/sound/playSound';
import { RoomAnimation } from '../config/RoomDefines';
import type { RoomResourceLoader } from '../RoomResourceLoader';
import type { AnimatedPart } from './BuildComponent';

/** Seconds of the crossfade from the build animation to the idle animation. */
const MIX_SECONDS = 2;

/** A piece of furniture. Its skeleton has animations for each stage. */
@component('RoomObjectParent', { single: true, requires: [Skeleton] })
export class RoomObjectParent extends Component implements AnimatedPart {
  /** Ids of the stages. The first stage uses the animations "Upgrade1" and "NormalIdle1". */
  @stored objectIds: readonly string[] = [];
  @stored spinePath = '';
  /** Center of the furniture. If undefined, this is the child "anchor", or the node itself. */
  @stored anchor: Node | undefined = undefined;
  /** Center and width of the part that each stage adds. If empty, the center of the furniture is used. */
  @stored middles: readonly Node[] = [];
  /** Position of the price for each stage. If empty, the price is at the center of the stage. */
  @stored prices: readonly Node[] = [];
  loader: RoomResourceLoader | undefined;
  private level = 1;

  get anchorNode(): Node {
    return this.middle ?? this.anchor ?? this.node.child('anchor') ?? this.node;
  }

  get anchorWorldPosition(): Point {
    return this.anchorNode.worldPosition;
  }

  get cloudWidth(): number {
    return (this.middle ?? this.node).width;
  }

  priceWorldPosition(objectId: string): Point {
    const index = this.objectIds.indexOf(objectId);
    return (this.prices[index] ?? this.middles[index])?.worldPosition ?? this.anchorWorldPosition;
  }

  /** Moves the anchor to the center of the stage with this id. */
  moveAnchorTo(objectId: string): void {
    this.level = this.animationIndexFromObjectId(objectId);
  }

  get spine(): Skeleton {
    const skeleton = this.getComponent(Skeleton);
    if (!skeleton) throw new Error(`"${this.node.path}" has no skeleton.`);
    return skeleton;
  }

  get isSpineSet(): boolean {
    return this.isValid && this.spine.data !== undefined;
  }

  containObjectId(objectId: string): boolean {
    return this.objectIds.includes(objectId);
  }

  animationIndexFromObjectId(objectId: string): number {
    return Math.max(1, this.objectIds.indexOf(objectId) + 1);
  }

  /** Loads the skeleton. If this fails, the furniture stays invisible, and the next call tries again. */
  async loadSpineResource(): Promise<void> {
    if (!this.loader || this.isSpineSet) return;
    try {
      const data = await this.loader.loadRoomObjectSpine(this.spinePath);
      if (this.isValid) this.spine.data = data;
    } catch (error) {
      Logger.warn(`加载房间对象的动画数据 ${this.spinePath} 失败: `, error);
    }
  }

  prepareBuild(objectId: string): void {
    if (!this.isSpineSet) return;
    const { spine } = this;
    spine.mix = 0;
    spine.setAnimation(RoomAnimation.UpgradePrefix + this.animationIndexFromObjectId(objectId));
    // Ends the animation. The skeleton keeps showing the first frame.
    spine.clearTrack();
  }

  async playUpgradeAnimation(objectId: string): Promise<void> {
    if (!this.containObjectId(objectId)) throw new PromiseError('Room object is not child of this parent');
    this.moveAnchorTo(objectId);
    const upgrade = this.playUpgrade(this.level);
    playSound(AudioPath.ITEM_SHOWUP);
    await upgrade;
  }

  playIdleAnimation(builtIds: readonly string[]): void {
    this.level = Math.max(1, ...builtIds.map((id) => this.animationIndexFromObjectId(id)));
    this.playAnimationByName(RoomAnimation.IdlePrefix + this.level, true);
  }

  playUnbuildAnimation(): void {
    this.playAnimationByName(RoomAnimation.Unbuild, true);
  }

  playAnimationByName(name: string, loop: boolean): void {
    if (!this.isSpineSet) return;
    this.spine.mix = 0;
    this.spine.setAnimation(name, loop);
  }

  /** Plays the build animation of the last stage. */
  playCompleteAnimation(): Promise<void> {
    return this.playUpgrade(this.objectIds.length);
  }

  private get middle(): Node | undefined {
    return this.middles[this.level - 1];
  }

  private async playUpgrade(level: number): Promise<void> {
    if (!this.isSpineSet) throw new PromiseError('Room object spine data is null');
    const { spine } = this;
    spine.mix = 0;
    const upgrade = spine.play(RoomAnimation.UpgradePrefix + level);
    spine.mix = MIX_SECONDS;
    spine.addAnimation(RoomAnimation.IdlePrefix + level, true);
    await upgrade;
  }
}
