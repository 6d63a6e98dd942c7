import { Skeleton } from '#engine/components/Skeleton';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { townArt as art, TOWN } from '../../../../kit/candyTown';
import { eventWindow } from '../../../../kit/event';
import { inline } from '../../../../kit/picture';
import { text, type } from '../../../../kit/text';

const figure = (name: string, file: string, x: number, scale: number, more = {}): NodeDraft =>
  node(name, { at: [x, -104], scale }, [
    part(Skeleton, { data: asset('spine', `${TOWN}/spine/${file}`), defaultAnimation: 'idle', ...more }),
  ]);

const SCALE = 0.8;
/** Width of the area for the medals, one for each match. */
const MEDALS_WIDTH = 520;

export default eventWindow('candy_enter_panel_view', {
  title: '糖果小镇',
  stage: [
    figure('left', 'house_1', -170, 0.72),
    figure('right', 'house_4', 170, 0.72),
    figure('car', 'car', 0, 0.8, { skin: 'hong' }),
  ],
  words: '合成攒糖果，开车逛小镇：\n每栋房子一份礼，大奖先到先得！',
  soon: '四辆小车就要出发了，\n一路都是糖果屋！',
  go: '去攒糖果',
  closes: false,
  assets: { atlas: [art.atlas] },
  result: [
    text('finish_counts', '走完了 3 趟小镇', { ...type.name, at: [0, 36] }),
    text('no_match', '糖果屋还会回来的。\n下次再来兜兜风吧！', {
      ...type.body,
      size: 28,
      at: [0, 26],
      width: 520,
      wraps: true,
      active: false,
    }),
    node('medals_place', { at: [0, -24], scale: SCALE }, [], [inline('medals', 16, {}, [], MEDALS_WIDTH / SCALE)]),
  ],
});
