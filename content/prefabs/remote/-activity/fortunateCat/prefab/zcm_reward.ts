import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { asset, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { AssetHolder } from '#framework/views/AssetHolder';
import { artOf } from '../../../../kit/art';
import { lookUp } from '../../../../kit/cells';
import { inline, picture, sprite } from '../../../../kit/picture';

const art = artOf('remote/-activity/fortunateCat/texture');
const SIZE = [300, 96] as const;

const children = [
  node('zcm_icon', { at: [-186, 0], scale: 0.86 }, [
    part(Sprite, { sizeMode: SpriteSize.Raw, spriteFrame: art.frame('zcm1'), atlas: art.atlas }),
  ]),
  node('reward_bg', { at: [84, 0], size: SIZE }, [sprite('want', { size: SIZE })], [inline('reward_root', 6, {}, [])]),
  picture('next', 'sign-next', { at: [-100, 0], size: [34, 34] }, { tint: color.wood5 }),
];

/** The lucky cat with the possible rewards for an order. */
export default node(
  'zcm_reward',
  { size: [500, 112] },
  [
    lookUp(children),
    part(AssetHolder, { prefabs: [asset('prefab', 'remote/-activity/fortunateCat/prefab/cat_gift')] }),
  ],
  children,
);
