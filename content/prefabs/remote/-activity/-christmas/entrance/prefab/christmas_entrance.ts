import { atlasFrame } from '#engine/assets/formats';
import { Skeleton } from '#engine/components/Skeleton';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { fontSize } from '#framework/constants/style';
import { AssetHolder } from '#framework/views/AssetHolder';
import { lookUp } from '../../../../../kit/cells';
import { eventCell } from '../../../../../kit/event';
import { picture } from '../../../../../kit/picture';
import { text, type } from '../../../../../kit/text';

const die = part(Skeleton, {
  data: asset('spine', 'remote/-activity/-christmas/entrance/spine/die'),
  defaultAnimation: 'idle1',
});
const cell = eventCell('christmas_entrance', { shows: node('mainSpine', { at: [-30, 0], scale: 0.9 }, [die]) });

/** Position of the gift, the loading sign and the medal, beside the die. */
const MATCH_PLACE = { at: [32, 6] as const };
const isDot = ({ data }: NodeDraft) => data.name === 'reddot';
const children: readonly NodeDraft[] = [
  ...cell.children.filter((each) => !isDot(each)),
  text('collect_max', '满了', { ...type.name, size: fontSize.least, on: 'gold', at: [0, -28], active: false }),
  // Only a picture, because the whole cell is a button.
  picture('start_btn_icon', 'btn-green-s', { at: [30, 4], size: [78, 46], active: false }, {}, [
    text('go', '出发', { ...type.name, size: fontSize.least, on: 'green', at: [0, 3] }),
  ]),
  picture('giftNode', 'gift', { ...MATCH_PLACE, size: [56, 56], active: false }),
  picture('waitNode', 'loading', { ...MATCH_PLACE, size: [46, 46], active: false }),
  picture('rankNode', 'medal-gold', { ...MATCH_PLACE, size: [56, 56], active: false }, {}, [
    text('rank', '1', { ...type.number, size: 30, on: 'gold', at: [0, 2] }),
  ]),
  // The number of dice comes last, so that it is drawn above everything else.
  ...cell.children.filter(isDot),
];
const flake = asset('spriteFrame', atlasFrame('gameassets/-views/task-3/textures/task_texture', 'icon_snowflake'));

/** The cell of the dice trip in the order bar. It shows the number of dice and, during a match, the player's place. */
export default node(
  'christmas_entrance',
  cell.data,
  [lookUp(children), part(AssetHolder, { sprites: [flake] })],
  children,
);
