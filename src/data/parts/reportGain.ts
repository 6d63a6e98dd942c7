/*
 * Sends analytics events when the player gains a resource. A table maps a resource type to a
 * function that builds the event name and its parameters. Types that are not in the table send
 * nothing, so callers need not check the type first.
 */
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { TimerManager } from '#framework/time/TimerManager';
import type { GetType } from '../enums/GetType';

type Report = (
  amount: number,
  source: GetType,
  held: number,
) => [event: string, parameters: Record<string, string | number>];

/**
 * Both kinds of dice share one event and differ only in `dice_type`. The held amount is not part
 * of it.
 */
const reportDice =
  (kind: string): Report =>
  (amount, source) => ['dice_get', { dice_type: kind, get_type: source, get_num: amount }];

/** Analytics events for gained resources, by type of resource. */
const REPORTS = new Map<ResourceType, Report>([
  [ResourceType.Diamond, (amount, source) => ['GainGem', { gem_type: source, gem_amount: amount }]],
  [ResourceType.Power, (amount, source) => ['GainEnergy', { energy_type: source, energy_amount: amount }]],
  [ResourceType.Star, (amount, source) => ['GainStar', { star_type: source, star_amount: amount }]],
  [
    ResourceType.ScratchCoin,
    (amount, source, held) => [
      'scratch_resource_gain',
      { current_resource_num: held, gain_amount: amount, gain_type: source },
    ],
  ],
  [ResourceType.IceDice, reportDice('ice')],
  [ResourceType.LuckyDice, reportDice('luck')],
  [
    ResourceType.ChefPower,
    (amount, source, held) => ['yellowtili_gain', { gain_type: source, gain_amount: amount, yellowtili_num: held }],
  ],
]);

/**
 * `held` is a function so that the amount is read only for a type with an event, at the moment of
 * reporting.
 */
export function reportGain(type: ResourceType, amount: number, source: GetType, held: () => number): void {
  const report = REPORTS.get(type);
  if (report) trackEvent(...report(amount, source, held()));
}

/** Reports a gain half a second later, when `held()` includes the gained amount. */
export function reportGainSoon(type: ResourceType, amount: number, source: GetType, held: () => number): void {
  if (!REPORTS.has(type)) return;
  // Passes `held` on without calling it, so it is read when the timer fires. Without a
  // `TimerManager` nothing is reported.
  Entry.getManager(TimerManager)?.delayCall(0.5, () => reportGain(type, amount, source, held));
}
