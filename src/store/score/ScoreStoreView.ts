import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import type { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';
import { ScoreItem } from './ScoreItem';
import { ScoreStoreController } from './ScoreStoreController';

const SECTION_GAP = 22;

/**
 * The shelves with avatar frames and business cards. The node must have a child "move_bar", and the prefab "score_item"
 * must be one of its assets.
 */
export class ScoreStoreView extends ChildView {
  constructor(page: BaseView, node: Node) {
    super(page);
    this.bindNode(node);
  }

  override onInit(): void {
    const template = this.getPrefabWithName('score_item');
    const bar = this.getNodeWithName('move_bar');
    if (!template || !bar) return;
    let bottom = 0;
    for (const type of ScoreStoreController.scoreType) {
      const goods = ScoreStoreController.scoreStoreModels.filter((row) => row.type === type);
      if (!goods.length) continue;
      const node = instantiate(template);
      node.y = -bottom;
      bar.addChild(node);
      bottom += new ScoreItem(this, node, goods).height + SECTION_GAP;
    }
    bar.height = bottom;
  }
}
