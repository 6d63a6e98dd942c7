// The page of the lifelong fund, its rows, and the panel that says when further levels appear.
import { Skeleton } from '#engine/components/Skeleton';
import { asset, node, part } from '#engine/prefab/builder';
import { lookUp } from '../../../kit/cells';
import { type FundOptions, fundRow, fundView, tree } from '../../../kit/fund';
import { icon, sprite } from '../../../kit/picture';
import { text, type } from '../../../kit/text';

const host = node(
  'host',
  {},
  [],
  [
    tree({ at: [-296, -166], scale: 0.62 }),
    node('NPC1', { at: [-186, -176], scale: 0.86 }, [
      part(Skeleton, { data: asset('spine', 'gameassets/tasknpcspine-4/NPC1'), defaultAnimation: 'NormalIdle1' }),
    ]),
  ],
);
export const lifelong: FundOptions = {
  title: '陪伴基金',
  promise: '一直陪到 41 级，一共结出',
  sum: '1110',
  price: '￥68',
  old: '￥120',
  rebate: '0',
  tint: 0xffe3d6,
  row: 'remote/-views/lifelongfund/item',
  more: ['remote/-views/lifelongfund/point_lock_view'],
  host,
};
const gate = [
  icon('lock', 56, { at: [-176, 2] }, 'lock'),
  text('point_label', '到了这一级，再往上看', { ...type.name, size: 28, align: 'left', at: [-136, 2], width: 330 }),
];

export default {
  lifelong_fund_view: fundView('lifelong_fund_view', lifelong),
  item: fundRow('item', { level: '28', rewards: [], state: 'later' }, {}, true),
  point_lock_view: node(
    'point_lock_view',
    { size: [440, 72] },
    [sprite('card', { size: [440, 72] }), lookUp(gate)],
    gate,
  ),
};
