/**
 * Turns the elapsed part of an animation into its progress. A few base curves are written as
 * formulas, and `out`, `inOut` and `outIn` build the other variants from them by mirroring and
 * joining halves. Callers go through `ease()`, which accepts a name or a function and fixes both
 * ends.
 */
export type EasingFunction = (ratio: number) => number;

const { sin, cos, PI, sqrt, min } = Math;
const BACK = 1.70158;

const power =
  (exponent: number) =>
  (t: number): number =>
    t ** exponent;
/**
 * Turns the curve by 180 degrees: a square at 0.25 becomes 1 - 0.75 ** 2 = 0.4375.
 */
const out =
  (ease: EasingFunction) =>
  (t: number): number =>
    1 - ease(1 - t);
/**
 * Each half runs at double speed and half height: a square at 0.25 gives 0.5 ** 2 / 2 = 0.125.
 */
const inOut =
  (ease: EasingFunction) =>
  (t: number): number =>
    t < 0.5 ? ease(2 * t) / 2 : 1 - ease(2 - 2 * t) / 2;
const outIn =
  (ease: EasingFunction) =>
  (t: number): number =>
    t < 0.5 ? (1 - ease(1 - 2 * t)) / 2 : (1 + ease(2 * t - 1)) / 2;

const sineIn: EasingFunction = (t) => 1 - cos((t * PI) / 2);
const circIn: EasingFunction = (t) => 1 - sqrt(1 - t * t);
const backIn: EasingFunction = (t) => t * t * ((BACK + 1) * t - BACK);
const bounceOut: EasingFunction = (t) => {
  // 7.5625 is 2.75 squared, so each arc meets the next at exactly 1.
  const fall = (start: number, floor: number) => 7.5625 * (t - start) ** 2 + floor;
  if (t < 1 / 2.75) return fall(0, 0);
  if (t < 2 / 2.75) return fall(1.5 / 2.75, 0.75);
  if (t < 2.5 / 2.75) return fall(2.25 / 2.75, 0.9375);
  return fall(2.625 / 2.75, 0.984375);
};

/**
 * Easing functions: they convert the elapsed part of the duration (0 to 1) to the progress of an animation. The
 * progress can be below 0 or above 1, such as with `backOut`.
 */
export const easings = {
  linear: (t: number) => t,
  sineIn,
  sineOut: (t: number) => sin((t * PI) / 2),
  sineInOut: (t: number) => (1 - cos(PI * t)) / 2,
  sineOutIn: outIn(sineIn),
  quadIn: power(2),
  quadOut: out(power(2)),
  quadInOut: inOut(power(2)),
  cubicIn: power(3),
  cubicOut: out(power(3)),
  cubicInOut: inOut(power(3)),
  quartIn: power(4),
  quartOut: out(power(4)),
  quartInOut: inOut(power(4)),
  quintIn: power(5),
  quintOut: out(power(5)),
  expoOut: (t: number) => (t < 1 ? 1 - 2 ** (-10 * t) : 1),
  circIn,
  circOut: out(circIn),
  circInOut: inOut(circIn),
  backIn,
  backOut: out(backIn),
  backInOut: inOut(backIn),
  backOutIn: outIn(backIn),
  bounceIn: out(bounceOut),
  bounceOut,
  bounceInOut: inOut(out(bounceOut)),
  /** Fast at the start and at the end, slow in the middle. */
  fade: (t: number) => (t < 0.5 ? out(power(2))(2 * t) / 2 : 0.5 + power(2)(2 * t - 1) / 2),
} satisfies Record<string, EasingFunction>;

export type Easing = keyof typeof easings | EasingFunction;

export function ease(easing: Easing, ratio: number): number {
  // Exact ends also hold for custom functions that do not return 0 and 1 there.
  if (ratio <= 0) return 0;
  if (ratio >= 1) return 1;
  return typeof easing === 'function' ? easing(ratio) : easings[easing](min(1, ratio));
}
