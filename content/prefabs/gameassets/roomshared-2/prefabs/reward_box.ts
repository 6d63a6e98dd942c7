import { Label } from '#engine/components/Label';
import { Sprite } from '#engine/components/Sprite';
import { componentOf, node, part } from '#engine/prefab/builder';
import { BuildRewardItem } from '#rooms/build/BuildRewardItem';
import { frame, icon, picture } from '../../../kit/picture';
import { text, type } from '../../../kit/text';

const paper = picture('paper', 'step-under', { at: [0, -48], size: [78, 94] });
/** The second picture is visible if the box has two rewards. */
const images = ['image', 'image_2'].map((name) => icon(name, 56, { at: [0, -54] }, 'gift'));
const counts = ['count', 'count_2'].map((name) =>
  text(name, 'x50', { ...type.number, size: 24, on: 'amount', at: [0, -74] }),
);

/** A reward box on the progress bar of a room. */
export default node(
  'reward_box',
  { size: [88, 106] },
  [
    part(BuildRewardItem, {
      images: images.map((image) => componentOf(image, Sprite)),
      rewardBg: componentOf(paper, Sprite),
      countLabels: counts.map((count) => componentOf(count, Label)),
      resSpriteFrames: [frame('step-over'), frame('step-under'), frame('step-over'), frame('step-under')],
      nextFrame: frame('step-next'),
    }),
  ],
  [paper, ...images, ...counts],
);
