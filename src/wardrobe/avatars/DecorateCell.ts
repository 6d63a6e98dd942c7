import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import type { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';

const PULSE_SECONDS = 0.5;

/** An avatar, frame or card. A ring marks the selected cell, a check mark the saved one. */
export abstract class DecorateCell extends ChildView {
  onClick: (() => void) | undefined;
  /** Smallest scale of the ring during its animation. */
  protected abstract readonly pulseScale: number;

  constructor(parent: BaseView) {
    super(parent);
  }

  override onInit(): void {
    this.updateSelectNodeVisible(false);
    this.updateSelectIconVisible(false);
    const ring = this.getSelectNode();
    if (ring)
      tween(ring).to(PULSE_SECONDS, { scale: this.pulseScale }).to(PULSE_SECONDS, { scale: 1 }).repeatForever().start();
  }

  /** Shows the frame or card in grey if `owned` is false. */
  abstract updateFrameStatus(owned: boolean): void;

  getSelectNode(): Node | undefined {
    return this.getNodeWithName('select_node');
  }

  updateSelectNodeVisible(on: boolean): void {
    this.setNodeActive('select_node', on);
  }

  updateSelectIconVisible(on: boolean): void {
    this.setNodeActive('select_icon', on);
  }

  updateDefaultPromptVisible(on: boolean): void {
    this.setNodeActive('default_prompt', on);
  }
}
