import { Component } from '#engine/Component';
import { Skeleton } from '#engine/components/Skeleton';
import { type Point, Rect } from '#engine/math';
import { component, stored } from '#engine/metadata';
import type { Node } from '#engine/Node';
import { randomElement } from '#framework/utils/lists';

export const JOY_ANIMATION = 'NormalIdle3';
const IDLE_ANIMATION = 'NormalIdle1';

/** A part of the room that shows a speech bubble after a tap. */
@component('RoomObjectThink', { single: true })
export class RoomObjectThink extends Component {
  /** Id of the furniture that must be built before a tap has an effect. "" if there is no condition. */
  @stored appearNode = '';
  /** Id of a piece of furniture. After it is built, a tap has no effect. */
  @stored disappearNode = '';
  /** Position of the speech bubble. */
  @stored thinkNode: Node | undefined = undefined;
  /** 1 if the speech bubble is mirrored, otherwise 0. */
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

  get character(): Skeleton | undefined {
    return this.node.getComponentInChildren(Skeleton);
  }

  /** Called after a build. The character looks happy. */
  playJoyAnimation(): void {
    const { character } = this;
    if (!character?.has(JOY_ANIMATION)) return;
    character.setAnimation(JOY_ANIMATION);
    character.addAnimation(IDLE_ANIMATION, true);
  }

  randomText(random = Math.random): string {
    return randomElement(this.labelKeys, random) ?? '';
  }
}
