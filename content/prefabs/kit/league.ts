// The page of the league, with tabs for the weekly ranking, the peak list (a ranking by all stars that a player has
// ever won) and the regional ranking.
import { BlockInput } from '#engine/components/BlockInput';
import { ProgressBar } from '#engine/components/ProgressBar';
import { SafeArea } from '#engine/components/SafeArea';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { Widget } from '#engine/components/Widget';
import { asset, componentOf, NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { ViewLayer } from '#framework/constants/FrameworkDefine';
import { color } from '#framework/constants/style';
import { GROUP_SIZE, placeX, ROAD_WIDTH, zoneArea } from '#league/road';
import { artOf } from './art';
import { backdrop, squares } from './backdrop';
import { button, helpButton, roundButton } from './buttons';
import { tabs } from './choices';
import { dropDown } from './dropDown';
import { find } from './find';
import { leagueParts, regionRows } from './leagueParts';
import { rows as list } from './lists';
import { chip } from './marks';
import { frame, icon, picture } from './picture';
import { art, atTop, fillHeight, type Ranked, rankRow, withRows } from './ranks';
import { text, type } from './text';
import { screen } from './view';

const medals = artOf('remote/-tabrank/main/textures/league');
const GRADES = [1, 2, 3, 4, 5, 6, 7, 8, 9, 10] as const;
type Grade = (typeof GRADES)[number];
const folder = 'remote/-tabrank/main/prefab';

export const LEAGUE_ROW = { height: 104, gap: 8 } as const;
const GRADE_NAMES = ['新芽', '绿枝', '四叶草', '雏菊', '郁金香', '玫瑰', '向日葵', '荷花', '花束', '花冠'];

export interface LeagueRow extends Ranked {
  /** 1: rises to the next grade. 2: stays. 3: falls. */
  readonly zone?: 1 | 2 | 3;
}

/** A player's row in the league. The player's own row can have an icon that says whether they rise, stay or fall. */
export function leagueRow(name: string, shown: LeagueRow = {}, place: NodeProps = {}): NodeDraft {
  const { zone = 2, line = ' ', ...rest } = shown;
  const made = rankRow(name, frame('res_0'), { ...rest, line }, place, [
    art.picture('stage', `treetop_${zone}`, { at: [-326, 34], active: Boolean(rest.mine && shown.zone) }),
    ...leagueParts(),
  ]);
  // Renames the label, because the class of the row looks for the name "honorLabel".
  Object.assign(find(made, 'level').data, { name: 'honorLabel' });
  return made;
}

/** The 12 players of the group, from the last place on the left to the first on the right. */
function road(mine: number, rising: number, falling: number): NodeDraft {
  const zones = [
    { name: 'up', words: '晋级', mark: 1, first: 1, last: rising },
    { name: 'keep', words: '保级', mark: 2, first: rising + 1, last: GROUP_SIZE - falling },
    { name: 'down', words: '降级', mark: 3, first: GROUP_SIZE - falling + 1, last: GROUP_SIZE },
  ] as const;
  const tints = { up: 0xb9ec8f, keep: 0xbfe4fb, down: 0xffc0b2 } as const;
  const fill = picture('bar', 'bar-fill', { anchor: [0, 0.5], at: [-ROAD_WIDTH / 2, 0], size: [ROAD_WIDTH, 8] });
  const places = Array.from({ length: GROUP_SIZE }, (_, i) => i + 1);
  const ordered = [...places.filter((place) => place !== mine), ...places.filter((place) => place === mine)];
  return node(
    'road',
    { at: [0, -14] },
    [],
    [
      picture('ground', 'round', { size: [ROAD_WIDTH + 52, 46] }, { tint: color.milk0 }),
      ...zones.map(({ name, words, mark, first, last }) => {
        const { x, width } = zoneArea(first, last);
        const own = first <= mine && mine <= last;
        return node(
          `${name}Root`,
          { active: first <= last },
          [],
          [
            picture(`${name}_bar`, 'round', { at: [x, 0], size: [width, 38] }, { tint: tints[name] }),
            text(`${name}_label`, words, {
              ...type.least,
              color: own ? color.ink9 : color.ink5,
              at: [x + (own ? 18 : 0), 40],
            }),
            art.picture(`${name}_arrow`, `treetop_${mark}`, { at: [x - 22, 40], scale: 0.72, active: own }),
          ],
        );
      }),
      node(
        'progress',
        { size: [ROAD_WIDTH, 8] },
        [part(ProgressBar, { barSprite: componentOf(fill, Sprite), totalLength: ROAD_WIDTH, progress: 0 })],
        [fill],
      ),
      node(
        'people',
        {},
        [],
        ordered.map((place) =>
          art.picture(`human${place}`, place === mine ? 'icon_message2' : 'icon_message1', {
            at: [placeX(place), place === mine ? 4 : 0],
          }),
        ),
      ),
    ],
  );
}

/** The player's own place. Visible above all rankings except the weekly one. */
const standing = (): NodeDraft =>
  node(
    'standing',
    { at: [0, -244], size: [726, 250], active: false },
    [],
    [
      picture('shine', 'glow', { at: [-216, 4], size: [300, 300] }, { tint: 0xfff3b8 }),
      medals.picture('peak_picture', 'grade_10', { at: [-216, 4] }),
      icon('home_picture', 150, { at: [-216, 4], active: false }, 'home'),
      text('standing_place', '还没上榜', { ...type.heading, at: [46, 20], width: 290 }),
      text('standing_hint', '', { ...type.hint, at: [46, -24], width: 300 }),
    ],
  );

/** An animated picture in the header. */
const figure = (name: 'cat' | 'star', place: NodeProps): NodeDraft =>
  node(name, place, [
    part(Skeleton, { data: asset('spine', `remote/-tabrank/main/spine/${name}`), defaultAnimation: 'daiji' }),
  ]);

const cheeringFriends = (y: number): NodeDraft => medals.picture('neighbours', 'neighbours', { at: [0, y] });

/** The panel in which the player selects a region: a province, and a city if the province has any. */
const regionPanel = (y: number): NodeDraft =>
  node(
    'selectRegionPanel',
    { at: [0, y], size: [686, 420], active: false },
    [],
    [
      cheeringFriends(-278),
      icon('region_map', 150, { at: [0, 236] }, 'map'),
      text('region_title', '你的家乡在哪里', { ...type.heading, at: [0, 128] }),
      text('region_hint', '只用来和老乡排名次，周一可以换', { ...type.hint, at: [0, 86] }),
      dropDown('city_dropdown', {
        row: regionRows.city,
        words: '城市',
        labelName: 'city_name',
        arrowName: 'city_arrow',
        at: [160, 0],
      }),
      dropDown('province_dropdown', {
        row: regionRows.province,
        words: '省份',
        labelName: 'province_name',
        arrowName: 'province_arrow',
        at: [-160, 0],
      }),
      button('confirm', '选好了', { size: 'L', width: 360, at: [0, -132] }),
    ],
  );

export interface LeagueShown {
  readonly grade?: Grade;
  readonly time?: string;
  readonly people?: readonly LeagueRow[];
  readonly me?: LeagueRow;
  /** One sentence about what the player needs for the next grade. */
  readonly goal?: string;
}

export function leaguePage(name: string, shown: LeagueShown = {}): NodeDraft {
  const { grade = 1, time = '02:13:45', people = [], me, goal = '收集星星，升到下一级' } = shown;
  const next = Math.min(10, grade + 1) as Grade;
  const stage = node(
    'stageContent',
    { at: [0, -244], size: [726, 250] },
    [],
    [
      road(me?.rank ?? 0, grade === 1 ? 6 : grade === 10 ? 0 : 3, grade === 1 ? 0 : grade === 10 ? 6 : 3),
      node(
        'stage01',
        { at: [-284, 4] },
        [],
        [
          medals.picture('medal', `grade_${grade}`, { scale: 0.84 }),
          text('stage1Label', GRADE_NAMES[grade - 1] ?? '', { ...type.name, at: [0, -92] }),
        ],
      ),
      node(
        'stage02',
        { at: [282, 10] },
        [],
        [
          picture('light', 'glow', { size: [270, 270] }, { tint: 0xfff3b8 }),
          medals.picture('next_medal', `grade_${next}`, { scale: 1.02 }),
          text('stage2Label', GRADE_NAMES[next - 1] ?? '', { ...type.name, color: color.coral7, at: [0, -102] }),
        ],
      ),
      text('goal_label', goal, { ...type.name, size: 26, at: [0, -72], width: 430 }),
    ],
  );
  const header = node(
    'header',
    { at: [0, 667], size: [750, 0] },
    [part(Widget, { top: 0, horizontalCenter: 0 })],
    [
      figure('star', { at: [148, -112], scale: 0.46 }),
      text('title', '花园联赛', { ...type.ribbon, size: 44, at: [0, -112] }),
      figure('cat', { at: [-144, -152], scale: 0.38 }),
      chip('countdown', time, { icon: 'clock', labelName: 'countdown1', at: [-274, -120], width: 166 }),
      helpButton('tip', { at: [322, -112], side: 64 }),
      roundButton('star_icon', 'gift', { at: [244, -112], side: 72, color: 'gold' }),
      stage,
      standing(),
      button('change_rank', '往期', { size: 'S', color: 'blue', width: 110, at: [290, -240], active: false }),
    ],
  );
  const chosen = tabs('today_tab_bg', ['本周', '巅峰榜', '地区榜'], { width: 222 });
  const LIST_TOP = 458;
  // Distance from the lower edge of the list to the lower edge of the safe area.
  const LIST_BOTTOM = 158;
  const size = [686, 1334 - LIST_TOP - LIST_BOTTOM] as const;
  const middle = 667 - LIST_TOP - size[1] / 2;
  const lines = people.map((each, i) =>
    leagueRow(`row_${i + 1}`, each, {
      at: [0, size[1] / 2 - (LEAGUE_ROW.height + LEAGUE_ROW.gap) * (i + 0.5) - 6],
    }),
  );
  const own = (which: string, place: NodeProps) => leagueRow(which, { ...me, mine: true }, place);
  const paper = picture('', 'card', { size: [726, 1000] });
  const children = [
    backdrop('back', medals.sprite('ground', { size: [750, 1334] })),
    squares(110),
    node(
      'safe_area',
      { size: [750, 1334] },
      [part(SafeArea)],
      [
        header,
        new NodeDraft(
          { name: 'paper', at: [0, -280], size: [726, 1000] },
          [...paper.parts, part(Widget, { top: LIST_TOP - 12, bottom: -60, horizontalCenter: 0 })],
          [],
        ),
        node(
          'tabs',
          { at: [0, 667 - LIST_TOP + 44], size: [660, 76] },
          [part(Widget, { top: LIST_TOP - 84, horizontalCenter: 0 })],
          [chosen],
        ),
        node(
          'sample',
          { at: [0, middle], size, active: lines.length > 0 },
          [part(Widget, { top: LIST_TOP, horizontalCenter: 0 })],
          lines,
        ),
        withRows(
          fillHeight(
            list('scroll_view', `${folder}/tab_rank_item`, { at: [0, middle], size, gap: LEAGUE_ROW.gap }),
            LIST_TOP,
            LIST_BOTTOM,
          ),
          [
            atTop(own('rank_item_myself_up', { at: [0, size[1] / 2 - 56], active: false }), 4),
            node(
              'own',
              { at: [0, -470 - middle], size: [750, 120] },
              [part(Widget, { bottom: 140 - LIST_BOTTOM, horizontalCenter: 0 })],
              [
                own('rank_item_myself_down', {
                  scale: 1.04,
                  active: people.length > 0 && !people.some(({ mine }) => mine),
                }),
              ],
            ),
          ],
        ),
        node(
          'nobody',
          { at: [0, middle + 130], active: false },
          [],
          [
            cheeringFriends(-380),
            icon('first_star', 130, { at: [0, 90] }, 'res_0'),
            text('empty', '', { ...type.body, width: 600 }),
          ],
        ),
        regionPanel(middle),
        // Comes after the nodes that the open list covers, so that the list is drawn above them.
        node(
          'region_lists',
          { at: [0, 667], size: [750, 0] },
          [part(Widget, { top: 0, horizontalCenter: 0 })],
          [
            dropDown('region_dropdown', {
              row: regionRows.list,
              rows: 3,
              arrowName: 'region_arrow',
              at: [-216, -240],
              touch: [280, 104],
              scale: 0.86,
              active: false,
            }),
          ],
        ),
      ],
    ),
    node('detailAwardRoot'),
    node('starNumRoot'),
    node('honorDropRoot'),
    node('screen', { size: [750, 1334], active: false }),
    node('mask', { size: [1500, 2400], active: false }, [part(BlockInput)]),
    icon('loading', 96, { active: false }, 'loading'),
  ];
  return screen(
    name,
    {
      // Opens on the layer below the tab bar, like the room.
      options: { showMask: false, hideWhenClickMask: false, viewLayer: ViewLayer.Root },
      assets: {
        prefabs: [asset('prefab', `${folder}/avatar`)],
        sprites: [
          ...(['icon_message1', 'icon_message2', 'treetop_1', 'treetop_2', 'treetop_3'] as const).map((each) =>
            art.frame(each),
          ),
          ...GRADES.map((each) => medals.frame(`grade_${each}`)),
        ],
      },
    },
    children,
  );
}
