import { node } from '#engine/prefab/builder';
import { button } from '../../../kit/buttons';
import { picture } from '../../../kit/picture';
import { text, type } from '../../../kit/text';
import { dialog } from '../../../kit/view';

const line = (name: string, words: string, y: number) =>
  text(name, words, { ...type.body, size: 28, at: [0, y], width: 500, wraps: true });

/** Asks before a cup is restarted, or before the event's cup starts while the player is playing another one. */
export default dialog('restart_tips_view', { title: '开始杯赛', height: 560 }, [
  node(
    'restart_view',
    {},
    [],
    [
      picture('trophy', 'trophy', { at: [0, 132], size: [120, 120] }),
      line('restart_label1', '棋盘、小屋和订单都留着，\n再给你7天。', 50),
      line('restart_label2', '换奖杯的东西，要重新合成。', -46),
      button('no_btn', '先不', { color: 'blue', width: 216, at: [-124, -182] }),
      button('ok_btn', '再来', { width: 216, at: [124, -182] }),
    ],
  ),
  node(
    'begin_view',
    { active: false },
    [],
    [
      picture('clock', 'clock', { at: [0, 112], size: [140, 140] }),
      line('begin_label1', '「夏日乐悠悠」先停一停，\n剩下的天数都留着。', 6),
      button('begin_btn', '开始', { size: 'L', width: 320, at: [0, -176] }),
    ],
  ),
]);
