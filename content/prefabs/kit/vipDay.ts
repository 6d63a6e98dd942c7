import { Opacity } from '#engine/components/Opacity';
import { type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { button } from './buttons';
import { lookUp } from './cells';
import { card, readyCard } from './panels';
import { icon } from './picture';
import { text, type } from './text';

/** Size of a day's row, including the gap to the next one. */
export const DAY_SIZE = [606, 130] as const;

export function vipDay(
  state: 'claimed' | 'missed' | 'today' | 'later',
  date: string,
  place: NodeProps = {},
): NodeDraft {
  const size = [DAY_SIZE[0], DAY_SIZE[1] - 12] as const;
  const on = (which: typeof state) => ({ active: which === state });
  const right = { size: 'S', width: 150, at: [208, 4] } as const;
  const container = node(
    'container',
    { size: DAY_SIZE },
    [part(Opacity, { opacity: state === 'claimed' ? 125 : 255 })],
    [
      card('bg', { size }),
      readyCard('todayMask', { size, ...on('today') }),
      text('num', date, { ...type.number, size: 34, at: [-228, 4], width: 110 }),
      icon('diamond', 66, { at: [-132, 4] }, 'res_2'),
      text('diamond_count', '8', { ...type.number, size: 30, align: 'left', at: [-92, 4] }),
      icon('energy', 66, { at: [0, 4] }, 'res_1'),
      text('energy_count', '30', { ...type.number, size: 30, align: 'left', at: [36, 4] }),
      button('reward_btn', '领取', { ...right, ...on('today') }),
      button('ad_reward_btn', '补领', { ...right, color: 'blue', icon: 'icon_video', ...on('missed') }),
      text('rewarded_btn', '已领取', { ...type.name, size: 26, color: color.ink5, at: [208, 4], ...on('claimed') }),
      icon('lock_icon', 60, { at: [208, 6], ...on('later') }, 'lock'),
    ],
  );
  return node('vip_reward_item', { ...place, size: DAY_SIZE }, [lookUp([container])], [container]);
}
