import { Skeleton } from '#engine/components/Skeleton';
import { asset, node, part } from '#engine/prefab/builder';
import { artOf } from '../../../../kit/art';
import { eventWindow } from '../../../../kit/event';
import { picture } from '../../../../kit/picture';
import { text, type } from '../../../../kit/text';

const art = artOf('remote/-activity/-chef/textures/chef');
const figure = (name: string, path: string, plays: string, x: number, y: number, scale: number) =>
  node(name, { at: [x, y], scale }, [
    part(Skeleton, { data: asset('spine', `remote/-activity/-chef/${path}`), defaultAnimation: plays }),
  ]);

export default eventWindow('chef_rule_view', {
  title: '小厨神',
  stage: [
    picture('shine', 'glow', { size: [420, 260], at: [0, 10] }, { tint: 0xffe07a }),
    figure('oven', 'board/spine/oven', 'wait', -184, -26, 0.74),
    figure('juicer', 'board/spine/juicer', 'wait', 184, -26, 0.74),
    figure('cook', 'exchange/spine/cook', 'idle1', 0, -108, 0.94),
  ],
  words: '在家花掉体力，后厨就有火力。\n两样食材，做出一道拿手菜！',
  soon: '后厨还在备菜。\n开张以后，带上你的手艺来！',
  go: '去后厨',
  result: [
    node(
      'earned',
      { at: [0, 20] },
      [],
      [
        art.picture('hat', 'icon_hat', { at: [-44, 0], size: [74, 74] }),
        text('hats', '×128', { ...type.number, size: 46, align: 'left', at: [10, 0] }),
      ],
    ),
    text('result_words', '后厨打烊啦，谢谢你，小厨神！', { ...type.body, at: [0, -38] }),
  ],
});
