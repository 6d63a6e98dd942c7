import { Opacity } from '#engine/components/Opacity';
import { ScrollView } from '#engine/components/ScrollView';
import { StencilMask } from '#engine/components/StencilMask';
import { type NodeDraft, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { lookUp } from '../../../../kit/cells';
import { chip } from '../../../../kit/marks';
import { icon, picture } from '../../../../kit/picture';
import type { Spot } from '../../../../kit/place';
import { spaceArt as art, planetArt } from '../../../../kit/space';
import { text, type } from '../../../../kit/text';

/** Size of the map's scroll view. It is high, so that the path continues behind the title and the buttons. */
const VIEW_SIZE = [750, 1700] as const;
const PLANET_COUNT = 16;
const [STEP, FOOT] = [216, 640] as const;
const HEIGHT = FOOT + (PLANET_COUNT - 1) * STEP + 720;
/** Colours of the light around the planets. */
const LIGHT_COLORS = [0x8c5573, 0x4f778c, 0x8c7b43] as const;
/** x positions of the planets. They repeat every four planets, so that the path winds. */
const PLANET_X = [-196, 30, 204, -20] as const;

const planetAt = (i: number): Spot => [PLANET_X[i % 4] ?? 0, FOOT + i * STEP - HEIGHT / 2];
const between = (i: number, share: number): Spot => {
  const [[x, y], [toX, toY]] = [planetAt(i), planetAt(i + 1)];
  return [x + (toX - x) * share, y + (toY - y) * share];
};
const all = Array.from({ length: PLANET_COUNT }, (_, i) => i);
const ways = all.slice(1).map((i) => i - 1);

const gift = (i: number, at: Spot): NodeDraft =>
  node(`gift_${i + 1}`, { at, size: [88, 88] }, [art.sprite('bubble', { size: [88, 88] })], [icon('icon', 60)]);

const content = node(
  'content',
  { size: [VIEW_SIZE[0], HEIGHT], anchor: [0.5, 1], at: [0, VIEW_SIZE[1] / 2] },
  [],
  [
    node(
      'way',
      { at: [0, -HEIGHT / 2] },
      [],
      [
        node(
          'lights',
          {},
          [],
          all.map((i) =>
            picture(
              `light_${i}`,
              'glow',
              { at: planetAt(i), size: [380, 380] },
              { tint: LIGHT_COLORS[i % 3] ?? LIGHT_COLORS[0], additive: true },
            ),
          ),
        ),
        node(
          'dots',
          {},
          [],
          ways.flatMap((i) =>
            [0.2, 0.32, 0.44, 0.56, 0.68, 0.8].map((share, k) =>
              picture(`dot_${i}_${k}`, 'disc', { at: between(i, share), size: [14, 14] }, { tint: 0xe4d9ff }),
            ),
          ),
        ),
        node(
          'planets',
          {},
          [],
          all.map((i) =>
            node(
              `planet_${i + 1}`,
              { at: planetAt(i) },
              [planetArt.sprite(String(i) as '0')],
              [
                text('number', String(i + 1), {
                  ...type.number,
                  size: 28,
                  on: 'amount',
                  color: color.white,
                  at: [0, -62],
                }),
              ],
            ),
          ),
        ),
        node(
          'awards',
          {},
          [],
          ways.flatMap((i) => [0.35, 0.65].map((share, k) => gift(i * 2 + k, between(i, share)))),
        ),
        node(
          'current',
          { active: false },
          [part(Opacity)],
          [
            chip('unlock_one', '新星球，到啦', { words: true, width: 190, height: 44 }),
            chip('unlock_all', '所有星球都到过啦', { words: true, width: 240, height: 44, active: false }),
          ],
        ),
        node('ship', { at: planetAt(0) }),
        node(
          'addOne',
          { active: false },
          [part(Opacity)],
          [icon('gain_icon', 64, { at: [-34, 0] }), text('gain', '+20', { ...type.amount, size: 40, at: [34, 0] })],
        ),
      ],
    ),
  ],
);
// The visible area. It is wider than the page, so that the light around the planets is visible on wide screens.
const seen = { kind: 'rect', x: -800, y: -VIEW_SIZE[1] / 2, width: 1600, height: VIEW_SIZE[1] } as const;
const view = node('view', { size: VIEW_SIZE }, [part(StencilMask, { shapes: [seen] })], [content]);
const children = [node('map', { size: VIEW_SIZE, at: [0, -20] }, [part(ScrollView, { content })], [view])];

/** The map of the space race, with planets and the rewards between them. */
export default node('page_travel', { size: [750, 960] }, [lookUp(children)], children);
