import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { RetriedAsset } from '#framework/assets/RetriedAsset';

export const prefabPathForTheme = (name: string): string => `remote/-theme/-boardbg/${name}-5/theme`;

/** The cloth under a board: the one of the chosen theme lies over the plain one. */
export class BoardCloth {
  private template: RetriedAsset<'prefab'> | undefined;
  private themeNode: Node | undefined;
  private topEdge = 0;

  constructor(private readonly ground: Node) {}

  /** The height of the counter's edge: from there it hangs, whatever the size of the screen. */
  setTopEdge(edge: number): void {
    this.topEdge = edge;
    if (this.themeNode) this.themeNode.y = edge;
  }

  /** Without a name the plain one shows. */
  async showTheme(name: string): Promise<void> {
    const path = name && prefabPathForTheme(name);
    if (path === (this.template?.path ?? '')) return;
    this.release();
    if (!path) return;
    this.template = new RetriedAsset('prefab', path);
    const prefab = await this.template.load();
    if (!prefab) return;
    this.themeNode = instantiate(prefab);
    this.themeNode.y = this.topEdge;
    this.ground.addChild(this.themeNode);
  }

  release(): void {
    this.themeNode?.destroy();
    this.themeNode = undefined;
    this.template?.release();
    this.template = undefined;
  }
}
