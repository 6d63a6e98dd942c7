import { AlignMode, type Distance, Widget } from '#engine/components/Widget';
import { engine } from '#engine/Engine';
import { component, stored } from '#engine/metadata';

/**
 * Keeps its node in the middle of the parent. If a notch or the menu button of a mini game would cover the top of the
 * node, the node moves down.
 */
@component('CentredWidget', { single: true })
export class CentredWidget extends Widget {
  override horizontalCenter: Distance | undefined = 0;
  override verticalCenter: Distance | undefined = 0;
  /** Smallest distance between the upper edges of the safe area and of the node. */
  @stored minTop = 0;

  constructor() {
    super();
    this.mode = AlignMode.Always;
  }

  override updateAlignment(): void {
    super.updateAlignment();
    const { node } = this;
    if (!node.parent) return;
    const { y } = node.parent.toLocal({ x: 0, y: engine.screen.safeArea.top });
    node.y = Math.min(node.y, y - this.minTop - node.height * (1 - node.anchorY));
  }
}
