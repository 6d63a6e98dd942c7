// The page of the growth fund, its rows and rewards, and the window at the end of the fund.
import { node } from '#engine/prefab/builder';
import { fundRow, fundView, rewardImage, tree } from '../../../kit/fund';
import { picture } from '../../../kit/picture';
import { within } from '../../../kit/place';
import { stage } from '../../../kit/store';
import { text, type } from '../../../kit/text';
import { dialog } from '../../../kit/view';

const HEIGHT = 800;
const at = within(630, HEIGHT);

const view = fundView('growth_fund_view', {
  title: '成长基金',
  promise: '陪你升到 25 级，一共结出',
  sum: '460',
  price: '￥30',
  old: '￥50',
  tint: 0xd9f2c4,
  row: 'remote/-views/growthfund/item',
  host: tree({ at: [-262, -168], scale: 0.72 }),
});

export default {
  growth_fund_view: view,
  item: fundRow('item', { level: '8', rewards: [], state: 'later' }),
  reward_img: rewardImage('res_2', '×40'),
  finish_grow_view: dialog(
    'finish_grow_view',
    {
      title: '果子摘完啦',
      height: HEIGHT,
      options: { showMask: true },
      button: { name: 'ok_btn', label: '真好' },
    },
    [
      stage('stage', 'stage_mint', { size: [534, 400], at: at(315, 300) }, [
        picture('shine', 'glow', { size: [520, 400] }),
        node('place', { at: [0, -176] }, [], [tree({ scale: 0.88 })]),
      ]),
      text('thanks', '谢谢你一路照顾这棵小树', { ...type.heading, size: 30, at: at(315, 560), width: 534 }),
    ],
  ),
};
