// The page on which the player chooses one of three groups for a ranking. A button draws three groups at random.
import { Opacity } from '#engine/components/Opacity';
import { SafeArea } from '#engine/components/SafeArea';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { asset, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { AssetHolder } from '#framework/views/AssetHolder';
import { NodeHolder } from '#framework/views/NodeHolder';
import { artOf } from './art';
import { backdrop, squares } from './backdrop';
import { button, press } from './buttons';
import { ribbon } from './panels';
import { picture } from './picture';
import { text, type } from './text';
import { named, screen } from './view';

const cards = artOf('remote/-passCard/-mainPassCard/groupSelect/textures/groupSelectAtlas');
const art = artOf('remote/-passCard/-mainPassCard/groupSelect/textures/choice');
const folder = 'remote/-passCard/-mainPassCard/groupSelect/prefab';
const UNSELECTED_SCALE = 0.9;
const CARD_SIZE = [236, 344] as const;

type Sign = `sign_${'01' | '02' | '03' | '04' | '05' | '06' | '07' | '08' | '09' | '10' | '11' | '12'}`;

export interface GroupCard {
  readonly sign?: Sign;
  readonly name?: string;
  readonly chosen?: boolean;
}

/** The card of a group. Code flips the node "animNode" to show another group. */
export function groupCard(
  { sign = 'sign_01', name = '', chosen = false }: GroupCard = {},
  place: NodeProps = {},
): NodeDraft {
  const children = [
    node(
      'rank_select',
      { active: chosen },
      [],
      [
        picture('light', 'glow', { size: [470, 560] }, { tint: 0xfff3b8 }),
        art.picture('frame', 'chosen', { size: [CARD_SIZE[0] + 34, CARD_SIZE[1] + 34], at: [0, 2] }),
      ],
    ),
    node(
      'animNode',
      { size: CARD_SIZE },
      [],
      [
        art.picture('face', 'face', { size: CARD_SIZE }),
        art.picture('wreath', 'wreath', { at: [0, 10], scale: 1.04 }),
        cards.picture('title', 'rank_grpuptext01', { at: [0, 134], scale: 0.9 }),
        node('sign', { at: [0, 12], size: [136, 136] }, [cards.sprite(sign, { size: [136, 136] })]),
        text('name', name, { ...type.name, size: 24, color: color.ink7, at: [0, -122], width: 196 }),
      ],
    ),
    picture('check', 'check', { at: [98, 150], scale: 1.9, active: chosen }),
    node('btn', { size: CARD_SIZE }, [press()]),
  ];
  return node(
    'rank_group_card',
    { ...place, size: CARD_SIZE },
    [part(NodeHolder, { nodes: named(children) }), part(AssetHolder, { atlas: [cards.atlas] })],
    children,
  );
}

const petals = [
  [-320, 330, 20, 1],
  [-250, 60, -40, 0.8],
  [322, 250, 60, 1.1],
  [270, -250, 10, 0.9],
  [-330, -260, 80, 1],
  [40, 380, -20, 0.7],
  [-120, -330, 150, 0.8],
  [340, -20, -70, 0.7],
];

export function groupChoice(name: string, shown: readonly GroupCard[] = []): NodeDraft {
  const children = [
    backdrop('back', art.sprite('ground', { size: [750, 1334] })),
    squares(110),
    node('rays', { at: [0, 40], size: [1700, 1700] }, [
      part(Sprite, { spriteFrame: asset('spriteFrame', 'gameassets/common-5/rays/spriteFrame') }),
      part(Opacity, { opacity: 130 }),
    ]),
    ...petals.map(([x = 0, y = 0, angle = 0, scale = 1], i) =>
      art.picture(`petal_${i + 1}`, 'petal', { at: [x, y], angle, scale }),
    ),
    node(
      'safe_area',
      { size: [750, 1334] },
      [part(SafeArea)],
      [
        node('header', { at: [0, 520] }, [], [ribbon('title', '选一个花园', { width: 460 })]),
        node('host', { at: [0, 176], scale: 1.36 }, [
          part(Skeleton, { data: asset('spine', 'gameassets/tasknpcspine-4/NPC1'), defaultAnimation: 'NormalIdle1' }),
        ]),
        picture('table', 'shade', { at: [0, -214], size: [780, 90] }),
        node(
          'group_container',
          { at: [0, -10], size: [726, CARD_SIZE[1]] },
          [],
          // The middle card comes last, so that it is drawn above the others.
          [0, 2, 1].flatMap((i) => {
            const card = shown[i];
            const place: NodeProps = {
              at: [(i - 1) * 240, card?.chosen ? 6 : -8],
              scale: card?.chosen ? 1 : UNSELECTED_SCALE,
            };
            return card ? [groupCard(card, place)] : [];
          }),
        ),
        text('group_rule_text', '同一个花园的三十位邻居，一起比到季末', {
          ...type.name,
          on: 'coral',
          color: color.white,
          at: [0, -300],
          width: 680,
        }),
        text('result_text', '欢迎来到你的花园', {
          ...type.heading,
          size: 40,
          on: 'coral',
          color: color.white,
          at: [0, -310],
          active: false,
        }),
        node(
          'btn_container',
          { at: [0, -440] },
          [],
          [
            button('change_btn', '换一换', { width: 200, color: 'blue', at: [-192, 0] }),
            button('sure_btn', '就选它', { size: 'L', width: 360, at: [110, 0] }),
          ],
        ),
        node(
          'close_place',
          { at: [0, -440] },
          [],
          [button('close_btn', '出发', { size: 'L', width: 360, active: false })],
        ),
      ],
    ),
  ];
  return screen(
    name,
    { options: { destroyWhenClose: true }, assets: { prefabs: [asset('prefab', `${folder}/rank_group_card`)] } },
    children,
  );
}
