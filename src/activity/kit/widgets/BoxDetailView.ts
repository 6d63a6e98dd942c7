import { convertConfigPropsToPbDatas } from '#common/rewards/rewardLists';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { cloneNode, instantiate } from '#engine/prefab/instantiate';
import { TouchEvent } from '#engine/Touches';
import type { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';
import { setLabelText } from '#framework/views/setLabelText';
import { RewardImage } from '#shell/rewards/RewardImage';

/**
 * Bubble that shows the rewards in a box. It closes at the next touch. Create it with `BoxDetailView.on(this,
 * 'box_detail', layer)`. The page must provide the prefab "box_detail", which `boxDetail` in content/prefabs/kit
 * creates.
 */
export class BoxDetailView extends ChildView {
  /**
   * Creates the bubble from the page's prefab with the name `template`, and adds it to `layer`. Returns undefined if
   * the page has no such prefab.
   */
  static create(page: BaseView, template: string, layer: Node): BoxDetailView | undefined {
    const prefab = page.getPrefabWithName(template);
    if (!prefab) return undefined;
    const node = instantiate(prefab);
    layer.addChild(node);
    const bubble = new BoxDetailView(page);
    bubble.bindNode(node);
    return bubble;
  }

  override onDestroy(): void {
    engine.touches.screen.offAll(this);
  }

  /**
   * Shows the rewards of the bundle `propsId`, a row in the table "propss". The bubble appears at the upper edge of the
   * node `over`.
   */
  showReward(propsId: string, over?: Node): void {
    this.show();
    engine.touches.screen.once(TouchEvent.Start, this.hide, this);
    const { boundNode } = this;
    if (over) boundNode.worldPosition = over.toWorld({ x: 0, y: over.height / 2 });
    boundNode.moveToEnd();
    const container = this.getNodeWithName('container');
    const [first] = container?.children ?? [];
    const rewards = convertConfigPropsToPbDatas(propsId);
    while (container && first && container.children.length < rewards.length) container.addChild(cloneNode(first));
    for (const [i, cell] of (container?.children ?? []).entries()) {
      const reward = rewards[i];
      cell.active = reward !== undefined;
      if (!reward) continue;
      cell.child('icon')?.getComponent(RewardImage)?.upImage(reward);
      setLabelText(cell.child('count'), `x${reward.amount}`);
    }
  }
}
