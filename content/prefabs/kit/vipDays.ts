// The window with the daily rewards of the VIP card. Players without the card also see its price.
import { ScrollView } from '#engine/components/ScrollView';
import { StencilMask } from '#engine/components/StencilMask';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { QXTableView, TableViewFillDirection } from '#framework/widgets/QXTableView';
import { priceButton } from './buttons';
import { chip } from './marks';
import { hollow } from './panels';
import { icon, sprite } from './picture';
import { within } from './place';
import { crossedOut } from './store';
import { text, type } from './text';
import { dialog } from './view';
import { DAY_SIZE } from './vipDay';

const WIDTH = 702;
const HEIGHT = 1070;
const LIST_SIZE = [DAY_SIZE[0], 640] as const;
/** Height of the area with the price. Players with the card don't see this area. */
const PRICE_HEIGHT = 112;

export function vipDays(name: string, owned: boolean, days: readonly NodeDraft[] = []): NodeDraft {
  const height = owned ? HEIGHT - PRICE_HEIGHT : HEIGHT;
  const at = within(WIDTH, height);
  const long = [LIST_SIZE[0], Math.max(LIST_SIZE[1], days.length * DAY_SIZE[1])] as const;
  const content = node(
    'content',
    { size: long, anchor: [0.5, 1], at: [0, LIST_SIZE[1] / 2] },
    [],
    days.map((day, i) =>
      node(day.data.name, { ...day.data, size: DAY_SIZE, at: [0, -DAY_SIZE[1] * (i + 0.5)] }, day.parts, day.children),
    ),
  );
  const view = node('view', { size: LIST_SIZE }, [part(StencilMask)], [content]);
  return dialog(
    name,
    {
      title: '贵宾日历',
      height,
      width: WIDTH,
      options: { showMask: true, destroyWhenClose: true },
      assets: { prefabs: [asset('prefab', 'remote/-views/store/vip_reward_item')] },
    },
    [
      hollow('head', { at: at(351, 156), size: [606, 132] }, [
        icon('crown', 96, { at: [-234, 4] }, 'icon_vip'),
        text('head_label', '每天来拿一份', { ...type.heading, align: 'left', at: [-164, 22] }),
        node(
          'time_layout',
          { at: [196, 24], active: owned },
          [],
          [chip('time', '24天6时', { width: 176, height: 44, icon: 'clock', words: true, labelName: 'time_text' })],
        ),
        text('head_hint', '漏掉的日子，看个视频补回来', { ...type.body, align: 'left', at: [-164, -24], width: 440 }),
      ]),
      node(
        'ScrollView',
        { size: LIST_SIZE, at: at(351, 556) },
        [
          part(ScrollView, { content, vertical: true, horizontal: false }),
          part(QXTableView, { fillDirection: TableViewFillDirection.UpDown }),
        ],
        [view],
      ),
      node(
        'sale',
        { at: at(351, 958), active: !owned },
        [],
        [
          priceButton('buy_btn', '￥30', { size: 'L', width: 360, labelName: 'price' }),
          crossedOut('old_price', '￥51', { size: 28, at: [246, 12] }),
          node(
            'discount',
            { at: [-246, 6], size: [104, 92] },
            [sprite('tag', { size: [104, 92] })],
            [text('discount_01', '6折\n超值', { ...type.name, size: 26, on: 'coral', at: [0, 4] })],
          ),
        ],
      ),
    ],
  );
}
