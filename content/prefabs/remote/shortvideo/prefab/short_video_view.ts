import { BlockInput } from '#engine/components/BlockInput';
import { Opacity } from '#engine/components/Opacity';
import { Sprite } from '#engine/components/Sprite';
import { StencilMask } from '#engine/components/StencilMask';
import { asset, node, part } from '#engine/prefab/builder';
import { color, space } from '#framework/constants/style';
import { button, press, priceButton, roundButton } from '../../../kit/buttons';
import { tray } from '../../../kit/panels';
import { icon, inline, picture, sprite } from '../../../kit/picture';
import { within } from '../../../kit/place';
import { oldPrice } from '../../../kit/store';
import { text, type } from '../../../kit/text';
import { dialog } from '../../../kit/view';

const HEIGHT = 966;
const at = within(space.wide, HEIGHT);
const VIDEO_SIZE = [600, 359] as const;
const folder = 'remote/shortvideo';

const mark = (name: string, x: number, y: number) => node(name, { at: [x, y] });

/** The video's cover. Lines of the characters float over its upper half. */
const cover = node(
  'cover',
  { at: at(351, 284), size: VIDEO_SIZE },
  [part(Sprite, { spriteFrame: asset('spriteFrame', `${folder}/textures/cover/spriteFrame`) })],
  [
    node(
      'comments',
      { size: VIDEO_SIZE },
      [part(StencilMask)],
      [mark('start_mark', 310, 150), mark('low_mark', 310, 6), mark('end_mark', -620, 150)],
    ),
    roundButton('play_btn', 'sign-play', { color: 'green', side: 124, at: [0, -8] }),
    node(
      'lock',
      { size: VIDEO_SIZE, active: false },
      [press()],
      [
        node('shade', { size: VIDEO_SIZE }, [
          sprite('white', { size: VIDEO_SIZE }, { tint: color.ink9 }),
          part(Opacity, { opacity: 170 }),
        ]),
        icon('lock_sign', 110, { at: [0, 34] }, 'lock'),
        text('lock_words', '后面的故事，解锁全集就能看', {
          ...type.heading,
          color: color.white,
          at: [0, -62],
          width: 540,
        }),
      ],
    ),
  ],
);

export default dialog(
  'short_video_view',
  {
    title: '小屋剧场',
    height: HEIGHT,
    width: space.wide,
    assets: {
      prefabs: ['short_video_item', 'floating_text'].map((name) => asset('prefab', `${folder}/prefab/${name}`)),
      atlas: [asset('spriteAtlas', `${folder}/textures/short_video`)],
    },
  },
  [
    tray('frame', { at: at(351, 284), size: [VIDEO_SIZE[0] + 36, VIDEO_SIZE[1] + 36] }),
    cover,
    text('words', '全集短剧，再送一份点心', { ...type.heading, at: at(351, 518), width: 600 }),
    inline('rewards', 18, { at: at(351, 636) }, []),
    oldPrice('￥ 18', { at: at(351, 752) }, 28),
    priceButton('buy_btn', '￥ 12', { size: 'L', width: 360, labelName: 'price', at: at(351, 838) }),
    button('go_btn', '去看全集', { size: 'L', width: 360, at: at(351, 838), active: false }),
    node('touch_layer', { size: [1400, 2000], active: false }, [
      sprite('white', { size: [1400, 2000] }, { tint: color.ink9 }),
      part(Opacity, { opacity: 200 }),
      part(BlockInput),
      press(),
    ]),
    picture('player', 'white', { at: at(351, 284), size: VIDEO_SIZE, active: false }, { tint: color.ink9 }),
  ],
);
