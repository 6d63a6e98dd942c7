import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { LateAsset } from '#framework/assets/LateAsset';

export const prefabPathForTheme = (name: string): string => `remote/-theme/-boardbg/${name}-5/theme`;

/** The cloth under a board: the one of the chosen theme lies over the plain one. */
export class BoardCloth {
  private current = '';
  private template: LateAsset<'prefab'> | undefined;
  private shown: Node | undefined;

  constructor(private readonly ground: Node) {}

  /** Without a name the plain one shows. */
  async lay(name: string): Promise<void> {
    if (name === this.current) return;
    this.release();
    this.current = name;
    if (!name) return;
    this.template = new LateAsset('prefab', prefabPathForTheme(name));
    const prefab = await this.template.load();
    if (!prefab) return;
    this.shown = instantiate(prefab);
    this.ground.addChild(this.shown);
  }

  release(): void {
    this.current = '';
    this.shown?.destroy();
    this.shown = undefined;
    this.template?.giveBack();
    this.template = undefined;
  }
}
