import { node } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { SingleRewardHeight } from '#tasks/TaskInterface';
import { press, touch } from '../../../../kit/buttons';
import { icon } from '../../../../kit/picture';
import { text, type } from '../../../../kit/text';

/** A reward of the order: its picture and its amount. */
export default node(
  'task_reward_icon',
  { size: [74, 36] },
  [],
  [
    icon('content', 42, { at: [-26, 1] }),
    text('count', '3', { ...type.number, size: 24, color: color.white, live: true, at: [15, 0] }),
    node('tap', { size: [74, SingleRewardHeight], ...touch }, [press()]),
  ],
);
