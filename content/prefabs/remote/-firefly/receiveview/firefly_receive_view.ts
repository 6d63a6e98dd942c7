import { asset, node } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { forest as art, figure } from '../../../kit/fireflies';
import { hollow } from '../../../kit/panels';
import { inline, picture } from '../../../kit/picture';
import { within } from '../../../kit/place';
import { text, type } from '../../../kit/text';
import { dialog } from '../../../kit/view';

const HEIGHT = 830;
const at = within(630, HEIGHT);
const FOLDER = 'remote/-firefly/receiveview';

const night = (children: Parameters<typeof node>[3]) => [art.picture('wood', 'scene'), ...(children ?? [])];
const words = (name: string, told: string) => text(name, told, { ...type.name, size: 30, at: [0, -172], width: 540 });

export default dialog(
  'firefly_receive_view',
  {
    title: '比赛结束',
    height: HEIGHT,
    closes: false,
    options: { destroyWhenClose: true },
    assets: {
      prefabs: ['firefly_receive_reward_item', 'firefly_receive_reward_item_self'].map((name) =>
        asset('prefab', `${FOLDER}/${name}`),
      ),
    },
    button: { name: 'btn_close', label: '收下' },
  },
  [
    node(
      'wind_view',
      { at: at(315, 216), active: false },
      [],
      [
        hollow(
          'win_stage',
          { size: [534, 270] },
          night([
            picture('win_glow', 'glow', { size: [460, 300] }, { tint: color.gold3, additive: true }),
            figure('treasure', 'treasure', 'idle_open', { at: [0, -92], scale: 1.1 }),
            figure('left', 'firefly', 'idle', { at: [-168, 26] }),
            figure('middle', 'firefly', 'idle', { at: [0, 92], scale: 0.9 }),
            figure('right', 'firefly', 'idle', { at: [168, 26] }),
          ]),
        ),
        words('win_words', '森林亮啦！我们队先到'),
      ],
    ),
    node(
      'failed_view',
      { at: at(315, 216), active: false },
      [],
      [
        hollow(
          'lost_stage',
          { size: [534, 270] },
          night([
            art.picture('lamp', 'ours_half', { at: [0, 6], scale: 1.4 }),
            figure('left_guest', 'firefly', 'idle', { at: [-150, -4], scale: 0.9 }),
            figure('right_guest', 'firefly', 'idle', { at: [150, 12], scale: 0.9 }),
          ]),
        ),
        words('lost_words', '对手快了一步，这些也归你'),
      ],
    ),
    inline('rewards', 20, { at: at(315, 532) }, []),
  ],
);
