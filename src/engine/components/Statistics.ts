/*
 * Setting `isVisible` creates or destroys a single node that carries the statistics and their
 * label. While it exists, each update counts a frame and measures the time since the previous one,
 * and the text is rewritten once per interval.
 */
import { Component } from '../Component';
import { engine } from '../Engine';
import { component } from '../metadata';
import { Node } from '../Node';
import { HorizontalAlign, Label } from './Label';

/** Minimum time between two updates of the text. */
const INTERVAL_SECONDS = 0.5;

/** Shows the frame rate and the longest frame in a corner of the screen. For developers. */
@component('Statistics', { single: true, requires: [Label] })
export class Statistics extends Component {
  private static current: Node | undefined;
  private frames = 0;
  private since = 0;
  private last = 0;
  private slowest = 0;

  static get isVisible(): boolean {
    // Also false if other code has destroyed the node, so that setting true then builds a new one.
    return Statistics.current?.isValid ?? false;
  }

  static set isVisible(shown: boolean) {
    if (shown === Statistics.isVisible) return;
    Statistics.current?.destroy();
    Statistics.current = undefined;
    if (!shown) return;
    const node = new Node('statistics');
    node.anchorX = 0;
    node.anchorY = 0;
    node.position = { x: 8, y: 8 };
    node.priority = Number.MAX_SAFE_INTEGER;
    node.addComponent(Statistics);
    engine.root.addChild(node);
    Statistics.current = node;
  }

  override onLoad(): void {
    const label = this.getComponent(Label);
    if (!label) return;
    label.font = 'system';
    label.fontSize = 20;
    label.horizontalAlign = HorizontalAlign.Left;
  }

  override update(): void {
    const now = engine.host.clock.now();
    this.since ||= now;
    // There is no earlier frame to measure from on the first update. `last` survives the reset
    // below, so a frame that spans two intervals is still measured.
    if (this.last) this.slowest = Math.max(this.slowest, now - this.last);
    this.last = now;
    this.frames++;
    const seconds = (now - this.since) / 1000;
    const label = this.getComponent(Label);
    if (seconds < INTERVAL_SECONDS || !label) return;
    // For example, 30 frames in 0.5 seconds give "60 fps". `slowest` is already in milliseconds.
    label.text = `${Math.round(this.frames / seconds)} fps, ${Math.round(this.slowest)} ms`;
    this.frames = 0;
    this.since = now;
    this.slowest = 0;
  }
}
