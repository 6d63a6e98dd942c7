import { Layout, LayoutType, ResizeMode } from '#engine/components/Layout';
import { asset, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { AssetHolder } from '#framework/views/AssetHolder';
import { lookUp } from '../../../../kit/cells';
import { card } from '../../../../kit/panels';
import { inline, picture } from '../../../../kit/picture';
import { text, type } from '../../../../kit/text';

const FOLDER = 'remote/-activity/-yearseve/exchange';
const SIZE = [680, 186] as const;

const row = node(
  'all',
  { size: SIZE },
  [],
  [
    card('paper', { size: SIZE }),
    text('title', '六畜兴旺', { ...type.name, at: [-310, 64], align: 'left' }),
    node('zodiac_layout', { at: [-152, -16] }, [
      part(Layout, { type: LayoutType.Horizontal, resizeMode: ResizeMode.Container }),
    ]),
    picture('arrow', 'sign-next', { at: [44, -16], size: [44, 44] }, { tint: color.wood5 }),
    inline('rewards', -8, { at: [200, -10] }, []),
  ],
);

/** A group of zodiac signs and the reward for it. */
export default node(
  'gorup_item',
  { size: SIZE },
  [
    lookUp([row]),
    part(AssetHolder, { prefabs: ['reward', 'zodiac'].map((name) => asset('prefab', `${FOLDER}/${name}`)) }),
  ],
  [row],
);
