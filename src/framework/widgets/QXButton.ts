import { Button } from '#engine/components/Button';
import { engine } from '#engine/Engine';
import { component, stored } from '#engine/metadata';
import { type Node, NodeEvent } from '#engine/Node';
import type { Touch } from '#engine/Touches';
import { type Tween, tween } from '#engine/Tween';
import { Entry } from '../Entry';
import { AudioPath } from '../generated/AudioPath';

const COOL_DOWN_SECONDS = 0.2;
const PRESS_SECONDS = 0.08;
const RELEASE_SECONDS = 0.16;

interface Scale {
  readonly x: number;
  readonly y: number;
}

const scaleOf = (node: Node): Scale => ({ x: node.scaleX, y: node.scaleY });

/**
 * The normal button of the game. With `scaleR`, it becomes smaller while it is pressed.
 * `onTouchEnd` is not called if the finger has moved too far, or less than 0.2 s after the last call. The `CLICK` event
 * of `Button` does not depend on this.
 */
@component('DUVivuruzud/QXButton')
export class QXButton extends Button {
  /** Other nodes that are scaled, shown and hidden together with the button. */
  @stored subsets: readonly (Node | undefined)[] = [];
  /** Scale of the pressed button, relative to its normal scale. */
  @stored scaleR = 1;
  @stored playAuido = true;
  /**
   * If the finger moves further than this horizontally or vertically, `onTouchEnd` is not called. In the units in which
   * the host measures the screen, such as CSS pixels.
   */
  @stored moveLong = 10;

  onTouchStart: (() => void) | undefined;
  onTouchMove: (() => void) | undefined;
  onTouchFail: (() => void) | undefined;
  onTouchEnd: (() => void) | undefined;
  loosen: (() => void) | undefined;
  /** Called when a finger touches the button and when it is lifted. The tap counts only if both calls return true. */
  acceptsTap: (() => boolean) | undefined;

  private isCanMove = false;
  private isCanCall = true;
  private orgScale: Scale = { x: 1, y: 1 };
  /** Current scale of the button, relative to its normal scale. */
  private shownScale = 1;
  private motion: Tween<object> | undefined;
  private readonly childrenOrgScale = new Map<number, Scale>();

  override onLoad(): void {
    this.setOrgScale(scaleOf(this.node));
    this.node.on(NodeEvent.Active, this.followActive, this);
  }

  /** Sets the normal scale. Call it after the scale of the node was changed, but not while the button is pressed. */
  setOrgScale(scale: Scale): void {
    this.orgScale = scale;
    this.updateChildrenScale();
  }

  updateChildrenScale(): void {
    for (const [index, node] of this.validSubsets.entries()) this.childrenOrgScale.set(index, scaleOf(node));
  }

  override onDestroy(): void {
    engine.tweens.stopAllByTarget(this);
    this.motion?.stop();
  }

  protected override get isMeant(): boolean {
    return this.acceptsTap?.() ?? true;
  }

  protected override whenTouched(): void {
    if (!this.interactable) return;
    this.isCanMove = true;
    this.animateScale(this.scaleR);
    this.onTouchStart?.();
  }

  protected override whenMoved({ screen, startScreen }: Touch): void {
    this.onTouchMove?.();
    if (!this.interactable || !this.isCanMove) return;
    const farthest = Math.max(Math.abs(screen.x - startScreen.x), Math.abs(screen.y - startScreen.y));
    if (farthest <= this.moveLong) return;
    this.isCanMove = false;
    this.animateScale(1);
    this.onTouchFail?.();
  }

  protected override whenCancelled(): void {
    this.isCanMove = false;
    this.animateScale(1);
    this.loosen?.();
    this.onTouchFail?.();
  }

  protected override whenReleased(): void {
    this.animateScale(1);
    if (!this.isPressed || !this.isCanMove || !this.isCanCall) return;
    this.isCanCall = false;
    tween<QXButton>(this)
      .delay(COOL_DOWN_SECONDS)
      .call(() => {
        this.isCanCall = true;
      })
      .start();
    if (this.playAuido) Entry.getManager('AudioManager')?.playAudio(AudioPath.SFX_BUTTONPRESS);
    this.onTouchEnd?.();
  }

  private get validSubsets(): Node[] {
    return this.subsets.filter((node): node is Node => node?.isValid === true);
  }

  private animateScale(factor: number): void {
    this.motion?.stop();
    this.motion = undefined;
    const from = this.shownScale;
    if (from === factor || !this.node.activeInHierarchy) {
      this.showScale(factor);
      return;
    }
    const [seconds, easing] =
      factor < from ? ([PRESS_SECONDS, 'quadOut'] as const) : ([RELEASE_SECONDS, 'backOut'] as const);
    this.motion = tween({})
      .progress(seconds, (ratio) => this.showScale(from + (factor - from) * ratio), easing)
      .start();
  }

  private showScale(factor: number): void {
    this.shownScale = factor;
    if (!this.isValid) return;
    this.node.scaleX = this.orgScale.x * factor;
    this.node.scaleY = this.orgScale.y * factor;
    this.validSubsets.forEach((node, index) => {
      const rest = this.childrenOrgScale.get(index) ?? { x: 1, y: 1 };
      node.scaleX = rest.x * factor;
      node.scaleY = rest.y * factor;
    });
  }

  private followActive(): void {
    for (const node of this.validSubsets) node.active = this.node.active;
  }
}
