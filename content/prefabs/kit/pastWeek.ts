// Last week's ranking: the first three players on a podium, the next ones in groups below.
import { Button } from '#engine/components/Button';
import { Layout, LayoutType, ResizeMode } from '#engine/components/Layout';
import { Skeleton } from '#engine/components/Skeleton';
import { asset, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { AssetHolder } from '#framework/views/AssetHolder';
import { NodeHolder } from '#framework/views/NodeHolder';
import { artOf } from './art';
import { closeButton } from './buttons';
import { chip, tapHint } from './marks';
import { panel } from './panels';
import { icon, picture, sprite } from './picture';
import { face } from './ranks';
import { text, type } from './text';
import { named, screen } from './view';

const art = artOf('remote/-tabrank/pastrank/textures/past');
const folder = 'remote/-tabrank/main/prefab';
type Head = Parameters<typeof face>[0];

export interface Tier {
  readonly range?: string;
  readonly stars?: string;
  readonly heads?: readonly Head[];
}

const TIER_SIZE = [598, 118] as const;

/** A group of places such as "4-50", with the avatars of its first players and a number of stars. */
export function tier({ range = '4-50', stars = '0', heads = [] }: Tier = {}, place: NodeProps = {}): NodeDraft {
  const children = [
    text('listRangeLabel', range, { ...type.number, size: 30, align: 'left', at: [-270, 24], width: 190 }),
    icon('star', 36, { at: [-254, -20] }, 'res_0'),
    text('starNumLabel', stars, { ...type.number, size: 24, color: color.ink7, align: 'left', at: [-230, -20] }),
    node(
      'UserInfoRoot',
      { at: [100, 3], size: [370, 62] },
      [part(Layout, { type: LayoutType.Horizontal, resizeMode: ResizeMode.None, spacingX: -6 })],
      [
        ...heads.map((each, i) => node(`user_${i + 1}`, { size: [62, 62] }, [], [face(each, 62)])),
        ...(heads.length
          ? [node('others', { size: [62, 62] }, [], [art.picture('head_1', 'head_1', { size: [60, 60] })])]
          : []),
      ],
    ),
  ];
  return node(
    'level_RankContent',
    { ...place, size: TIER_SIZE },
    [
      sprite('card', { size: TIER_SIZE }),
      part(NodeHolder, { nodes: named(children) }),
      part(AssetHolder, {
        prefabs: [asset('prefab', `${folder}/avatar`), asset('prefab', `${folder}/pastrank/level_user`)],
        sprites: [art.frame('head_1')],
      }),
    ],
    children,
  );
}

export interface Winner {
  readonly name: string;
  readonly head: Head;
  readonly stars: string;
}

/** For places 1 to 3: x of the podium's step, its height, and the size of the avatar. */
const steps = [
  [0, 98, 104],
  [-150, 70, 88],
  [150, 54, 88],
] as const;

export function pastWeek(name: string, winners: readonly Winner[] = [], tiers: readonly Tier[] = []): NodeDraft {
  const stage = steps.flatMap(([x, rise, side], i) => {
    const who = winners[i];
    const n = i + 1;
    return [
      node(`head0${n}`, { at: [x, rise + side / 2 + 2], size: [side, side] }, [], who ? [face(who.head, side)] : []),
      text(`name0${n}`, who?.name ?? '', { ...type.player, size: 24, color: color.white, at: [x, -40], width: 146 }),
      node(
        `star0${n}`,
        { at: [x, -82] },
        [],
        [chip('stars', who?.stars ?? '0', { icon: 'res_0', labelName: `num0${n}`, width: 124, height: 38 })],
      ),
    ];
  });
  const crown = picture('crown', 'glow', { at: [0, 160], size: [430, 430] }, { tint: 0xffe79a });
  return screen(
    name,
    {
      options: { destroyWhenClose: true },
      assets: {
        prefabs: [asset('prefab', `${folder}/avatar`), asset('prefab', `${folder}/pastrank/level_RankContent`)],
        sprites: [art.frame('rank_title02'), art.frame('rank_title03')],
      },
    },
    [
      node('screen', { size: [2400, 3200] }, [part(Button)]),
      crown,
      node('top_spine', { at: [0, 150] }, [
        part(Skeleton, { data: asset('spine', 'remote/-tabrank/pastrank/spine/top'), defaultAnimation: 'in' }),
      ]),
      node('podium', { at: [0, 150] }, [], stage),
      picture('ribbon', 'ribbon', { at: [0, 474], size: [480, 118] }),
      art.picture('rank_title', 'rank_title02', { at: [0, 486] }),
      panel('panel', { at: [0, -236], size: [658, 476] }),
      node(
        'RankContentRoot',
        { at: [0, -234], size: [TIER_SIZE[0], 380] },
        [part(Layout, { type: LayoutType.Vertical, resizeMode: ResizeMode.None, spacingY: 14 })],
        tiers.map((each) => tier(each)),
      ),
      closeButton({ at: [306, -20] }, 'btn_close'),
      tapHint('点一下，接着玩', [0, -530]),
    ],
  );
}
