import { BlockInput } from '#engine/components/BlockInput';
import { ScrollView } from '#engine/components/ScrollView';
import { Skeleton } from '#engine/components/Skeleton';
import { AlignMode, Widget } from '#engine/components/Widget';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { artOf } from '../../../../../kit/art';
import { progressBar } from '../../../../../kit/bars';
import { button } from '../../../../../kit/buttons';
import { prefabsOf } from '../../../../../kit/cardScreens';
import { eventPage } from '../../../../../kit/event';
import { icon, inline, picture, sprite } from '../../../../../kit/picture';
import { text, type } from '../../../../../kit/text';

const FOLDER = 'remote/-activity/-dream/main';
const art = artOf(`${FOLDER}/textures/dream`);

/** Number of rewards on the path. The table "dreams" has one row for each reward. */
export const REWARD_COUNT = 15;
const [FIRST, STEP, END] = [330, 176, 520];
const PATH_X = [0, 190, 236, 90, -130, -236, -160, 60] as const;
const places = Array.from(
  { length: REWARD_COUNT },
  (_, i) => [PATH_X[i % PATH_X.length] ?? 0, FIRST + i * STEP] as const,
);
const HEIGHT = FIRST + (REWARD_COUNT - 1) * STEP + END;
const START_POSITION = [-190, 190] as const;

/** Dots that mark the path between the rewards. */
const dots = [START_POSITION, ...places].flatMap(([x, y], i, all) => {
  const next = all[i + 1];
  if (!next) return [];
  return [0.27, 0.5, 0.73].map((share, j) =>
    art.picture(`dot_${i}_${j}`, 'dot', { at: [x + (next[0] - x) * share, y + (next[1] - y) * share] }),
  );
});
const puffs = places.flatMap(([x, y], i): readonly NodeDraft[] =>
  i % 2 ? [] : [art.picture(`puff_${i}`, 'puff', { at: [x > 0 ? -330 : 330, y + 60], scale: 0.7 + (i % 3) * 0.2 })],
);
const layer = (name: string) => node(`node_${name}_container`);

const content = node(
  'content',
  { anchor: [0.5, 0], at: [0, -417], size: [750, HEIGHT] },
  [],
  [
    art.picture('meadow', 'hill', { at: [0, 40], scale: 1.1 }),
    ...puffs,
    art.picture('castle', 'castle', { at: [0, HEIGHT - 210] }),
    ...dots,
    ...places.map((at, i) => art.picture(`cloud_${i}`, 'cloud', { at })),
    node(
      'node_base_container',
      {},
      [],
      places.map((at, i) => node(`slot_${i}`, { at })),
    ),
    ...['light', 'icon', 'item', 'click_btn'].map(layer),
    node(
      'horse',
      { at: START_POSITION },
      [],
      [
        node(
          'horse_scale',
          { scale: [-1, 1] },
          [],
          [
            node('horse_spine', {}, [
              part(Skeleton, { data: asset('spine', `${FOLDER}/spine/horse`), defaultAnimation: 'idle' }),
            ]),
          ],
        ),
      ],
    ),
  ],
);

/** The path can be scrolled. It has no mask, so that it stays visible behind the title and the buttons. */
const path = node(
  'scroll_view',
  { size: [750, 834] },
  [
    part(ScrollView, { content, horizontal: false, vertical: true }),
    part(Widget, { top: 200, bottom: 290, horizontalCenter: 0, mode: AlignMode.Always }),
  ],
  [node('view', { size: [750, 834] }, [part(Widget, { top: 0, bottom: 0, mode: AlignMode.Always })], [content])],
);

/** The next large reward, and the stars needed for it. */
const goal = node(
  'goal',
  { at: [0, 140], size: [726, 264] },
  [sprite('card', { size: [726, 264] }), part(BlockInput)],
  [
    picture('ground', 'reward-gold', { at: [-276, 56], size: [128, 132] }, {}, [
      icon('reward', 100, { at: [0, 4] }, 'gift'),
    ]),
    text('told', '下一份大礼', { ...type.name, align: 'left', at: [-192, 88] }),
    inline('stars', 6, { at: [284, 88] }, [
      icon('star', 44, {}, 'res_0'),
      text('value', '128', { ...type.number, size: 34 }),
    ]),
    progressBar('progress_bg', { width: 520, height: 44, at: [70, 34], label: '12/55', labelName: 'progress_text' }),
    button('go_btn', '去攒星星', { size: 'L', width: 360, at: [0, -58] }),
  ],
);

export default eventPage('dream_activity_view', {
  title: '星愿小路',
  ended: '活动已结束',
  help: false,
  ground: art.sprite('ground', { size: [1600, 2400] }),
  assets: {
    prefabs: prefabsOf(`${FOLDER}/prefab`, ['base', 'light', 'icon', 'item', 'click_btn']),
  },
  behind: [path],
  body: [],
  foot: [goal],
});
