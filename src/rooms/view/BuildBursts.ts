/*
 * Takes effect nodes from a shared pool, plays each once over a piece of furniture and gives it
 * back. The template must be registered before the first effect. A map records which node belongs
 * to which furniture, so that `recycle` can return nodes early and a finished effect can tell
 * whether it still owns its node.
 */
import type { Prefab } from '#engine/assets/assets';
import { Skeleton } from '#engine/components/Skeleton';
import type { Node } from '#engine/Node';
import { RecyclePoolManager } from '#framework/assets/RecyclePoolManager';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { Logger } from '#framework/host/Logger';
import { playSound } from '#framework/sound/playSound';
import type { RoomObjectParent } from '../parts/RoomObjectParent';

const POOL_KEY = 'com.game.room.room_object_complete_animation';

/** Plays light effects over furniture. */
export class BuildBursts {
  private readonly activeNodes = new Map<RoomObjectParent, Node>();

  constructor(private readonly layer: () => Node | undefined) {}

  register(template: Prefab | undefined): void {
    if (template) this.pool?.setRecyclePrefab(POOL_KEY, template);
  }

  /** Plays an effect over each piece of furniture. Effects that cannot be shown are skipped. */
  async play(parts: readonly RoomObjectParent[]): Promise<void> {
    if (!parts.length) return;
    playSound(AudioPath.POINT_RACING_SHOW);
    await Promise.all(parts.map((part) => this.burst(part)));
  }

  recycle(): void {
    for (const node of this.activeNodes.values()) this.pool?.enqueueReuseNode(POOL_KEY, node);
    this.activeNodes.clear();
  }

  private async burst(part: RoomObjectParent): Promise<void> {
    const layer = this.layer();
    // Furniture whose effect is still running reuses its node, so it never has two.
    const node = this.activeNodes.get(part) ?? this.pool?.syncDequeueReuseNode(POOL_KEY);
    const spine = node?.find('spine')?.getComponent(Skeleton);
    if (!layer || !node || !spine) {
      Logger.warn('The light effect over finished furniture is missing.');
      return;
    }
    this.activeNodes.set(part, node);
    layer.addChild(node);
    node.position = layer.toLocal(part.anchorWorldPosition);
    const end = await spine.play('Big');
    // The effect was interrupted, or its node has already been returned to the pool.
    if (end === 'stopped' || end === 'destroyed' || this.activeNodes.get(part) !== node) return;
    this.activeNodes.delete(part);
    this.pool?.enqueueReuseNode(POOL_KEY, node);
  }

  private get pool(): RecyclePoolManager | undefined {
    return Entry.getManager(RecyclePoolManager);
  }
}
