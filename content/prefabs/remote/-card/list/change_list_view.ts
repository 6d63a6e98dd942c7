import { ScrollView } from '#engine/components/ScrollView';
import { StencilMask } from '#engine/components/StencilMask';
import { type NodeDraft, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { QXTableView, TableViewFillDirection } from '#framework/widgets/QXTableView';
import { press } from '../../../kit/buttons';
import { cardArt, prefabsOf } from '../../../kit/cardScreens';
import { card } from '../../../kit/panels';
import { sprite } from '../../../kit/picture';
import { within } from '../../../kit/place';
import { text, type } from '../../../kit/text';
import { dialog } from '../../../kit/view';
import { GIFT_ROW_SIZE } from './list_tag';

const HEIGHT = 1060;
const at = within(702, HEIGHT);
const TAB_SIZE = [220, 76] as const;
const LIST_SIZE = [GIFT_ROW_SIZE[0], 800] as const;

const tab = (name: string, words: string, x: number, chosen: boolean): NodeDraft =>
  node(
    name,
    { at: at(x, 142), size: TAB_SIZE, touch: [TAB_SIZE[0], 88] },
    [sprite('tab-off', { size: TAB_SIZE }), press()],
    [
      text('label', words, { ...type.name, color: color.wood9, at: [0, -8] }),
      node(
        'selected',
        { size: TAB_SIZE, active: chosen },
        [sprite('tab-on', { size: TAB_SIZE })],
        [text('selected_label', words, { ...type.name, color: color.coral7, at: [0, -4] })],
      ),
    ],
  );

const table = (name: string, shown: readonly NodeDraft[], active: boolean): NodeDraft => {
  const list = node('list_content', { size: LIST_SIZE, anchor: [0.5, 1] }, [], shown);
  return node(
    name,
    { size: LIST_SIZE, anchor: [0.5, 1], at: at(351, 196), active },
    [
      part(ScrollView, { content: list, horizontal: false, vertical: true }),
      part(QXTableView, { fillDirection: TableViewFillDirection.UpDown }),
    ],
    [node('view', { size: LIST_SIZE, anchor: [0.5, 1] }, [part(StencilMask)], [list])],
  );
};

/** Cards that the player has sent to friends, and cards received from them. */
export const exchangeView = (
  given: readonly NodeDraft[] = [],
  received: readonly NodeDraft[] = [],
  second = false,
): NodeDraft =>
  dialog(
    'change_list_view',
    {
      title: '送卡记录',
      height: HEIGHT,
      width: 702,
      assets: { prefabs: prefabsOf('remote/-card/list', ['list_tag']) },
    },
    [
      tab('give_list_btn', '我送的', 156, !second),
      tab('get_list_btn', '收到的', 372, second),
      card('paper', { size: [654, 848], at: at(351, 600) }),
      table('give_scroll_view', given, !second),
      table('get_scroll_view', received, second),
      node(
        'no_record_node',
        { at: at(351, 590), active: false },
        [],
        [
          cardArt.picture('friend', 'swappers', { at: [0, 84], scale: 1.1 }),
          text('no_record_label', '这里还空着呢', { ...type.heading, at: [0, -50] }),
          text('no_record_hint', '多出来的卡片，可以和朋友互相送', { ...type.body, at: [0, -98] }),
        ],
      ),
    ],
  );

export default exchangeView();
