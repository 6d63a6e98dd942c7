import { RedDotType } from '#common/redDots/RedDotType';
import { atlasFrame } from '#engine/assets/formats';
import { ScrollView } from '#engine/components/ScrollView';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { StencilMask } from '#engine/components/StencilMask';
import { AlignMode, Widget } from '#engine/components/Widget';
import { asset, componentOf, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { ViewLayer } from '#framework/constants/FrameworkDefine';
import { color, space } from '#framework/constants/style';
import type { AtlasFrames } from '#framework/generated/AtlasFrames';
import { QXTableView, TableViewFillDirection } from '#framework/widgets/QXTableView';
import { SelectGroup } from '#framework/widgets/SelectGroup';
import { SelectNode } from '#framework/widgets/SelectNode';
import { backdrop } from '../../../../kit/backdrop';
import { progressBar } from '../../../../kit/bars';
import { helpButton, press } from '../../../../kit/buttons';
import { inSafeArea } from '../../../../kit/cardScreens';
import { cloth } from '../../../../kit/ground';
import { chip, dotFor } from '../../../../kit/marks';
import { tray } from '../../../../kit/panels';
import { icon, picture } from '../../../../kit/picture';
import { text, type } from '../../../../kit/text';
import { screen } from '../../../../kit/view';
import layers from './layers';

const FOLDER = 'remote/-card/cardmain';
const ART = `${FOLDER}/card_main_view`;
type ArtFrame = AtlasFrames[typeof ART];
const frame = (name: ArtFrame) => asset('spriteFrame', atlasFrame(ART, name));
const art = (name: string, shown: ArtFrame, place: NodeProps = {}): NodeDraft =>
  node(name, place, [
    part(Sprite, { sizeMode: place.size ? SpriteSize.Custom : SpriteSize.Raw, spriteFrame: frame(shown) }),
  ]);

/** Position of the selected album. The page shows the albums as vinyl records. */
const SELECTED_PLACE = { at: [64, 384] } as const;
const SMALL_PLACE = { at: [-186, 312], scale: 0.5 } as const;

const TAB_SIZE = [236, 76] as const;
/** A tab whose title is a picture. */
function tab(
  name: string,
  x: number,
  chosen: boolean,
  titles: readonly [normal: string, selected: string],
  names: readonly [string, string],
  own?: NodeDraft,
): NodeDraft {
  const side = (selected: boolean): NodeDraft => {
    const title =
      (selected && own) ||
      art(titles[selected ? 1 : 0], selected ? 'title_main_select' : 'title_main_normal', {
        at: [0, selected ? -2 : -6],
      });
    return node(
      names[selected ? 1 : 0],
      { size: TAB_SIZE, active: selected === chosen },
      [part(Sprite, { sizeMode: SpriteSize.Custom, spriteFrame: frame(selected ? 'tab_select' : 'tab_normal') })],
      [title],
    );
  };
  const [on, off] = [side(true), side(false)];
  return node(
    name,
    { at: [x, 0], size: TAB_SIZE, touch: [TAB_SIZE[0], space.touch] },
    [press(), part(SelectNode, { mSelected: on, mUnSelected: off, mIsSelected: chosen })],
    [off, on],
  );
}

/** The tabs for the season's album and the main album. `title` is the picture with the title of the season's tab. */
const selector = (title?: NodeDraft): NodeDraft => {
  const season = tab(
    'match_select',
    -118,
    true,
    ['match_title_normal', 'match_title_select'],
    ['match_normal', 'match_selected'],
    title,
  );
  const main = tab('main_select', 118, false, ['main_title_normal', 'main_title_select'], ['tab_normal', 'tab_select']);
  return node(
    'select_group',
    { at: [-104, 152], size: [472, 76] },
    [
      part(SelectGroup, {
        mSelectNodes: [season, main].map((each) => componentOf(each, SelectNode)),
        mSelectedIndex: 0,
      }),
    ],
    [
      season,
      main,
      // Two conditions decide if a red dot is visible. The page shows or hides these parent nodes, and the red dots in
      // them show or hide themselves.
      node('match_reddot', { at: [-12, 22] }, [], [dotFor([RedDotType.CardMatchReward])]),
      node('main_reddot', { at: [224, 22] }, [], [dotFor([RedDotType.CardMainReward])]),
    ],
  );
};

/** Size of the list below the tabs. Code adapts its height to the screen. */
const LIST_SIZE = [702, 664] as const;
const list = node('list_content', { size: LIST_SIZE, anchor: [0.5, 1], at: [0, 0] });
const table = node(
  'group_table_view',
  { size: LIST_SIZE, anchor: [0.5, 1], at: [0, 108] },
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
);

const bar = progressBar('progress_bar', { width: 330, height: 34, progress: 0.4, at: [-30, 0] });
const pass = picture('progress_container', 'pill', { at: [0, 228], size: [470, 66] }, {}, [
  icon('pass_icon', 66, { at: [-212, 3] }, 'cards'),
  bar,
  text('progress_text', '120/300', { ...type.number, size: 22, on: 'gold', at: [-30, 1] }),
  text('pass_complete', '已经全部完成', { ...type.least, size: 22, at: [-30, 0], active: false }),
  node('pass_click', { size: [470, 66], touch: [470, space.touch] }, [press()]),
  icon('reward_icon', 66, { at: [196, 3] }, 'gift'),
  text('reward_num', '2', { ...type.amount, size: 24, at: [216, -18] }),
]);

export interface SeasonArt {
  readonly centre?: NodeDraft;
  readonly left?: NodeDraft;
  readonly title?: NodeDraft;
}

/** The upper half of the page: a record player with a vinyl record for each of the two albums. */
const player = (records: SeasonArt = {}): readonly NodeDraft[] => [
  tray('player', { size: [714, 312], at: [0, 372] }),
  picture('turntable', 'disc', { at: SELECTED_PLACE.at, size: [318, 318] }, { tint: color.wood7 }),
  picture('rest', 'disc', { at: SMALL_PLACE.at, size: [164, 164] }, { tint: color.wood7 }),
  records.left ?? art('record_main', 'record_main', SMALL_PLACE),
  records.centre ?? art('record_match', 'record_main', SELECTED_PLACE),
  node('left_record_btn', { at: SMALL_PLACE.at, size: [150, 150] }, [press()]),
  node('center_record_btn', { at: SELECTED_PLACE.at, size: [290, 290] }, [press()]),
  node('pointer', { at: [246, 484], angle: -36 }, [
    part(Skeleton, { data: asset('spine', `${FOLDER}/spine/pointer`), defaultAnimation: 'idle' }),
  ]),
  node(
    'time_container',
    { at: [-184, 478], size: [164, 44] },
    [],
    [chip('time', '12天 08时', { icon: 'clock', width: 164, labelName: 'countdown_label', words: true })],
  ),
  text('match_over_prompt', '下一季正在路上', {
    ...type.body,
    size: 22,
    color: color.wood9,
    at: [-184, 478],
    width: 176,
    active: false,
  }),
  helpButton('introduce_btn', { at: [238, 304], side: 64 }),
];

const assets = {
  prefabs: Object.keys(layers).map((name) => asset('prefab', `${FOLDER}/prefab/${name}`)),
  atlas: [asset('spriteAtlas', ART)],
  sprites: (['record_main', 'tab_select', 'tab_single_select'] as const).map(frame),
};

/** The album between the status bar and the tab bar. `shown` is example data for the list. */
export const album = (season: SeasonArt = {}, shown: readonly NodeDraft[] = []): NodeDraft =>
  node(
    'content',
    { at: [0, 30] },
    // On high screens the list grows, while the record player keeps its distance from the top.
    [part(Widget, { top: 637, horizontalCenter: 0 })],
    [
      ...player(season),
      picture('page', 'card', { size: [730, 1300], anchor: [0.5, 1], at: [0, 122] }),
      // Characters who fill the space below a short list on high screens.
      art('readers', 'readers', { at: [0, -664], scale: 1 / 0.7 }),
      selector(season.title),
      pass,
      table,
      ...shown,
      node('mask', { size: [750, 1334], active: false }),
    ],
  );
export const ground = cloth(0xa9e2d3);

export default screen(
  'card_view',
  { options: { showMask: false, hideWhenClickMask: false, viewLayer: ViewLayer.Root }, assets },
  [backdrop('ground'), ground, inSafeArea([album()])],
);
