import { BlockInput } from '#engine/components/BlockInput';
import { Skeleton } from '#engine/components/Skeleton';
import { asset, node, part } from '#engine/prefab/builder';
import { ViewAnimation, ViewLayer } from '#framework/constants/FrameworkDefine';
import { mainFrame } from '../../../kit/main';
import { frame, picture, sprite } from '../../../kit/picture';
import { screen } from '../../../kit/view';

const cloth = [1536, 2304] as const;
const edge = cloth[1] / 2;

export default screen(
  'animation_view',
  {
    options: { showMask: false, viewLayer: ViewLayer.Animation, viewAnimation: ViewAnimation.Default },
    assets: {
      prefabs: [asset('prefab', 'gameassets/-views/main/res_hit_animation')],
      sprites: [frame('home'), mainFrame('icon_board')],
    },
  },
  [
    node('mask', { size: [2400, 3200], active: false }, [part(BlockInput)]),
    node(
      'curtain',
      { size: cloth, active: false },
      [sprite('gingham', { size: cloth }, { tiled: true }), part(BlockInput)],
      [
        node('edge', { size: [cloth[0], 56], at: [0, -edge - 20] }, [
          sprite('awning', { size: [cloth[0], 56] }, { tiled: true }),
        ]),
        picture('glow', 'glow', { size: [520, 520] }),
        picture('emblem', 'home', { size: [220, 220] }),
      ],
    ),
    node('curtainSke', { active: false }, [part(Skeleton)]),
    node('res_hit_anims', {}),
  ],
);
