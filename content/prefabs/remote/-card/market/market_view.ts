import { Skeleton } from '#engine/components/Skeleton';
import { Widget } from '#engine/components/Widget';
import { asset, NodeDraft, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { QXTableView, TableViewFillDirection } from '#framework/widgets/QXTableView';
import { button, priceButton, roundButton } from '../../../kit/buttons';
import { atBottom, atTop, inSafeArea, prefabsOf, tallList, tallPaper } from '../../../kit/cardScreens';
import { COLUMN_WIDTH } from '../../../kit/cards';
import { cloth } from '../../../kit/ground';
import { bubble, tag } from '../../../kit/marks';
import { ribbon } from '../../../kit/panels';
import { clock } from '../../../kit/people';
import { inline, picture } from '../../../kit/picture';
import { crossedOut } from '../../../kit/store';
import { text, type } from '../../../kit/text';
import { screen } from '../../../kit/view';
import { CARD_PARTS } from './parts';

const FOLDER = 'remote/-card/market';
const spine = (name: string, plays: string) =>
  part(Skeleton, { data: asset('spine', `${FOLDER}/spine/${name}`), defaultAnimation: plays });

export interface MarketLook {
  readonly rows?: readonly NodeDraft[];
  readonly cards?: number;
  readonly groups?: number;
  readonly energy?: number;
  readonly price?: string;
  readonly before?: string;
  readonly closed?: boolean;
}

/** The number of selected cards, the groups that they complete, and the energy for these groups. */
const details = ({ cards = 0, groups = 0, energy = 0 }: MarketLook): readonly NodeDraft[] => {
  const words = { ...type.name, size: 25 };
  const amount = { ...words, color: color.coral7 };
  return [
    text('card_tips_label', '点卡片来挑，一次三张以内', { ...words, color: color.ink7, at: [0, 182], active: !cards }),
    inline(
      'select_label_layout',
      8,
      { at: [0, 182], active: cards > 0 },
      [
        text('Label1', '挑了', words),
        text('card_value_label', `${cards}张卡牌`, amount),
        text('Label2', '集齐', { ...words, active: groups > 0 }),
        text('card_group_label', `${groups}个卡组`, { ...amount, active: groups > 0 }),
        text('Label3', '得到', { ...words, active: energy > 0 }),
        text('card_reward_label', `${energy}体力`, { ...amount, active: energy > 0 }),
      ],
      690,
    ),
  ];
};

/** The button that buys the selected cards. The old price and the discount are visible only if the price is reduced. */
const buy = ({ cards = 0, price = '￥ 6', before }: MarketLook): NodeDraft => {
  const made = priceButton('buy_button', price, {
    size: 'L',
    width: 400,
    labelName: 'price_label',
    at: [0, 92],
    active: cards > 0,
  });
  const less = tag('zhekou', '6折', { at: [168, 50], width: 92, active: before !== undefined });
  return node(made.data.name, made.data, made.parts, [
    ...made.children,
    crossedOut('org_price', before ?? '￥ 10', {
      ...type.name,
      size: 26,
      on: 'green',
      at: [136, 6],
      active: before !== undefined,
    }),
    node(
      less.data.name,
      less.data,
      less.parts,
      less.children.map((label) => new NodeDraft({ ...label.data, name: 'zhekou_label' }, label.parts, label.children)),
    ),
  ]);
};

export const marketParts = (look: MarketLook = {}): readonly NodeDraft[] => {
  const { closed = false, rows = [] } = look;
  return [
    cloth(0xffc98f),
    inSafeArea([
      atTop('top', [
        node(
          'no_end_top',
          { active: !closed },
          [],
          [
            node('shop_spine', { at: [-192, -424], scale: 0.76 }, [spine('shop_spine', 'wait')]),
            // Code moves the speech bubble in from the right, to x = 90.
            node(
              'speech',
              { at: [84, -262] },
              [],
              [
                bubble('market_bg05', { width: 326, height: 128, at: [90, 0] }, [
                  picture('tail', 'tail', { at: [-161, 0], angle: -90 }),
                  text('market_words', '还差哪一张？\n都在我这儿呢', {
                    ...type.name,
                    size: 29,
                    at: [0, 43],
                    width: 290,
                    wraps: true,
                  }),
                ]),
              ],
            ),
          ],
        ),
        ribbon('title', '卡片小摊', { at: [0, -80], width: 420 }),
        roundButton('close_btn', 'sign-back', { at: [-315, -62] }),
        clock('clock', '收摊了', { at: [236, -160], active: !closed }),
      ]),
      tallPaper('paper', 410),
      tallList(
        'scroll',
        {
          width: COLUMN_WIDTH * 3,
          top: 434,
          bottom: 222,
          active: !closed,
          parts: [part(QXTableView, { fillDirection: TableViewFillDirection.UpDown })],
        },
        rows,
      ),
      atBottom('foot', [
        node(
          'label_layout',
          { active: !closed },
          [],
          [picture('counter', 'card', { size: [738, 430], at: [0, 18] }), ...details(look)],
        ),
        button('select_btn', '帮我挑', { size: 'L', width: 400, at: [0, 92], active: !closed && !look.cards }),
        buy(look),
      ]),
      node(
        'end_layer',
        { at: [0, -60], active: closed },
        [part(Widget, { verticalCenter: -60 })],
        [
          node('CardMarket', { at: [40, -180] }, [spine('CardMarket', 'Close2')]),
          text('end_label', '小摊收好啦，下一季再来', { ...type.heading, at: [0, -260], width: 600 }),
        ],
      ),
    ]),
  ];
};

/** The market that sells single cards on the last days of a season. */
export default screen(
  'market_view',
  {
    options: { destroyWhenClose: true },
    assets: { prefabs: [...prefabsOf(FOLDER, ['market_row', 'card_click']), ...CARD_PARTS] },
  },
  marketParts(),
);
