import { ProgressBar } from '#engine/components/ProgressBar';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { asset, componentOf, type NodeDraft, node, part } from '#engine/prefab/builder';
import type { AssetRef } from '#engine/prefab/PrefabData';
import { color, fontSize } from '#framework/constants/style';
import { AssetHolder } from '#framework/views/AssetHolder';
import { NodeHolder } from '#framework/views/NodeHolder';
import { artOf } from './art';
import { press } from './buttons';
import { clock } from './people';
import { picture, sprite } from './picture';
import { text, type } from './text';
import { named } from './view';

const art = artOf('remote/-passCard/trail/textures/pass');
const CARD_SIZE = [148, 96] as const;
const BAR_WIDTH = 112;

export interface PassEntrance {
  readonly spine: string;
  readonly plays: string;
  /** Name of the node with the animation, by which code finds it. */
  readonly figure: string;
  readonly counts?: boolean;
  /** Pictures of the pass's points, for the animation that moves them to the cell. */
  readonly points?: readonly AssetRef[];
}

/**
 * The player's progress in a pass: a bar with the points, and the level. The level is above the right end of the bar
 * ('above') or at its left end ('before').
 */
export function passGauge(
  width: number,
  [x, y]: readonly [x: number, y: number] = [0, 0],
  level: 'above' | 'before' = 'above',
): readonly NodeDraft[] {
  const fill = picture('bar$UITransform', 'bar-fill', {
    anchor: [0, 0.5],
    at: [4 - width / 2, 0],
    size: [width - 8, 20],
  });
  const isAbove = level === 'above';
  const [left, up] = isAbove ? [x + width / 2 - 14, y + 44] : [x - width / 2 + 4, y];
  const badge = [
    art.picture('main_level_bg', 'bloom', { at: [left, up], scale: isAbove ? 0.62 : 0.54 }),
    text('level$Label', '1', { ...type.number, size: isAbove ? 24 : 21, color: color.gold9, at: [left, up + 2] }),
  ];
  return [
    node(
      'main$ProgressBar|UITransform',
      { at: [x, y], size: [width, 28] },
      [
        sprite('bar-track', { size: [width, 28] }),
        part(ProgressBar, { barSprite: componentOf(fill, Sprite), totalLength: width - 8, progress: 0.4 }),
      ],
      [fill],
    ),
    text('progress$Label', '14/34', {
      ...type.number,
      size: fontSize.least,
      on: 'gold',
      at: [isAbove ? x : x + 12, y],
    }),
    ...badge,
  ];
}

/** The cell of a pass in the order bar: the animation, the level and the progress to the next one. */
export function passEntrance(name: string, { spine, plays, figure, counts = true, points }: PassEntrance): NodeDraft {
  const children = [
    node('bg', { size: CARD_SIZE }, [sprite('card', { size: CARD_SIZE })]),
    node(figure, { at: [-30, 26], scale: 0.86 }, [
      part(Skeleton, { data: asset('spine', spine), defaultAnimation: plays }),
    ]),
    ...passGauge(BAR_WIDTH, [0, -22]),
    clock('clock', '已结束', { at: [0, 76], scale: 0.92, active: counts }),
    node('click_btn', { size: CARD_SIZE, touch: [CARD_SIZE[0], 140] }, [press()]),
    // The area that a tutorial highlights. It includes the animation and the clock.
    node('guid_huangguang', { at: [0, 25], size: [CARD_SIZE[0], CARD_SIZE[1] + 50] }),
  ];
  const held = points ? [part(AssetHolder, { sprites: points })] : [];
  return node(name, { size: CARD_SIZE }, [part(NodeHolder, { nodes: named(children) }), ...held], children);
}
