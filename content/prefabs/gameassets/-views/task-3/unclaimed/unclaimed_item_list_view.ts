import { BlockInput } from '#engine/components/BlockInput';
import { ScrollView } from '#engine/components/ScrollView';
import { StencilMask } from '#engine/components/StencilMask';
import { asset, node, part } from '#engine/prefab/builder';
import { ViewAnimation } from '#framework/constants/FrameworkDefine';
import { color } from '#framework/constants/style';
import { List } from '#framework/widgets/List';
import { press, touch } from '../../../../kit/buttons';
import { countDot } from '../../../../kit/marks';
import { picture, sprite } from '../../../../kit/picture';
import { viewParts } from '../../../../kit/view';

const WIDTH = 120;
/** Height of the header, and height of the whole list without rows. */
const [HEAD, EMPTY] = [52, 70];
const top = { anchor: [0.5, 1] } as const;
const rows = [112, 350] as const;

const list = node('list', { ...top, size: rows }, [
  part(List, { itemPrefab: asset('prefab', 'gameassets/-views/task-3/unclaimed/unclaimed_item') }),
]);
const view = node('view', { ...top, size: rows }, [], [list]);
const scroll = node('scroll', { ...top, size: rows }, [part(ScrollView, { content: list })], [view]);
const paper = { ...top, size: [WIDTH, EMPTY] } as const;

const children = [
  node('scroll_bg', paper, [sprite('card', paper), part(BlockInput)]),
  node('scroll_mask', { ...top, at: [0, -HEAD], size: [WIDTH, 0] }, [part(StencilMask)], [scroll]),
  node(
    'bg_top',
    { ...touch, at: [0, -HEAD / 2], size: [WIDTH, HEAD] },
    [press()],
    [picture('fold', 'sign-back', { size: [40, 40], angle: -90 }, { tint: color.milk4 })],
  ),
  countDot('count_dot', '3', { at: [WIDTH / 2 - 8, -8] }, 'count'),
];

/** The list of received items. */
export default node(
  'unclaimed_item_list_view',
  { ...top, size: [WIDTH, EMPTY] },
  viewParts(children, { options: { maskOpacity: 0, viewAnimation: ViewAnimation.Pop } }),
  children,
);
