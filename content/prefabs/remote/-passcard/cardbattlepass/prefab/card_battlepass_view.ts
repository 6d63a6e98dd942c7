// The pass of a card season: every opened card box brings points, every level a gift.
import { BlockInput } from '#engine/components/BlockInput';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { asset, type Draft, node, part } from '#engine/prefab/builder';
import { color } from '#framework/style';
import { QXTableView, TableViewFillDirection } from '#framework/widgets/QXTableView';
import { artOf } from '../../../../kit/art';
import { progressBar } from '../../../../kit/bars';
import { button, helpButton, roundButton } from '../../../../kit/buttons';
import { atFoot, atTop, cardBox, prefabsOf, safely, tallList, tallPaper } from '../../../../kit/cardScreens';
import { cloth } from '../../../../kit/ground';
import { ribbon } from '../../../../kit/panels';
import { ROW, two } from '../../../../kit/passes';
import { clock } from '../../../../kit/people';
import { icon, inline, picture, sprite } from '../../../../kit/picture';
import { text, type } from '../../../../kit/text';
import { screen } from '../../../../kit/view';

export interface PassLook {
  readonly level?: number;
  readonly points?: readonly [has: number, needs: number];
  readonly rows?: readonly Draft[];
  readonly bought?: boolean;
}

const pass = artOf('remote/-passCard/trail/textures/pass');
const [free = 0, gold = 0] = two.at;
const HEAD = [two.width - 12, 84] as const;

/** Over the two columns of gifts. */
const heads = (): readonly Draft[] => [
  pass.picture('free_head', 'head-free', { at: [free, -438], size: HEAD }, [
    icon('gift', 66, { at: [-62, 6] }, 'gift'),
    text('free_label', '免费', { ...type.name, size: 30, on: 'mint', at: [26, 6] }),
  ]),
  pass.picture('high_head', 'head-gold', { at: [gold, -438], size: HEAD }, [
    icon('crown', 66, { at: [-90, 8] }, 'icon_vip'),
    text('high_label', '赛季通行', { ...type.name, size: 30, on: 'gold', at: [24, 6] }),
    picture('paied_label', 'check', { at: [122, 22], active: false }),
  ]),
];

/** What the golden gifts cost. */
const payButton = (): Draft => {
  const made = button('pay_btn', '开通', { size: 'L', width: 400, color: 'gold' });
  return node(made.data.name, made.data, made.parts, [
    inline('content', 10, { at: [0, 7] }, [
      icon('crown', 64, {}, 'icon_vip'),
      text('label', '开通', { ...type.name, size: 40, on: 'gold' }),
      text('price', '¥30', { ...type.number, size: 46, on: 'gold' }),
    ]),
  ]);
};

export const passParts = (look: PassLook = {}): readonly Draft[] => {
  const { level = 1, points = [0, 20], rows = [], bought = false } = look;
  const [has, needs] = points;
  const words = { ...type.name, size: 24, on: 'gold' } as const;
  return [
    cloth(0xb9a4ee),
    safely([
      tallPaper('paper', 384),
      tallList(
        'scroll_view',
        {
          width: ROW.width,
          top: 490,
          bottom: 0,
          parts: [part(QXTableView, { fillDirection: TableViewFillDirection.UpDown })],
        },
        rows,
      ),
      atTop('head', [
        node('host', { at: [-258, -258], scale: 0.82 }, [
          part(Skeleton, { data: asset('spine', 'remote/tasknpcspine-j/NPC5'), defaultAnimation: 'NormalIdle1' }),
        ]),
        node(
          'now',
          { at: [0, -288], size: [690, 128] },
          [sprite('card', { size: [690, 128] })],
          [
            node('box', { at: [-278, 2], size: [104, 104] }, [part(Sprite, { spriteFrame: cardBox.season })]),
            text('hint', '开赛季卡包，就能升级', { ...type.name, size: 26, align: 'left', at: [-212, 28] }),
            progressBar('progress', { width: 424, height: 42, progress: has / needs, at: [-2, -22] }),
            text('exp_label', `${has}/${needs}`, { ...type.number, size: 27, on: 'gold', at: [-2, -21] }),
            text('finish_all_text', '全部升满啦', { ...words, at: [-2, -21], active: false }),
            text('get_all_text', '礼物都领完啦', { ...words, at: [-2, -21], active: false }),
            text('activity_end_text', '这一季结束啦', { ...words, at: [-2, -21], active: false }),
            picture('level_ground', 'medal-gold', { at: [274, 2], size: [112, 112] }),
            text('level_label', String(level), { ...type.number, size: 46, on: 'gold', at: [274, 4] }),
          ],
        ),
        ribbon('title', '赛季通行', { at: [0, -80], width: 420 }),
        clock('clock', '已结束', { at: [0, -180] }),
        roundButton('close_btn', 'sign-back', { at: [-315, -62] }),
        helpButton('idear_btn', { at: [315, -62] }),
        ...heads(),
      ]),
      atFoot('foot', [
        picture('haze', 'round', { at: [0, 40], size: [722, 210] }, { tint: color.milk1 }),
        node('pay_btn_node', { at: [0, 84], active: !bought }, [], [payButton()]),
        node(
          'get_all_node',
          { at: [0, 84], active: bought },
          [],
          [button('get_all_btn', '全部领取', { size: 'L', width: 400 })],
        ),
      ]),
    ]),
    node('allMask', { size: [2400, 3200], active: false }, [part(BlockInput)]),
  ];
};

export default screen(
  'card_battlepass_view',
  {
    options: { destroyWhenClose: true },
    assets: { prefabs: prefabsOf('remote/-passcard/cardbattlepass/prefab', ['item', 'bgitem', 'bgitem2']) },
  },
  passParts(),
);
