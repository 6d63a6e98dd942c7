import { Layout, LayoutType } from '#engine/components/Layout';
import { asset, node, part } from '#engine/prefab/builder';
import { AssetHolder } from '#framework/views/AssetHolder';
import { press } from '../../../../kit/buttons';
import { lookUp } from '../../../../kit/cells';
import { panel } from '../../../../kit/panels';
import { text, type } from '../../../../kit/text';

const SIZE = [620, 560] as const;

const children = [
  node('click_other_button', { size: [1600, 2600] }, [press()]),
  node(
    'free_box',
    { size: SIZE },
    [],
    [
      panel('paper', { size: SIZE }),
      text('told', '选一位你喜欢的生肖', { ...type.name, at: [0, 222] }),
      node('zodiac_layout', { size: [540, 394], at: [0, -32] }, [
        part(Layout, { type: LayoutType.Grid, spacingX: 12, spacingY: 8 }),
      ]),
    ],
  ),
];

/** The panel in which the player chooses a zodiac sign for a pack. */
export default node(
  'zodiac_free_box',
  {},
  [lookUp(children), part(AssetHolder, { prefabs: [asset('prefab', 'remote/-activity/-yearseve/exchange/zodiac')] })],
  children,
);
