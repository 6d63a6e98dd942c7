import { node } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { clip, clipPlayer, fade, faded, move } from '../../../../kit/clips';

const spots = [
  [-34, 30],
  [36, 12],
  [-26, -30],
] as const;
const tracks = spots.flatMap((_spot, index) => {
  const at = 0.2 + index * 0.6;
  const path = `spark_${index + 1}`;
  return [move(path, 'scale', [at, 0, 'sineOut'], [at + 0.3, 1, 'sineIn'], [at + 0.6, 0]), fade(path, [0, 255])];
});

/** Sparkles in front of a producer whose stock currently doesn't decrease when it drops an item. */
export default node(
  'workshop_board_front',
  {},
  [clipPlayer([clip('twinkle', 2.2, tracks, true)], true)],
  spots.map((at, index) =>
    faded(`spark_${index + 1}`, 'spark', { at, scale: 0 }, index % 2 ? color.gold3 : color.white),
  ),
);
