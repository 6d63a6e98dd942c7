// The window with seven daily sign-in rewards.
import { Layout, LayoutType, ResizeMode } from '#engine/components/Layout';
import { Opacity } from '#engine/components/Opacity';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { button, press } from './buttons';
import { lookUp } from './cells';
import { chip, tag } from './marks';
import { inline, picture, sprite } from './picture';
import { within } from './place';
import { sheetPicture } from './store';
import { text, type } from './text';
import { dialog } from './view';

const ATLAS = 'remote/signin/textures/signin';
const HEIGHT = 1010;
const WIDTH = 702;
const at = within(WIDTH, HEIGHT);

const light = { at: at(526, -22), size: [84, 84] } as const;

type Stamp = 'stamp_1' | 'stamp_2' | 'stamp_3' | 'stamp_4' | 'stamp_5' | 'stamp_6' | 'stamp_7';
export type SignInDay = 'taken' | 'missed' | 'today' | 'later';

/** The label with the day's number. It is green for today and red for other days. */
const label = (name: string, index: number, y: number, active: boolean): NodeDraft =>
  node(
    name,
    { at: [0, y], active },
    [],
    [tag('day', `第 ${index + 1} 天`, { width: 124, color: name === 'green_label' ? 'mint' : 'coral' })],
  );

function cell(index: number, state: SignInDay, gifts: readonly NodeDraft[]): NodeDraft {
  const last = index === 6;
  const size = last ? ([624, 170] as const) : ([196, 232] as const);
  const place = last ? at(351, 752) : at(141 + 210 * (index % 3), 262 + 250 * Math.floor(index / 3));
  const today = state === 'today';
  const top = size[1] / 2 - 8;
  const make = button('re_signin_btn', '补签', {
    size: 'S',
    color: 'blue',
    width: 148,
    icon: 'icon_video',
    iconName: 'icon_ad',
    active: state === 'missed',
  });
  const content = node(
    'content',
    { at: [0, last ? -8 : -14] },
    [
      part(Layout, {
        type: last ? LayoutType.Horizontal : LayoutType.Vertical,
        resizeMode: ResizeMode.Container,
        spacingX: 30,
        spacingY: 10,
      }),
    ],
    [inline('rewards', last ? 24 : 6, { size: [0, 86], scale: last ? 1.17 : 0.93 }, gifts), make],
  );
  const children = [
    picture('bg', 'card', { size, active: !today }),
    picture('bg_today', 'card-ready', { size, active: today }),
    node('signin_btn', { size }, [press()]),
    content,
    node(
      'cover',
      { size, active: state === 'taken' },
      [],
      [
        picture('veil', 'round', { size: [size[0] - 8, size[1] - 14], at: [0, 3] }, { tint: color.milk1 }),
        sheetPicture('stamp', ATLAS, `stamp_${index + 1}` as Stamp, { at: [0, -6], size: [128, 128] }),
      ],
    ),
    label('purple_label', index, top, !today),
    label('green_label', index, top, today),
  ];
  return node(`item${index}`, { size, at: place }, [lookUp(children)], children);
}

export function signIn(
  name: string,
  days: readonly SignInDay[] = [],
  gifts: readonly (readonly NodeDraft[])[] = [],
): NodeDraft {
  const rays = node('rays', { at: [0, HEIGHT / 2], size: [1100, 1100] }, [
    part(Sprite, { spriteFrame: asset('spriteFrame', 'gameassets/common-5/rays/spriteFrame') }),
  ]);
  const host = node('host', { at: at(78, 34), scale: 1.05 }, [
    part(Skeleton, { data: asset('spine', 'gameassets/tasknpcspine-4/NPC1'), defaultAnimation: 'NormalIdle1' }),
  ]);
  return dialog(
    name,
    {
      title: '每日签到',
      height: HEIGHT,
      width: WIDTH,
      hasStatusBar: true,
      behind: [rays, host],
      options: { destroyWhenClose: true },
      assets: {
        prefabs: [asset('prefab', 'remote/-views/giftpack/parts/gift_box_goods')],
        atlas: [asset('spriteAtlas', ATLAS)],
      },
    },
    [
      node('title_light', light, [sprite('glint', light), part(Opacity)]),
      text('hint', '每天来坐坐，糯米都给你留一份', { ...type.body, at: at(351, 92), width: 560 }),
      node('signin', { at: at(351, 922) }, [], [button('signin_btn', '签到', { size: 'L', width: 360 })]),
      button('signined_btn', '已签到', { size: 'L', width: 300, color: 'grey', at: at(351, 922), active: false }),
      node(
        'items',
        {},
        [],
        [0, 1, 2, 3, 4, 5, 6].map((index) => cell(index, days[index] ?? 'later', gifts[index] ?? [])),
      ),
      chip('clock', '02:13:45', { icon: 'clock', labelName: 'time_label', at: at(588, 922), active: false }),
    ],
  );
}
