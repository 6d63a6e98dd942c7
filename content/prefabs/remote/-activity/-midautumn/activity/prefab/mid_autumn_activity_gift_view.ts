import { Skeleton } from '#engine/components/Skeleton';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { artOf } from '../../../../../kit/art';
import { priceButton } from '../../../../../kit/buttons';
import { card, hollow } from '../../../../../kit/panels';
import { clock } from '../../../../../kit/people';
import { icon, inline } from '../../../../../kit/picture';
import { within } from '../../../../../kit/place';
import { crossedOut } from '../../../../../kit/store';
import { text, type } from '../../../../../kit/text';
import { dialog } from '../../../../../kit/view';

const FOLDER = 'remote/-activity/-midautumn/activity';
const art = artOf(`${FOLDER}/textures/texture`);
const HEIGHT = 836;
const at = within(630, HEIGHT);
const PACK_SIZE = [256, 400] as const;

const goods = (place: number, shown: 'res_2' | 'res_1', amount: string): NodeDraft =>
  node(
    `goods_${place}`,
    { size: [108, 124] },
    [],
    [icon('icon', 92, { at: [0, 14] }, shown), text('value', amount, { ...type.amount, size: 30, at: [0, -40] })],
  );

const pack = (name: string, price: string, instead: string, x: number): NodeDraft =>
  card(name, { at: at(x, 540), size: PACK_SIZE }, [
    inline('gift_root', 4, { at: [0, 92] }, [goods(0, 'res_2', '×94'), goods(1, 'res_1', '×30')]),
    inline('worth', 8, { at: [0, -36] }, [
      text('told', '单买要', { ...type.body, size: 24 }),
      crossedOut('org_price', instead, { size: 26 }),
    ]),
    priceButton('buy_btn', price, { width: 210, at: [0, -120] }),
  ]);

/** The offer of two packs, of which the player can buy one. */
export default dialog(
  'mid_autumn_activity_gift_view',
  { title: '灯火礼盒', height: HEIGHT, options: { destroyWhenClose: true } },
  [
    hollow('stage', { at: at(315, 190), size: [534, 210] }, [
      node('cat', { at: [-170, -94], scale: 0.84 }, [
        part(Skeleton, { data: asset('spine', `${FOLDER}/spine/cat`), defaultAnimation: 'idle1' }),
      ]),
      art.picture('moon', 'smallicon_8', { at: [10, 12], scale: 2 }),
      icon('present', 124, { at: [170, 4] }, 'gift'),
    ]),
    clock('timer', '已结束', { at: at(315, 298) }),
    pack('pack_0', '￥6', '￥10', 175),
    pack('pack_1', '￥12', '￥20', 455),
    text('hint', '两份里选一份', { ...type.body, size: 24, at: at(315, 768) }),
  ],
);
