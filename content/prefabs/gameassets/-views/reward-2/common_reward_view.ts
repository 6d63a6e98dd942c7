import { Sprite } from '#engine/components/Sprite';
import { asset, node, part } from '#engine/prefab/builder';
import { ViewAnimation, ViewLayer } from '#framework/constants/FrameworkDefine';
import { button } from '../../../kit/buttons';
import { confetti } from '../../../kit/clips';
import { panel, ribbon } from '../../../kit/panels';
import { screen } from '../../../kit/view';

const HEIGHT = 446;

const rays = node('guang', { size: [1500, 1500] }, [
  part(Sprite, { spriteFrame: asset('spriteFrame', 'gameassets/common-5/rays/spriteFrame') }),
]);

export default screen(
  'common_reward_view',
  {
    options: { viewLayer: ViewLayer.Popup, viewAnimation: ViewAnimation.Pop, hideWhenClickMask: false },
    assets: { prefabs: [asset('prefab', 'gameassets/-views/reward-2/common_reward_Item')] },
  },
  [
    rays,
    confetti('confetti'),
    panel('panel', { size: [630, HEIGHT] }),
    ribbon('title', '恭喜获得', { at: [0, HEIGHT / 2 + 5] }),
    // At this scale, a row of three rewards is 534 wide and fits inside of the panel.
    node('reward_bg', { size: [534, 180], at: [0, 40], scale: 0.93 }),
    button('get_btn', '收下', { size: 'L', width: 360, at: [0, 120 - HEIGHT / 2] }),
  ],
);
