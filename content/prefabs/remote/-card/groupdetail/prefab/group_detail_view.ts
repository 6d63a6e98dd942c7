import { atlasFrame } from '#engine/assets/formats';
import { BlockInput } from '#engine/components/BlockInput';
import { Layout, LayoutType, ResizeMode } from '#engine/components/Layout';
import { ScrollView } from '#engine/components/ScrollView';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { StencilMask } from '#engine/components/StencilMask';
import { AlignMode, Widget } from '#engine/components/Widget';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { CentredWidget } from '#framework/widgets/CentredWidget';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { QXTableView, TableViewFillDirection } from '#framework/widgets/QXTableView';
import { closeButton, roundButton } from '../../../../kit/buttons';
import { hollow, ribbon } from '../../../../kit/panels';
import { inline, picture } from '../../../../kit/picture';
import { text, type } from '../../../../kit/text';
import { STATUS_BAR_HEIGHT, screen } from '../../../../kit/view';
import { ground } from '../../cardmain/prefab/card_view';
import layers from './layers';

const FOLDER = 'remote/-card/groupdetail';
const page = (name: 'bg' | 'bg_history') => asset('spriteFrame', atlasFrame(`${FOLDER}/page`, name));
/** Size of the paper. It is larger than the area of the cards, so that it reaches below the last row. */
const PAPER_SIZE = [738, 1144] as const;
/** Size of the paper with the title on its upper edge. */
const PAGE_SIZE = [750, 1180] as const;
const LIST_SIZE = [702, 930] as const;

const list = node('list_content', { size: LIST_SIZE, anchor: [0.5, 1] });
const row = (
  name: string,
  gap: number,
  place: { readonly at: readonly [number, number] },
  children: readonly NodeDraft[] = [],
) =>
  node(
    name,
    { ...place, size: [10, 72] },
    [part(Layout, { type: LayoutType.Horizontal, resizeMode: ResizeMode.Container, spacingX: gap })],
    children,
  );

export interface Bundle {
  readonly icons: readonly NodeDraft[];
  readonly counts: readonly NodeDraft[];
}

const paper = (title: string, rewards: Bundle, shown: readonly NodeDraft[]): readonly NodeDraft[] => [
  node('bg', { size: PAPER_SIZE, at: [0, -26] }, [
    part(Sprite, { sizeMode: SpriteSize.Custom, spriteFrame: page('bg') }),
    part(BlockInput),
  ]),
  // Characters that fill the space of a third row of cards. Visible if the group has at most two rows.
  node('readers', { at: [0, -410], scale: 1 / 0.7, active: false }, [
    part(Sprite, {
      sizeMode: SpriteSize.Raw,
      spriteFrame: asset('spriteFrame', atlasFrame('remote/-card/cardmain/card_main_view', 'readers')),
    }),
  ]),
  hollow('reward_bg', { size: [520, 84], at: [0, 436] }),
  node(
    'reward_title',
    { at: [-172, 436], size: [140, 60] },
    [],
    [text('reward_label', '集齐奖励', { ...type.name, size: 25 })],
  ),
  node(
    'reward_container',
    { at: [78, 436], size: [300, 90] },
    [],
    [
      row('reward_icon_container', 34, { at: [0, 6] }, rewards.icons),
      row('reward_count_label_container', 34, { at: [0, -24] }, rewards.counts),
    ],
  ),
  inline('complete_container', 10, { at: [0, 436], active: false }, [
    picture('check', 'check'),
    text('complete_label', '奖励收下啦', { ...type.name, size: 26 }),
  ]),
  node(
    'prompt',
    { at: [0, 388], size: [520, 30], active: false },
    [],
    [
      text('prompt_chef', '完成小厨神的订单，可以得到这些卡片', { ...type.least, color: color.ink5, active: false }),
      text('prompt_entrust', '完成小枫的委托，可以得到这些卡片', { ...type.least, color: color.ink5, active: false }),
    ],
  ),
  node(
    'card_list',
    { size: LIST_SIZE, anchor: [0.5, 1], at: [0, 392] },
    [
      part(ScrollView, { content: list, horizontal: false, vertical: true }),
      part(QXTableView, { fillDirection: TableViewFillDirection.UpDown }),
    ],
    [
      node(
        'view',
        { size: LIST_SIZE, anchor: [0.5, 1] },
        [part(StencilMask), part(Widget, { top: 0, bottom: 0, left: 0, right: 0, mode: AlignMode.Always })],
        [list],
      ),
    ],
  ),
  ...shown,
  node('page_spine', { at: [0, -66], active: false }, [
    part(Skeleton, { data: asset('spine', `${FOLDER}/spine/page_spine`) }),
  ]),
  ribbon('title_ribbon', title, {
    at: [0, 530],
    width: 480,
    labelName: 'title',
    labelParts: [part(i18nLabel, { i18nKey: title })],
  }),
  roundButton('left_btn', 'sign-back', { at: [-312, 436] }),
  roundButton('right_btn', 'sign-next', { at: [312, 436] }),
  closeButton({ at: [326, 530] }, 'return'),
];

/** The page of an open card group. Example data sets its title, rewards and cards. */
export const openPage = (
  title = '卡组',
  rewards: Bundle = { icons: [], counts: [] },
  shown: readonly NodeDraft[] = [],
): readonly NodeDraft[] => [
  ground,
  node('page', { size: PAGE_SIZE }, [part(CentredWidget, { minTop: STATUS_BAR_HEIGHT })], paper(title, rewards, shown)),
];

const assets = {
  prefabs: Object.keys(layers).map((name) => asset('prefab', `${FOLDER}/prefab/${name}`)),
  sprites: [page('bg'), page('bg_history')],
};

export default screen('group_detail_view', { assets }, openPage());
