import type { Prefab } from '#engine/assets/assets';
import type { Component } from '#engine/Component';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { BaseManager } from '../classes/BaseManager';
import { registerClass } from '../classes/registry';
import { Entry } from '../Entry';
import { Logger } from '../host/Logger';
import { messageOf } from '../utils/messageOf';
import { AssetsManager } from './AssetsManager';
import { type RetriedLoad, startRetriedLoad } from './retryUntilLoaded';

/** Keeps nodes that are no longer needed, so that they can be used again. There is one pool for each prefab path. */
@registerClass('RecyclePoolManager')
export class RecyclePoolManager extends BaseManager {
  private readonly _poolMap = new Map<string, Node[]>();
  private readonly _prefabMap = new Map<string, Prefab>();
  /** Prefabs that `preloadRecyclePrefab` has requested but not loaded yet, by their path. */
  private readonly prefabLoads = new Map<string, RetriedLoad<void>>();

  override onInit(): void {
    this._poolMap.clear();
  }

  override onDestroy(): void {
    for (const path of this._poolMap.keys()) this.clearPool(path);
    this._poolMap.clear();
  }

  /** Resolves after the first attempt to load the prefab. `onLateArrival` is called if a later attempt succeeds. */
  async preloadRecyclePrefab(path: string, onLateArrival?: () => void): Promise<void> {
    const { result: load, firstAttempt: attempt } = this.prefabLoads.get(path) ?? this.startLoad(path);
    await attempt;
    if (!this.isPrefabLoaded(path)) void load.then(() => this.isPrefabLoaded(path) && onLateArrival?.());
  }

  setRecyclePrefab(path: string, template: Prefab): void {
    this._prefabMap.set(path, template);
  }

  /** Deletes the pool and its nodes. Does not release the prefab. */
  removeRecyclePrefab(path: string): void {
    this.clearPool(path);
    this._poolMap.delete(path);
    this._prefabMap.delete(path);
  }

  /**
   * Passes a node to `callback`: at once if a node or the prefab is available, otherwise after the prefab is loaded. If
   * loading fails, `callback` gets no node.
   */
  dequeueReuseNode(path: string, callback: (node?: Node) => void): void {
    const node = this.syncDequeueReuseNode(path);
    if (node) {
      callback(node);
      return;
    }
    void Entry.getManager(AssetsManager)
      ?.loadPrefabAsync(path)
      .then(
        (prefab) => {
          this.setRecyclePrefab(path, prefab);
          callback(instantiate(prefab));
        },
        (error: unknown) => {
          Logger.error(`RecyleManager load prefab: ${path}, error: ${messageOf(error)}`);
          callback();
        },
      );
  }

  /** Returns an unused node, else a new one. undefined if there is no unused node and the prefab is not loaded. */
  syncDequeueReuseNode(path: string): Node | undefined {
    const pool = this.getPool(path);
    while (pool.length) {
      const node = pool.pop();
      if (node?.isValid) return node;
    }
    const prefab = this._prefabMap.get(path);
    return prefab && instantiate(prefab);
  }

  /**
   * Puts a node back into its pool. Ignores a node that is already there, because otherwise two users would get the
   * same node.
   */
  enqueueReuseNode(path: string, node: Node): void {
    const pool = this.getPool(path);
    if (!node.isValid || pool.includes(node)) return;
    node.removeFromParent();
    pool.push(node);
  }

  enqueueReuseNodeWithComponent(path: string, component: Component & { recycle?(node: Node): void }): void {
    component.recycle?.(component.node);
    this.enqueueReuseNode(path, component.node);
  }

  clearPool(path: string): void {
    for (const node of this.getPool(path).splice(0)) node.destroy();
  }

  poolSize(path: string): number {
    return this.getPool(path).length;
  }

  isPrefabLoaded(path: string): boolean {
    return this._prefabMap.has(path);
  }

  getPool(path: string): Node[] {
    const pool = this._poolMap.get(path) ?? [];
    this._poolMap.set(path, pool);
    return pool;
  }

  private startLoad(path: string): RetriedLoad<void> {
    const load = async () => {
      const prefab = await Entry.getManager(AssetsManager)?.loadPrefabAsync(path);
      if (prefab) this.setRecyclePrefab(path, prefab);
      this.prefabLoads.delete(path);
    };
    const retriedLoad = startRetriedLoad(`"${path}"`, load, () => true);
    this.prefabLoads.set(path, retriedLoad);
    return retriedLoad;
  }
}
