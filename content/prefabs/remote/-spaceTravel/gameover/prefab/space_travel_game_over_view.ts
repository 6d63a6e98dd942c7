import { Layout, LayoutType, ResizeMode } from '#engine/components/Layout';
import { node, part } from '#engine/prefab/builder';
import { helpButton } from '../../../../kit/buttons';
import { hollow } from '../../../../kit/panels';
import { picture } from '../../../../kit/picture';
import { within } from '../../../../kit/place';
import { spaceArt as art, planetArt, spaceFigure } from '../../../../kit/space';
import { text, type } from '../../../../kit/text';
import { dialog } from '../../../../kit/view';

const HEIGHT = 840;
const at = within(630, HEIGHT);
const count = (name: string, words: string, x: number) =>
  node(
    `${name}_card`,
    { at: at(x, 420), size: [250, 110] },
    [],
    [
      picture(`${name}_ground`, 'want', { size: [250, 110] }),
      text(name, '3', { ...type.number, size: 48, at: [0, 14] }),
      text(`${name}_words`, words, { ...type.body, size: 22, at: [0, -32] }),
    ],
  );

/** The summary of an event run: the number of reached planets, and the medals from the races. */
export default dialog(
  'space_travel_game_over_view',
  {
    title: '星际快递',
    height: HEIGHT,
    options: { destroyWhenClose: true },
    button: { name: 'ok_btn', label: '好的' },
    assets: { sprites: ([1, 2, 3, 4, 5] as const).map((place) => art.frame(`medal_${place}`)) },
  },
  [
    hollow('stage', { at: at(315, 220), size: [534, 260] }, [
      art.picture('sky', 'vista', { size: [518, 244] }),
      planetArt.picture('planet_1', '1', { at: [-182, 22], scale: 0.86 }),
      planetArt.picture('planet_2', '5', { at: [186, 46], scale: 0.66 }),
      planetArt.picture('planet_3', '2', { at: [120, -62], scale: 0.5 }),
      art.picture('pad', 'pad', { at: [0, -66], scale: 1.1 }),
      spaceFigure('ship', 'ship', 'idle5', { at: [0, -70], scale: 1.1 }, 'White'),
    ]),
    count('space_count', '到过的星球', 182),
    count('competition_count', '比赛场次', 448),
    node(
      'medal',
      { at: at(315, 576), size: [500, 158] },
      [
        part(Layout, {
          type: LayoutType.Grid,
          resizeMode: ResizeMode.Container,
          columns: 10,
          spacingX: 4,
          spacingY: 4,
        }),
      ],
      [node('medal_child', { size: [46, 50] }, [art.sprite('medal_1', { size: [46, 50] })])],
    ),
    helpButton('rule_btn', { at: at(70, 60) }),
  ],
);
