/*
 * Keeps lists of animators by group name, and passes a movement in either direction on to those
 * whose nodes are active at the time of the call. The animators add and remove themselves.
 */
import { BaseManager } from '../classes/BaseManager';
import { registerClass } from '../classes/registry';
import type { MoveOutAnimator } from './MoveOutAnimator';

/** Moves groups of nodes out of the screen and back. */
@registerClass('MoveOutManager')
export class MoveOutManager extends BaseManager {
  private readonly groups = new Map<string, MoveOutAnimator[]>();

  addAnimator(group: string, animator: MoveOutAnimator): void {
    this.groups.set(group, [...(this.groups.get(group) ?? []), animator]);
  }

  removeAnimator(group: string, animator: MoveOutAnimator): void {
    const list = this.groups.get(group) ?? [];
    const index = list.indexOf(animator);
    // Stores a copy without the first match. An unknown group or animator changes nothing.
    if (index >= 0) this.groups.set(group, list.toSpliced(index, 1));
  }

  moveOut(group: string): void {
    for (const animator of this.activeOf(group)) animator.onMoveOut();
  }

  onBack(group: string): void {
    for (const animator of this.activeOf(group)) animator.onBack();
  }

  private activeOf(group: string): MoveOutAnimator[] {
    return (this.groups.get(group) ?? []).filter((animator) => animator.node.active);
  }
}
