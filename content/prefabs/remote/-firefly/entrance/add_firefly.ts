import { Opacity } from '#engine/components/Opacity';
import { node, part } from '#engine/prefab/builder';
import { lookUp } from '../../../kit/cells';
import { forest as art } from '../../../kit/fireflies';
import { inline } from '../../../kit/picture';
import { text, type } from '../../../kit/text';

const children = [
  inline('gain', 2, {}, [
    text('words', '+1', { ...type.number, size: 34, on: 'gold' }),
    art.picture('thing', 'firefly', { size: [46, 40] }),
  ]),
];

/** "+1" and a firefly. Shown when the player has caught a firefly for their team. */
export default node('add_firefly', {}, [part(Opacity), lookUp(children)], children);
