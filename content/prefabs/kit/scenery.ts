// The scenery of an event's page: pictures in the lower and upper corners of the screen.

import { EDGE_OVERLAP, SCENERY_SCALE, SIDE_OVERLAP } from '#content/art/measures';
import { Widget } from '#engine/components/Widget';
import { type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { sprite } from './picture';

type Edge = 'left' | 'right';

export interface Scenery {
  /** Atlas with the picture "low" for the lower corners, and "high" for the upper ones. */
  readonly art: { picture(name: string, shown: never, place: NodeProps): NodeDraft };
  /** Colour of the floor between the lower corners on wide screens. */
  readonly floor: number;
  readonly floorHeight?: number;
  /** Colour of the line along the upper edge of the floor. undefined if there is no line. */
  readonly edge?: number;
  readonly hangs?: boolean;
  /**
   * Stripes between the upper corners on wide screens, the lowest stripe first. Each `height` is measured from the
   * upper edge.
   */
  readonly ceiling?: readonly (readonly [tint: number, height: number])[];
}

/** Height of a floor with a line on top, and height of the line alone. */
const [FLOOR_HEIGHT, LINE_HEIGHT] = [58, 9];

const strip = (name: string, edge: 'top' | 'bottom', tint: number, height: number): NodeDraft => {
  const size = [750, height] as const;
  return node(name, { size }, [sprite('white', { size }, { tint }), part(Widget, { left: 0, right: 0, [edge]: 0 })]);
};

export function scenery({ art, floor, edge, hangs = true, ceiling = [], ...sizes }: Scenery): readonly NodeDraft[] {
  const { floorHeight = edge === undefined ? 52 : FLOOR_HEIGHT - LINE_HEIGHT } = sizes;
  const corner = (name: 'low' | 'high', side: Edge): NodeDraft =>
    node(
      `${name}_${side}`,
      { size: [2, 2] },
      [part(Widget, { [name === 'low' ? 'bottom' : 'top']: 0, [side]: 0 })],
      [
        art.picture('drawn', name as never, {
          anchor: name === 'low' ? [0, 0] : [0, 1],
          at: [
            (side === 'left' ? -1 : 1) * (1 + SIDE_OVERLAP / SCENERY_SCALE),
            (name === 'low' ? -1 : 1) * (1 + EDGE_OVERLAP / SCENERY_SCALE),
          ],
          scale: [(side === 'left' ? 1 : -1) / SCENERY_SCALE, 1 / SCENERY_SCALE],
        }),
      ],
    );
  return [
    node(
      'scenery',
      { size: [750, 1334] },
      [part(Widget, { left: 0, right: 0, top: 0, bottom: 0 })],
      [
        ...ceiling.map(([tint, height], i) => strip(`ceiling_${i}`, 'top', tint, height)),
        ...(edge === undefined ? [] : [strip('edge', 'bottom', edge, FLOOR_HEIGHT)]),
        strip('floor', 'bottom', floor, floorHeight),
        ...(hangs ? [corner('high', 'left'), corner('high', 'right')] : []),
        corner('low', 'left'),
        corner('low', 'right'),
      ],
    ),
  ];
}
