import { Component } from '#engine/Component';
import { Skeleton } from '#engine/components/Skeleton';
import { type Point, Rect } from '#engine/math';
import { component, stored } from '#engine/metadata';
import type { Node } from '#engine/Node';
import { randomElement } from '#framework/lists';

export const JOY_ANIMATION = 'NormalIdle3';
const IDLE_ANIMATION = 'NormalIdle1';

/** A spot of a room that has something to say when it is tapped. */
@component('RoomObjectThink', { single: true })
export class RoomObjectThink extends Component {
  /** The object that must stand before it speaks; empty: none. */
  @stored appearNode = '';
  /** The object that makes it fall silent. */
  @stored disappearNode = '';
  /** Where the bubble appears. */
  @stored thinkNode: Node | undefined = undefined;
  /** 0: the bubble faces right, 1: left. */
  @stored direction = 0;
  @stored labelKeys: readonly string[] = [];

  get clickWorldRect(): Rect {
    const { x, y } = this.node.worldPosition;
    const { width, height } = this.node;
    return new Rect(x - width / 2, y - height / 2, width, height);
  }

  get thinkNodePosition(): Point {
    return (this.thinkNode ?? this.node).worldPosition;
  }

  /** Whoever lives here. */
  get figure(): Skeleton | undefined {
    return this.node.getComponentInChildren(Skeleton);
  }

  /** He is glad of something new. */
  playJoyAnimation(): void {
    const { figure } = this;
    if (!figure?.has(JOY_ANIMATION)) return;
    figure.setAnimation(JOY_ANIMATION);
    figure.addAnimation(IDLE_ANIMATION, true);
  }

  randomText(random = Math.random): string {
    return randomElement(this.labelKeys, random) ?? '';
  }
}
