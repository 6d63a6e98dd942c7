// A row in the list of sent and received cards. It has texts and buttons for all cases, such as "not claimed yet". Code
// shows those that apply.
import { type NodeDraft, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { button } from '../../../kit/buttons';
import { type CardLook, template } from '../../../kit/cards';
import { icon, picture } from '../../../kit/picture';
import { singleCard } from '../../../kit/singleCard';
import { text, type } from '../../../kit/text';

export const GIFT_ROW_SIZE = [622, 120] as const;
const PAPER_SIZE = [622, 112] as const;

export interface GiftLook {
  readonly card?: CardLook;
  readonly title?: string;
  readonly season?: string;
  readonly friend?: readonly [name: string, level: string];
  readonly state?: 'waiting' | 'over' | 'sent' | 'received';
}

export const giftRow = (look: GiftLook = {}): readonly NodeDraft[] => {
  const { card, title = '[1-1]卡组', season, friend = ['朋友', '12'], state = 'waiting' } = look;
  const claimed = state === 'sent' || state === 'received';
  const words = { ...type.name, size: 23 };
  return [
    picture('ground', 'card', { size: PAPER_SIZE }),
    singleCard('single_card_view', card, { at: [-258, 4], scale: 0.32 }),
    text('card_name', title, { ...type.name, size: 25, align: 'left', at: [-212, 24], width: 250 }),
    node(
      'match',
      { at: [-212, -20], active: season !== undefined },
      [],
      [
        text('match_name', season ?? '赛季', { ...type.least, color: color.ink5, align: 'left', width: 190 }, [
          part(i18nLabel, { i18nKey: season ?? '赛季' }),
        ]),
      ],
    ),
    node(
      'main',
      { at: [-212, -20], active: season === undefined },
      [],
      [text('main_name', '成长画册', { ...type.least, color: color.ink5, align: 'left' })],
    ),
    picture('mask', 'inset', { at: [178, 3], size: [248, 92], active: claimed }),
    node(
      'player_layout',
      { at: [178, 20], active: claimed },
      [],
      [
        picture('level_ground', 'level', { at: [-92, -16], size: [52, 52] }),
        text('level', friend[1], { ...type.number, size: 22, on: 'blue', at: [-92, -14] }),
        text('name', friend[0], { ...type.player, size: 24, align: 'left', at: [-58, 0], width: 122 }),
      ],
    ),
    icon('sended', 40, { at: [270, 4], active: state === 'sent' }, 'check'),
    text('received_text', '领走啦', {
      ...words,
      color: color.mint7,
      align: 'left',
      at: [120, -16],
      active: state === 'sent',
    }),
    icon('received', 50, { at: [266, 4], active: state === 'received' }, 'gift'),
    text('send_text', '送给你的', {
      ...words,
      color: color.coral7,
      align: 'left',
      at: [120, -16],
      active: state === 'received',
    }),
    text('no_received', '还没人领', { ...words, color: color.ink5, at: [96, 2], active: !claimed }),
    button('give_btn', '再分享', { color: 'blue', size: 'S', width: 128, at: [228, 4], active: state === 'waiting' }),
    text('match_over', '已经结束', { ...words, color: color.ink5, at: [226, 2], active: state === 'over' }),
  ];
};

export default template('list_tag', GIFT_ROW_SIZE, giftRow());
