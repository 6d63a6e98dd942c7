import type { Label } from '#engine/components/Label';
import { engine } from '#engine/Engine';
import { tween } from '#engine/Tween';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { leadingNumber } from '#framework/widgets/TweenUtils';
import type { LabelAnimationModel } from './UpResModel';

/** Node names of a counter: the whole counter, its icon and its label. */
export interface CounterNodes {
  readonly layer: string;
  readonly icon: string;
  readonly label: string;
}

export const counterNodes: ReadonlyMap<ResourceType, CounterNodes> = new Map([
  [ResourceType.Diamond, { layer: 'diamond_layer', icon: 'coin', label: 'diamond_label' }],
  [ResourceType.Power, { layer: 'power_layer', icon: 'coin', label: 'power_label' }],
  [ResourceType.ChefPower, { layer: 'power_layer', icon: 'coin', label: 'chef_power_label' }],
  [ResourceType.Star, { layer: 'star_layer', icon: 'star', label: 'star_label' }],
  [ResourceType.CupStar, { layer: 'cup_star_layer', icon: 'cup_star', label: 'cup_star_label' }],
  [ResourceType.Lover_star, { layer: 'aixin_layer', icon: 'aixin', label: 'aixin_label' }],
  [ResourceType.Exp, { layer: 'level_layer', icon: 'lv_box', label: '' }],
]);

/** Formats an amount such as "1,234,567". */
export const formatAmount = (amount: number): string => String(amount).replace(/\B(?=(\d{3})+$)/g, ',');
export const parseAmount = (text: string): number => leadingNumber(text.replaceAll(',', ''));

/** The latest animation of each label. Earlier ones no longer change the label. */
const latestAnimations = new WeakMap<Label, object>();

/**
 * Changes the number on a label step by step to `targetCount`. `call` is called at the end, even if the label was
 * removed.
 */
export function animateNumber(model: LabelAnimationModel, defaultDuration: number, scales: boolean): void {
  const { targetCount, targetLabel: label, delayTime = 0, duration = defaultDuration, call } = model;
  if (!label?.isValid) {
    call?.();
    return;
  }
  const isLatest = () => label.isValid && latestAnimations.get(label) === model;
  let from = model.curCount ?? 0;
  tween({})
    .delay(delayTime)
    .call(() => {
      latestAnimations.set(label, model);
      // Read after the delay, because another animation may have changed the number.
      if (model.curCount === undefined && label.isValid) from = parseAmount(label.text);
      if (scales && label.isValid) scaleTo(label, 1.2);
    })
    .progress(duration, (ratio) => {
      if (isLatest()) label.text = formatAmount(Math.floor(from + (targetCount - from) * ratio));
    })
    .call(() => {
      call?.();
      if (scales && isLatest()) scaleTo(label, 1);
    })
    .start();
}

function scaleTo({ node }: Label, scale: number): void {
  engine.tweens.stopAllByTarget(node);
  tween(node).to(0.2, { scaleX: scale, scaleY: scale }).start();
}
