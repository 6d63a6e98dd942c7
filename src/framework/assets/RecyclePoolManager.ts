import type { Prefab } from '#engine/assets/assets';
import type { Component } from '#engine/Component';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { BaseManager } from '../BaseManager';
import { Entry } from '../Entry';
import { Logger } from '../Logger';
import { messageOf } from '../messageOf';
import { registerClass } from '../registry';
import { type RetriedLoad, startRetriedLoad } from '../retryUntilLoaded';
import { AssetsManager } from './AssetsManager';

/** Keeps finished copies of templates for the next time, one pool for each template path. */
@registerClass('RecyclePoolManager')
export class RecyclePoolManager extends BaseManager {
  private readonly _poolMap = new Map<string, Node[]>();
  private readonly _prefabMap = new Map<string, Prefab>();
  /** Templates that have yet to come. */
  private readonly asked = new Map<string, RetriedLoad<void>>();

  override onInit(): void {
    this._poolMap.clear();
  }

  override onDestroy(): void {
    for (const path of this._poolMap.keys()) this.clearPool(path);
    this._poolMap.clear();
  }

  /**
   * Ends with the first try. A template that did not come is asked for on, and `whenLate` runs as it arrives; until then
   * the pool has nothing to give.
   */
  async preloadRecyclePrefab(path: string, whenLate?: () => void): Promise<void> {
    const { result: coming, firstAttempt: tried } = this.asked.get(path) ?? this.ask(path);
    await tried;
    if (!this.isPrefabLoaded(path)) void coming.then(() => this.isPrefabLoaded(path) && whenLate?.());
  }

  setRecyclePrefab(path: string, template: Prefab): void {
    this._prefabMap.set(path, template);
  }

  /** The template itself is released by its owner. */
  removeRecyclePrefab(path: string): void {
    this.clearPool(path);
    this._poolMap.delete(path);
    this._prefabMap.delete(path);
  }

  /** Answers at once where a node or the template is at hand, else when the template has come. */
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

  /** Never loads: a pooled node, a new copy of a known template, or nothing. */
  syncDequeueReuseNode(path: string): Node | undefined {
    const pool = this.getPool(path);
    while (pool.length) {
      const node = pool.pop();
      if (node?.isValid) return node;
    }
    const prefab = this._prefabMap.get(path);
    return prefab && instantiate(prefab);
  }

  /** The same node twice in a pool would show in two places. */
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

  private ask(path: string): RetriedLoad<void> {
    const load = async () => {
      const prefab = await Entry.getManager(AssetsManager)?.loadPrefabAsync(path);
      if (prefab) this.setRecyclePrefab(path, prefab);
      this.asked.delete(path);
    };
    const asked = startRetriedLoad(`"${path}"`, load, () => true);
    this.asked.set(path, asked);
    return asked;
  }
}
