import { asset, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import type { AtlasFrames } from '#framework/generated/AtlasFrames';
import { AssetHolder } from '#framework/views/AssetHolder';
import { button, press, priceButton, touch } from './buttons';
import { lookUp } from './cells';
import { chip, redDot, tag } from './marks';
import { card, cell } from './panels';
import { type Frame, icon, inline, picture } from './picture';
import { within } from './place';
import { oldPrice, PACKS, type Pack, packPicture, type Stage, sheetPicture, stage, TITLES } from './store';
import { text, type } from './text';

const PACK_SIZE = [700, 264] as const;
const at = within(...PACK_SIZE);

/** A reward in its cell. Code finds "goods", "glow", "num_label" (the amount) and a red dot by name. */
export function goodsCell(shown: Frame | NodeDraft, amount: string, place: NodeProps = {}, side = 92): NodeDraft {
  const picturePart = typeof shown === 'string' ? icon('goods', side * 0.8, { at: [0, 4] }, shown) : shown;
  const children = [
    picture('glow', 'glow', { size: [side * 1.5, side * 1.5], active: false }),
    cell('ground', { size: [side, side] }),
    picturePart,
    text('num_label', amount, { ...type.amount, size: Math.round(side * 0.27), at: [0, 14 - side / 2] }),
    text('signalNode', '', { ...type.amount, size: Math.round(side * 0.27), active: false }),
    redDot('redDotNode', { at: [side / 2 - 8, side / 2 - 8], active: false }),
  ];
  return node('gift_box_goods', { ...touch, ...place, size: [side, side] }, [press(), lookUp(children)], children);
}

export interface PackOptions extends Omit<NodeProps, 'size'> {
  readonly pack: Pack;
  readonly title: Exclude<AtlasFrames[typeof TITLES], `UI_${string}`>;
  readonly price: string;
  readonly old: string;
  readonly discount: string;
  readonly left: string;
  readonly time: string;
  readonly goods: readonly (readonly [shown: Frame, amount: string])[];
}

/**
 * A pack in a list: its picture, contents, price and remaining time. `ground` is the coloured background of the
 * picture.
 */
export function packCell(name: string, ground: Stage, options: PackOptions): NodeDraft {
  const { pack, title, price, old, discount, left, time, goods, ...place } = options;
  const children = [
    card('card', { size: PACK_SIZE }),
    stage('stage', ground, { size: [236, 218], at: at(136, 128) }),
    packPicture('pack_img', pack, 0.92, { at: at(136, 126) }),
    tag('dis_bg', discount, { width: 88, at: at(58, 34) }),
    node('card_name', { at: at(274, 42) }, [], [sheetPicture('card_name_sprite', TITLES, title, { anchor: [0, 0.5] })]),
    chip('count_down_bg', time, {
      width: 158,
      height: 36,
      icon: 'clock',
      labelName: 'count_down',
      at: at(600, 42),
      active: Boolean(time),
    }),
    inline(
      'goodsLayer',
      10,
      { at: at(276, 114), anchor: [0, 0.5] },
      goods.map(([shown, amount]) => goodsCell(shown, amount, {}, 86)),
      408,
    ),
    text('count_bg', '剩余', { ...type.least, color: color.ink5, align: 'left', at: at(280, 214) }),
    text('buy_count', left, { ...type.number, size: 22, color: color.ink5, align: 'left', at: at(328, 213) }),
    oldPrice(old, { at: at(446, 212) }, 25),
    priceButton('buyBtn', price, { width: 176, labelName: 'priceLabel', at: at(590, 208) }),
    button('buied_btn', '已购买', { color: 'grey', width: 176, at: at(590, 208), active: false }),
  ];
  const content = node('disNode', { size: PACK_SIZE }, [], children);
  return node(
    name,
    { ...place, size: PACK_SIZE },
    [
      lookUp([content]),
      part(AssetHolder, {
        prefabs: ['gift_box_goods', 'pop_info_window'].map((name) =>
          asset('prefab', `remote/-views/giftpack/parts/${name}`),
        ),
        atlas: [PACKS, TITLES].map((sheet) => asset('spriteAtlas', sheet)),
      }),
    ],
    [content],
  );
}
