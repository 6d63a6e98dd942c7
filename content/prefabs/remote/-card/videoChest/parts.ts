import { Sprite } from '#engine/components/Sprite';
import { type NodeDraft, node, part } from '#engine/prefab/builder';
import { priceButton } from '../../../kit/buttons';
import { cardArt, cardBox } from '../../../kit/cardScreens';
import { template } from '../../../kit/cards';
import { tag } from '../../../kit/marks';
import { icon, picture, sprite } from '../../../kit/picture';
import { text, type } from '../../../kit/text';

const OFFER_SIZE = [252, 392] as const;
export interface ChestLook {
  readonly season?: boolean;
  readonly pays?: 'video' | 'diamond';
  readonly amount?: string;
  readonly left?: boolean;
}

/** The texts of an offer. They are drawn in front of its picture and its button. */
export const chestText = ({ pays = 'video', amount = '40', left = true }: ChestLook = {}): readonly NodeDraft[] => [
  text('chest_number', '2', { ...type.amount, size: 44, at: [70, 6], active: false }),
  text('free', '免费', { ...type.name, size: 32, on: 'green', at: [20, -134], active: left && pays === 'video' }),
  text('value_number', amount, {
    ...type.number,
    size: 36,
    on: 'green',
    at: [20, -134],
    active: left && pays === 'diamond',
  }),
  text('sold_out', '明天再来', { ...type.name, size: 28, on: 'grey', at: [0, -134], active: !left }),
];

export const chestItem = ({ season = true, pays = 'video', left = true }: ChestLook = {}): readonly NodeDraft[] => {
  const buy = priceButton('buy_btn', '', { width: 196, at: [0, -140], color: left ? 'green' : 'grey' });
  return [
    node('ground', { size: OFFER_SIZE }, [sprite('card', { size: OFFER_SIZE })]),
    cardArt.picture('light', 'halo', { size: [250, 250], at: [0, 60] }),
    node('icon', { at: [0, 62], size: [148, 148] }, [
      part(Sprite, { spriteFrame: season ? cardBox.season : cardBox.main }),
    ]),
    picture('shade', 'shade', { at: [0, -14], size: [150, 26] }),
    text('chest_name', season ? '赛季卡片' : '成长卡片', { ...type.name, size: 27, at: [0, -52] }),
    tag('video_label', '本季', { width: 96, at: [-76, 166], active: season }),
    node(buy.data.name, buy.data, buy.parts, [
      icon('expend_icon', 52, { at: [-52, 6], active: left }, pays === 'video' ? 'icon_video' : 'res_2'),
    ]),
  ];
};

export default {
  chest_text: template('chest_text', OFFER_SIZE, chestText()),
  chest_item: template('chest_item', OFFER_SIZE, chestItem()),
};
