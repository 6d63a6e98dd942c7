import { artOf } from '../../../../kit/art';
import { eventWindow } from '../../../../kit/event';
import { picture } from '../../../../kit/picture';

const art = artOf('remote/-activity/-scratch/main/textures/card');

export default eventWindow('scratch_start_view', {
  title: '刮刮乐园',
  stage: [
    picture('shine', 'glow', { size: [460, 260] }),
    art.picture('cat', 'cat', { at: [-190, -14], scale: 0.76 }),
    art.picture('pig', 'pig', { at: [190, -14], scale: 0.76 }),
    art.picture('ball', 'ball', { at: [0, 54], scale: 0.8 }),
    art.picture('foil_1', 'item_top_1', { at: [-62, -72], scale: 0.62, angle: 8 }),
    art.picture('foil_2', 'item_top_2', { at: [62, -72], scale: 0.62, angle: -8 }),
    art.picture('prize', 'prize', { at: [0, -62], scale: 0.86 }),
  ],
  words: '点篮子的时候，会掉下银币。\n刮开格子，把大奖找出来！',
  go: '去合成',
});
