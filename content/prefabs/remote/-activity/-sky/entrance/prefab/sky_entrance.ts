import { node } from '#engine/prefab/builder';
import { fontSize } from '#framework/constants/style';
import { lookUp } from '../../../../../kit/cells';
import { raceCell } from '../../../../../kit/race';
import { skyArt as art, skyFigure } from '../../../../../kit/sky';
import { text, type } from '../../../../../kit/text';

const { data, children } = raceCell(
  'sky_entrance',
  skyFigure('small', 'entrance/spine/small', 'idle', { scale: 0.62 }),
  (place) => art.frame(`medal_${place}`),
);
const all = [
  ...children,
  node(
    'star',
    { at: [38, 40], active: false },
    [],
    [
      art.picture('rainbow', 'rainbow', { size: [58, 30] }),
      text('rainbow_time', '04:59', { ...type.amount, size: fontSize.least, at: [0, -18] }),
    ],
  ),
];

/** The cell of the balloon race in the order bar. During a rainbow, it also shows the remaining time of the rainbow. */
export default node('sky_entrance', data, [lookUp(all)], all);
