/*
 * Clones a template node in batches, and lets each copy rise from height 0 to a target height
 * while it fades and its icon sways. A repeating timer, created on load and cancelled on destroy,
 * starts the batches. Each copy gets its own random place, size, delay and duration, and is
 * destroyed when its rise ends.
 */
import { Component } from '#engine/Component';
import { Opacity } from '#engine/components/Opacity';
import { component, stored } from '#engine/metadata';
import type { Node } from '#engine/Node';
import { cloneNode } from '#engine/prefab/instantiate';
import { tween } from '#engine/Tween';
import { Entry } from '../Entry';
import { TimerManager } from '../time/TimerManager';

const { random } = Math;

/** Lets several bubbles rise every three seconds. */
@component('QipaoAnimation')
export class QipaoAnimation extends Component {
  @stored qipao_content: Node | undefined = undefined;
  @stored qipao: Node | undefined = undefined;
  /** New bubbles are at most this far from the middle, to the left or right. */
  @stored positionX = 0;
  @stored positionY = 0;
  /** Shortest time in seconds in which a bubble rises. */
  @stored time = 0;
  private timer = -1;

  override onLoad(): void {
    this.timer = Entry.getManager(TimerManager)?.loopCallWithoutDelay(3, () => this.release()) ?? -1;
  }

  override onDestroy(): void {
    Entry.getManager(TimerManager)?.cancel(this.timer);
  }

  private release(): void {
    // The limit is drawn again before each pass. It is at least 5 and stays below 8, so a batch
    // has 5 to 8 bubbles.
    for (let made = 0; made < 5 + 3 * random(); made++) this.rise();
  }

  private rise(): void {
    if (!this.qipao || !this.qipao_content) return;
    const bubble = cloneNode(this.qipao);
    bubble.active = true;
    // With `positionX` 100, a random value of 0.25 gives 2 * 0.25 * 100 - 100 = -50.
    bubble.position = { x: 2 * random() * this.positionX - this.positionX, y: 0 };
    bubble.scale = 0.5 + 0.5 * random();
    this.qipao_content.addChild(bubble);
    const icon = bubble.child('icon_hint');
    if (icon) this.sway(icon);
    // Fading and rising share this delay and duration, so a bubble has become transparent when it
    // is destroyed.
    const wait = 3 * random();
    const seconds = this.time + 3 * random();
    const opacity = bubble.getComponent(Opacity);
    if (opacity) tween(opacity).delay(wait).to(seconds, { opacity: 0 }).start();
    tween(bubble)
      .delay(wait)
      .to(seconds, { y: this.positionY })
      .call(() => bubble.destroy())
      .start();
  }

  private sway(icon: Node): void {
    const { x } = icon;
    const distance = 30 * random();
    tween(icon)
      .to(1, { x: x + distance }, { easing: 'sineInOut' })
      .to(1, { x: x - distance }, { easing: 'sineInOut' })
      .repeatForever()
      .start();
  }
}
