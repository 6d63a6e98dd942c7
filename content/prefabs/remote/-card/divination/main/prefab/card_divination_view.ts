// The page of card wishes: a crystal ball with the wished card, a table with three spare cards, and a button.
import { Opacity } from '#engine/components/Opacity';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { AlignMode, Widget } from '#engine/components/Widget';
import { asset, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import type { AssetRef } from '#engine/prefab/PrefabData';
import { color } from '#framework/constants/style';
import { artOf } from '../../../../../kit/art';
import { button, helpButton, press, roundButton } from '../../../../../kit/buttons';
import { atBottom, atTop, inSafeArea } from '../../../../../kit/cardScreens';
import { CARD_BACK, CARD_CONTENT, type CardLook, cardBackPieces, cardPieces } from '../../../../../kit/cards';
import { ribbon } from '../../../../../kit/panels';
import { frame, picture, sprite } from '../../../../../kit/picture';
import { text, type } from '../../../../../kit/text';
import { screen } from '../../../../../kit/view';

const FOLDER = 'remote/-card/divination/main';
const tent = artOf(`${FOLDER}/wish_tent`);
const wished = artOf(`${FOLDER}/card_common`);
const figure = (name: string, plays?: string) =>
  part(Skeleton, { data: asset('spine', `${FOLDER}/spine/${name}`), ...(plays && { defaultAnimation: plays }) });

const FULL_SCREEN_SIZE = [1600, 2400] as const;
const SLOT_X = [-214, 0, 214] as const;
const SLOT_SCALE = 0.67;
/**
 * `parent` is the height of the table's parent node above the lower edge of the safe area. In this node, the table is
 * at y = `low`, or at y = `high` while the player selects spare cards.
 */
export const TABLE = { parent: 1240, low: -906, high: -198 } as const;

export interface WishLook {
  /** Rarity of the wished card: 0 for one or two stars, 1 for three or four, 2 for five. */
  readonly target?: 0 | 1 | 2;
  readonly materials?: readonly CardLook[];
  readonly luck?: number;
  /** True while the player selects spare cards. The table is then higher. */
  readonly raised?: boolean;
}

const backdrop = (): readonly NodeDraft[] => [
  tent.picture('night', 'night', { size: FULL_SCREEN_SIZE }),
  tent.picture('stars', 'stars', { size: FULL_SCREEN_SIZE }, [], { tiled: true }),
];

/** A spare card on the table. Code turns it and moves it into the ball. */
function material(index: number, look: CardLook | undefined): NodeDraft {
  const front = node(
    'positive',
    { size: [202, 294] },
    [],
    [
      ...cardPieces.ground(look),
      cardPieces.icon(look),
      cardPieces.name(look, SLOT_SCALE),
      cardPieces.index(look, SLOT_SCALE),
      cardPieces.pips(look),
    ],
  );
  const behind = node('back', { size: [202, 294], scale: [0, 1] }, [], [cardBackPieces.back(look)]);
  const x = SLOT_X[index] ?? 0;
  return node(
    `card_temp_container0${index + 1}`,
    { at: [x, 0], size: [202, 294], scale: SLOT_SCALE },
    [],
    [behind, front],
  );
}

/** The player's luck. At 100, the wish is granted for sure. */
const luckMeter = (luck: number, shown: NodeProps): NodeDraft =>
  node(
    'progress',
    { at: [0, -249], ...shown },
    [],
    [
      picture('luck_ground', 'chip', { size: [472, 58] }),
      picture('track', 'bar-track', { at: [22, 0], size: [232, 34] }),
      node('real_progress', { at: [22, 0], size: [224, 26] }, [
        part(Sprite, { spriteFrame: frame('bar-fill'), fillX: luck / 100 }),
      ]),
      text('luck_label', '幸运', { ...type.name, size: 25, color: color.white, at: [-138, 0] }),
      tent.picture('moon', 'moon', { at: [-216, 2], scale: 0.86 }),
      text('luck_num', `${luck}%`, { ...type.number, size: 28, color: color.white, at: [184, 0] }),
    ],
  );

/** A curtain at the side of the screen. */
const drape = (name: string, side: 1 | -1): NodeDraft =>
  node(name, { at: [-240 * side, 0], size: [270, 900], scale: [side, 1] }, [
    part(Sprite, { spriteFrame: tent.frame('drape') }),
    part(Widget, { top: 0, bottom: 0, ...(side > 0 ? { left: -24 } : { right: -24 }), mode: AlignMode.Always }),
  ]);

const spot = (name: string, at: readonly [number, number], angle = 0): NodeDraft => node(name, { at, angle });

const sphere = (target: WishLook['target'], shown: NodeProps): NodeDraft => {
  const chosen = target !== undefined;
  const side = { size: [240, 84] } as const;
  return node(
    'sphere',
    { at: [0, 65], ...shown },
    [],
    [
      picture('light', 'glow', { size: [760, 760] }, { tint: 0xe8c8ff, additive: true }),
      node('circle_spine', { scale: 1.36 }, [figure('circle_spine', chosen ? 'CardIn' : undefined)]),
      node(
        'card',
        { at: [0, 8] },
        [],
        [
          node('card_body', { scale: 0.78, active: chosen }, [
            part(Sprite, {
              sizeMode: SpriteSize.Raw,
              ...(chosen && { spriteFrame: wished.frame(`card_common_${target}`) }),
            }),
          ]),
          node(
            'select_card',
            { ...side, touch: [280, 300] },
            [
              part(Sprite, {
                sizeMode: SpriteSize.Custom,
                ...(!chosen && { spriteFrame: wished.frame('button02') }),
              }),
              press(),
            ],
            [text('select_label', '想要哪张', { ...type.name, size: 30, on: 'gold', at: [0, 6], active: !chosen })],
          ),
        ],
      ),
      node('shining', { size: FULL_SCREEN_SIZE }, [
        sprite('white', { size: FULL_SCREEN_SIZE }),
        part(Opacity, { opacity: 0 }),
      ]),
    ],
  );
};

export const wishParts = ({
  target,
  materials = [],
  luck = 0,
  raised = false,
}: WishLook = {}): readonly NodeDraft[] => {
  const slots = SLOT_X.map((x, i) =>
    node(
      `mat0${i + 1}`,
      { at: [x, 0] },
      [],
      [tent.picture(`btnBG0${i + 1}`, 'mat', {}, []), node(`put0${i + 1}`, { size: [164, 224] }, [press()])],
    ),
  );
  const cards = SLOT_X.map((_, i) => material(i, materials[i]));
  const away = { active: !raised };
  return [
    ...backdrop(),
    node(
      'curtain_spine',
      { size: [750, 900], at: [0, 217], ...away },
      [part(Widget, { left: 0, right: 0, top: 0, bottom: 400 })],
      [drape('drape_left', 1), drape('drape_right', -1)],
    ),
    atTop('edge', [
      node('eave', { at: [0, -50], size: [1600, 104], ...away }, [
        part(Sprite, { spriteFrame: tent.frame('eave'), tiled: true }),
      ]),
    ]),
    inSafeArea([
      // This node fills the safe area, except for the lowest 400 units.
      node(
        'middle',
        { size: [750, 934], at: [0, 200] },
        [part(Widget, { top: 0, bottom: 400, mode: AlignMode.Always })],
        [sphere(target, away), luckMeter(luck, away)],
      ),
      atTop('upper', [
        node('title', { at: [0, -92], ...away }, [], [ribbon('title_ribbon', '许个愿吧', { width: 420 })]),
      ]),
      atBottom('lower', [
        node(
          'table_layer',
          { at: [0, TABLE.parent] },
          [],
          [
            node(
              'table',
              { at: [0, raised ? TABLE.high : TABLE.low] },
              [],
              [
                tent.picture('table_top', 'table', { at: [0, -60], size: [860, 420] }),
                node('mat_content', { at: [0, 10] }, [], slots),
              ],
            ),
          ],
        ),
        node('mat_selected_cardtemps', { at: [0, 344], active: materials.length > 0 && !raised }, [], cards),
        button('go_btn', '许愿', { size: 'L', width: 360, at: [0, 96], ...away }),
      ]),
      node(
        'btn',
        { size: [750, 1334], ...away },
        [part(Widget, { left: 0, right: 0, top: 0, bottom: 0, mode: AlignMode.Always })],
        [
          atTop('corners', [
            roundButton('return_btn', 'sign-back', { at: [-315, -62] }),
            helpButton('rule', { at: [315, -62] }),
            roundButton('record_btn', 'book', { color: 'gold', at: [315, -160], side: 80 }),
          ]),
        ],
      ),
    ]),
    // Two positions for each spare card on its way into the ball.
    node(
      'ways',
      { at: [0, 40] },
      [],
      [
        spot('body01', [-230, -60], 0),
        spot('body02', [0, -110], 0),
        spot('body03', [230, -60], 0),
        spot('mergeTargetNode01', [-130, 130], 0),
        spot('mergeTargetNode02', [0, 90], 0),
        spot('mergeTargetNode03', [130, 130], 0),
      ],
    ),
  ];
};

/** Pictures that code finds by name. */
const assets = {
  atlas: [CARD_CONTENT, CARD_BACK, `${FOLDER}/card_common`].map((path) => asset('spriteAtlas', path)),
  sprites: (['card_common_0', 'card_common_1', 'card_common_2', 'button02'] as const).map(
    (name): AssetRef => wished.frame(name),
  ),
};

export default screen('card_divination_view', { assets }, wishParts());
