import { Button } from '#engine/components/Button';
import { engine } from '#engine/Engine';
import { component, stored } from '#engine/metadata';
import { type Node, NodeEvent } from '#engine/Node';
import type { Touch } from '#engine/Touches';
import { type Tween, tween } from '#engine/Tween';
import { Entry } from '../Entry';
import { AudioPath } from '../generated/AudioPath';

const COOL_DOWN = 0.2;
/** Seconds down and back up again. */
const DOWN = 0.08;
const UP = 0.16;

interface Scale {
  readonly x: number;
  readonly y: number;
}

const scaleOf = (node: Node): Scale => ({ x: node.scaleX, y: node.scaleY });

/**
 * The button of nearly every screen: shrinks under the finger, sounds, forgives no long move and no hasty second
 * click. It reports through callbacks; the plain click event of the base goes its own way.
 */
@component('DUVivuruzud/QXButton')
export class QXButton extends Button {
  /** Further nodes that are scaled, shown and hidden with it. */
  @stored subsets: readonly (Node | undefined)[] = [];
  /** Times the rest scale while pressed. */
  @stored scaleR = 1;
  @stored playAuido = true;
  /** Screen pixels on either axis beyond which a press is off. */
  @stored moveLong = 10;

  onTouchStart: (() => void) | undefined;
  onTouchMove: (() => void) | undefined;
  onTouchFail: (() => void) | undefined;
  onTouchEnd: (() => void) | undefined;
  loosen: (() => void) | undefined;
  /** Called when a finger lands on the button and when it lifts: a tap counts only if both calls return true. */
  acceptsTap: (() => boolean) | undefined;

  private isCanMove = false;
  private isCanCall = true;
  private orgScale: Scale = { x: 1, y: 1 };
  /** The share of the rest scale that shows now, and what moves it. */
  private shownScale = 1;
  private motion: Tween<object> | undefined;
  private readonly childrenOrgScale = new Map<number, Scale>();

  override onLoad(): void {
    this.setOrgScale(scaleOf(this.node));
    this.node.on(NodeEvent.Active, this.followActive, this);
  }

  /** Tells the button its rest scale after code has changed it; never during a press. */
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
    this.scale(this.scaleR);
    this.onTouchStart?.();
  }

  protected override whenMoved({ screen, startScreen }: Touch): void {
    this.onTouchMove?.();
    if (!this.interactable || !this.isCanMove) return;
    const farthest = Math.max(Math.abs(screen.x - startScreen.x), Math.abs(screen.y - startScreen.y));
    if (farthest <= this.moveLong) return;
    this.isCanMove = false;
    this.scale(1);
    this.onTouchFail?.();
  }

  protected override whenCancelled(): void {
    this.isCanMove = false;
    this.scale(1);
    this.loosen?.();
    this.onTouchFail?.();
  }

  protected override whenReleased(): void {
    this.scale(1);
    if (!this.isPressed || !this.isCanMove || !this.isCanCall) return;
    this.isCanCall = false;
    tween<QXButton>(this)
      .delay(COOL_DOWN)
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

  private scale(factor: number): void {
    this.motion?.stop();
    this.motion = undefined;
    const from = this.shownScale;
    if (from === factor || !this.node.activeInHierarchy) {
      this.showScale(factor);
      return;
    }
    const [seconds, easing] = factor < from ? ([DOWN, 'quadOut'] as const) : ([UP, 'backOut'] as const);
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
