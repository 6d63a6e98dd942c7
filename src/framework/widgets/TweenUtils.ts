import type { Label } from '#engine/components/Label';
import type { Point } from '#engine/math';
import type { Node } from '#engine/Node';
import { type Tween, type TweenOptions, tween } from '#engine/Tween';

export interface LabelRollInfo {
  label: Label;
  endValue: number;
  /** Has no effect. */
  tag?: string;
  /** Called once at the end. */
  call?: (() => void) | undefined;
}

/** Returns the whole number at the start of a text, or 0 if there is none. */
export function leadingNumber(text: string): number {
  const value = Number.parseInt(text, 10);
  return Number.isNaN(value) ? 0 : value;
}

/** Animations that move nodes along curves, or count the number in a label up or down. */
export class TweenUtils {
  /**
   * Returns a tween that moves a node from `start` to `end`. The path is a curve that bends towards `control`. The
   * caller has to start the tween.
   */
  static bezierTo(
    node: Node,
    duration: number,
    start: Point,
    control: Point,
    end: Point,
    options: TweenOptions<Node> = {},
  ): Tween<Node> {
    return TweenUtils.fly(node, duration, options, (t) => ({
      x: TweenUtils.twoBezier(t, start.x, control.x, end.x),
      y: TweenUtils.twoBezier(t, start.y, control.y, end.y),
    }));
  }

  /**
   * Returns a tween that moves a node on a curve from the first point to the last one. The points between them bend the
   * curve. The caller has to start the tween.
   */
  static multilevelBezierTo(
    node: Node,
    duration: number,
    points: readonly Point[],
    options: TweenOptions<Node> = {},
  ): Tween<Node> {
    const last = points.length - 1;
    const weights = points.map((_point, index) => TweenUtils.binomial(last, index));
    return TweenUtils.fly(node, duration, options, (t) => {
      let x = 0;
      let y = 0;
      points.forEach((point, index) => {
        const share = (weights[index] ?? 0) * t ** index * (1 - t) ** (last - index);
        x += share * point.x;
        y += share * point.y;
      });
      return { x, y };
    });
  }

  static binomial(n: number, k: number): number {
    let product = 1;
    for (let a = 1; a <= k; a++) product *= (n - a + 1) / a;
    return product;
  }

  static twoBezier(t: number, a: number, b: number, c: number): number {
    return (1 - t) ** 2 * a + 2 * t * (1 - t) * b + t ** 2 * c;
  }

  /** Counts from the number in the label to `endValue`. Does not stop an earlier animation of the same label. */
  static labelRollAnimation(info: LabelRollInfo, duration = 1, delay = 0): void {
    const { label, endValue } = info;
    const start = leadingNumber(label.text);
    tween({ value: start })
      .delay(delay)
      .progress(duration, (ratio) => {
        if (label.isValid) label.text = String(Math.floor(start + (endValue - start) * ratio));
      })
      .call(() => {
        const { call } = info;
        info.call = undefined;
        call?.();
      })
      .start();
  }

  private static fly(
    node: Node,
    duration: number,
    { easing = 'linear', onUpdate }: TweenOptions<Node>,
    at: (ratio: number) => Point,
  ): Tween<Node> {
    return tween(node).progress(
      duration,
      (ratio) => {
        node.position = at(ratio);
        onUpdate?.(node, ratio);
      },
      easing,
    );
  }
}
