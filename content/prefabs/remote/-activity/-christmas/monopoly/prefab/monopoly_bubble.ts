import { Skeleton } from '#engine/components/Skeleton';
import { asset, node, part } from '#engine/prefab/builder';
import { artOf } from '../../../../../kit/art';
import { lookUp } from '../../../../../kit/cells';
import { chip } from '../../../../../kit/marks';

const FOLDER = 'remote/-activity/-christmas/monopoly';
const art = artOf(`${FOLDER}/textures/trip`);
const children = [
  node(
    'container',
    { at: [0, 48] },
    [],
    [
      art.picture('award', 'award_110'),
      art.picture('bubble', 'globe'),
      node('spine', { active: false }, [part(Skeleton, { data: asset('spine', `${FOLDER}/spine/bubble`) })]),
    ],
  ),
  chip('countdown', '12:30', { width: 104, scale: 0.88, labelName: 'countdown_label', active: false }),
];

/** A reward in a glass ball, above a field of the board. */
export default node('monopoly_bubble', { size: [100, 100] }, [lookUp(children)], children);
