import type { SpineData } from '#engine/assets/assets';
import { Skeleton } from '#engine/components/Skeleton';
import type { Node } from '#engine/Node';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/Logger';

/** Loads figures for the skeleton of one node: only the latest wish shows, and each is given back once. */
export class LateFigure {
  private path = '';
  private loading: Promise<SpineData | undefined> | undefined;

  constructor(private readonly node: Node) {}

  /** True when it shows. */
  async show(path: string, animation: string): Promise<boolean> {
    const skeleton = await this.load(path);
    if (!skeleton) return false;
    if (skeleton.animation !== animation) skeleton.setAnimation(animation, true);
    this.node.active = true;
    return true;
  }

  /** The skeleton as soon as it wears the figure, for whoever plays it himself. The same file is not loaded again. */
  async load(path: string): Promise<Skeleton | undefined> {
    if (path !== this.path) {
      this.clear();
      this.path = path;
      this.loading = load(path);
    }
    const { loading } = this;
    const data = await loading;
    if (loading !== this.loading || !this.node.isValid) return undefined;
    const skeleton = this.node.getComponent(Skeleton);
    if (!data || !skeleton) {
      // The next wish tries it again.
      this.path = '';
      return undefined;
    }
    skeleton.data = data;
    return skeleton;
  }

  clear(): void {
    const { path, loading, node } = this;
    this.path = '';
    this.loading = undefined;
    if (node.isValid) {
      node.active = false;
      const skeleton = node.getComponent(Skeleton);
      if (skeleton) skeleton.data = undefined;
    }
    void loading?.then((data) => {
      if (data) Entry.getManager(AssetsManager)?.releaseAsset(path, 'spine');
    });
  }
}

async function load(path: string): Promise<SpineData | undefined> {
  try {
    return await Entry.getManager(AssetsManager)?.loadSpineAsync(path);
  } catch (error) {
    Logger.warn(`The figure "${path}" could not be loaded.`, error);
    return undefined;
  }
}
