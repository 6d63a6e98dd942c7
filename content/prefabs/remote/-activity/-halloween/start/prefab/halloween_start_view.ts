import { artOf } from '../../../../../kit/art';
import { eventWindow } from '../../../../../kit/event';

const art = artOf('remote/-activity/-halloween/activity/textures/halloween_activity');

export default eventWindow('halloween_start_view', {
  title: '彩罐派对',
  stage: [
    art.picture('lights', 'lights_low', { at: [0, 86], scale: 0.72 }),
    art.picture('pot', 'pot', { at: [0, -8] }),
    art.picture('left', 'portrait_1', { at: [-190, -44] }),
    art.picture('right', 'portrait_2', { at: [190, -44] }),
    art.picture('stick_left', 'stick', { at: [-112, -34], scale: [-1, 1] }),
    art.picture('stick_right', 'stick', { at: [112, -34] }),
  ],
  words: '合成时会捡到彩棒。\n四个人一起敲，罐子碎了人人有糖！',
  go: '去参加',
});
