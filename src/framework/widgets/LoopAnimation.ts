import { Component } from '#engine/Component';
import { engine } from '#engine/Engine';
import type { Point } from '#engine/math';
import { stored } from '#engine/metadata';

/** Base class for endless animations of a node. They play while the component is enabled and `isPlaying` is true. */
export abstract class LoopAnimation extends Component {
  @stored isPlaying = true;
  protected restPosition: Point = { x: 0, y: 0 };
  protected restScale: Point = { x: 1, y: 1 };

  /** Starts the endless tweens of the node. */
  protected abstract animate(): void;

  override onLoad(): void {
    this.record();
  }

  /** Stores the current position and scale as the original ones. */
  record(): void {
    this.restPosition = this.node.position;
    this.restScale = { x: this.node.scaleX, y: this.node.scaleY };
  }

  override onEnable(): void {
    if (this.isPlaying) this.restart();
  }

  override onDisable(): void {
    this.halt();
  }

  play(): void {
    this.isPlaying = true;
    this.restart();
  }

  stop(): void {
    this.isPlaying = false;
    this.halt();
  }

  protected restoreRest(): void {
    this.node.position = this.restPosition;
    this.node.scaleX = this.restScale.x;
    this.node.scaleY = this.restScale.y;
  }

  private restart(): void {
    this.halt();
    if (this.node.activeInHierarchy) this.animate();
  }

  private halt(): void {
    engine.tweens.stopAllByTarget(this.node);
    this.restoreRest();
  }
}
