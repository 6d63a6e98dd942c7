import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { RetriedAsset } from '#framework/assets/RetriedAsset';

export const prefabPathForTheme = (name: string): string => `remote/-theme/-boardbg/${name}-5/theme`;

/** The background of a board's page. The background of a theme covers the plain one. */
export class BoardBackground {
  private template: RetriedAsset<'prefab'> | undefined;
  private themeNode: Node | undefined;
  private topEdge = 0;

  constructor(private readonly parent: Node) {}

  /** Moves the theme's background to the y position `edge`. The orders are above this edge. */
  setTopEdge(edge: number): void {
    this.topEdge = edge;
    if (this.themeNode) this.themeNode.y = edge;
  }

  /** Shows the background of a theme. `name` is "" for the plain background. */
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
    this.parent.addChild(this.themeNode);
  }

  release(): void {
    this.themeNode?.destroy();
    this.themeNode = undefined;
    this.template?.release();
    this.template = undefined;
  }
}
