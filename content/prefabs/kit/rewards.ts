import { type NodeDraft, type NodeProps, node } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { type Frame, icon, picture, sprite } from './picture';
import { within } from './place';
import { text, type } from './text';

export interface RewardOptions extends Omit<NodeProps, 'size'> {
  /** Picture until code sets another one. */
  readonly icon?: Frame;
  /** Amount such as "+30" or "×1". */
  readonly amount?: string;
  /** Text below the amount. */
  readonly title?: string;
  /** True for a golden background. */
  readonly gold?: boolean;
  readonly size?: readonly [width: number, height: number];
}

export function rewardCell(name: string, options: RewardOptions = {}): NodeDraft {
  const { icon: shown, amount, title, gold, size = [162, 194], ...place } = options;
  const where = { ...place, size };
  const at = within(...size);
  const [width, height] = size;
  const middle = width / 2;
  const room = height - (title === undefined ? 40 : 64);
  const words = { ...type.least, color: gold ? color.gold9 : color.ink7 };
  return node(
    name,
    where,
    [sprite(gold ? 'reward-gold' : 'reward', where)],
    [
      icon('icon', Math.min(116, room - 12, width - 36), { at: at(middle, room / 2 + 5) }, shown),
      ...(amount === undefined ? [] : [text('amount', amount, { ...type.amount, at: at(middle, room + 5) })]),
      ...(title === undefined
        ? []
        : [text('title', title, { ...words, at: at(middle, height - 28), width: width - 24 })]),
    ],
  );
}

/** A reward cell whose nodes have numbers in their names: "reward_0" with "icon_0" and "value_0". */
export function numberedReward(i: number, shown: Frame, amount: string, place: NodeProps = {}): NodeDraft {
  const cell = rewardCell(`reward_${i}`, { ...place, icon: shown, amount });
  for (const child of cell.children) {
    if (child.data.name === 'icon') Object.assign(child.data, { name: `icon_${i}` });
    if (child.data.name === 'amount') Object.assign(child.data, { name: `value_${i}` });
  }
  return cell;
}

/**
 * A reward on a progress bar. `where` is 'over' or 'under' the bar, or 'next' for the golden cell of the next reward.
 */
export const stepReward = (
  name: string,
  where: 'over' | 'under' | 'next',
  place: NodeProps = {},
  shown?: Frame,
): NodeDraft =>
  picture(name, `step-${where}`, place, {}, [icon('icon', 60, { at: [0, where === 'over' ? 11 : -3] }, shown)]);
