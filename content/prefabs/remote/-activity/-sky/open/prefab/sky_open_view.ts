import { node } from '#engine/prefab/builder';
import { eventWindow } from '../../../../../kit/event';
import { picture } from '../../../../../kit/picture';
import { skyArt as art, skyFigure } from '../../../../../kit/sky';
import { text, type } from '../../../../../kit/text';

const count = (name: string, words: string, x: number) =>
  node(
    `${name}_card`,
    { at: [x, 12], size: [250, 110] },
    [],
    [
      picture(`${name}_ground`, 'want', { size: [250, 110] }),
      text(name, '3', { ...type.number, size: 48, at: [0, 14] }),
      text(`${name}_words`, words, { ...type.body, size: 22, at: [0, -32] }),
    ],
  );

export default eventWindow('sky_open_view', {
  title: '热气球大赛',
  stage: [
    art.picture('sky', 'vista', { size: [518, 234] }),
    art.picture('arch', 'rainbow', { size: [440, 226], at: [0, 0] }),
    skyFigure('me', 'common/spine/balloon', 'idle', { at: [0, -96], scale: 0.9 }, 'Me'),
    skyFigure('other', 'common/spine/balloon', 'idle', { at: [-160, -66], scale: 0.62 }, 'Other2'),
    skyFigure('third', 'common/spine/balloon', 'idle', { at: [160, -60], scale: 0.62 }, 'Other3'),
  ],
  words: '五只热气球，看谁先上云端。\n合成得越多，飞得越高！',
  soon: '热气球正在充气。\n很快就能起飞啦！',
  go: '去起飞',
  result: [count('fly_times', '飞过的比赛', -134), count('gift_count', '带回的礼物', 134)],
});
