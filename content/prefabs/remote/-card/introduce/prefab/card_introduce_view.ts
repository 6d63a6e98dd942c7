import { atlasFrame } from '#engine/assets/formats';
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { StencilMask } from '#engine/components/StencilMask';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import type { AssetRef } from '#engine/prefab/PrefabData';
import { ViewAnimation } from '#framework/constants/FrameworkDefine';
import { color } from '#framework/constants/style';
import { CentredWidget } from '#framework/widgets/CentredWidget';
import { button, closeButton } from '../../../../kit/buttons';
import { cardBox, fadable } from '../../../../kit/cardScreens';
import { panel, ribbon } from '../../../../kit/panels';
import { icon, inline, picture } from '../../../../kit/picture';
import { text, type } from '../../../../kit/text';
import { RIBBON_OVERHANG, viewParts } from '../../../../kit/view';

const MAIN = asset('spriteFrame', atlasFrame('remote/-card/introduce/main', 'bg_main'));
const PAPER_SIZE = [630, 1000] as const;
const PICTURE_SIZE = [534, 500] as const;
const CORNER_RADIUS = 36;

export interface IntroduceLook {
  readonly shows?: 'main' | 'season' | 'over';
  readonly scene?: AssetRef;
  readonly title?: AssetRef;
}

/** Says where the player finds card boxes: the picture of a box and an instruction. */
const prompt = (
  name: string,
  title: string,
  box: AssetRef,
  words: readonly [string, string],
  active: boolean,
): NodeDraft =>
  node(
    name,
    { at: [0, -180], size: [534, 168], active },
    [],
    [
      ribbon(`${name}_title`, title, { at: [0, 685] }),
      picture('ground', 'inset', { size: [534, 168] }),
      node('box', { at: [-186, 4], size: [118, 118] }, [part(Sprite, { spriteFrame: box })]),
      text('box_prompt_1', words[0], { ...type.name, align: 'left', at: [-108, 26], width: 360 }),
      text('box_prompt_2', words[1], { ...type.body, align: 'left', at: [-108, -22], width: 360 }),
    ],
  );

/** A line of the season's summary, such as "You got 86 cards". Code replaces the number, if there is one. */
const line = (name: string, y: number, before: string, number: readonly [string, string] | undefined, after: string) =>
  fadable(
    inline(name, 8, { at: [0, y] }, [
      text('before', before, { ...type.name, size: 27 }),
      ...(number ? [text(number[0], number[1], { ...type.number, size: 38, color: color.coral7 })] : []),
      ...(after === 'diamond'
        ? [icon('diamond', 46, {}, 'res_2')]
        : [text('after', after, { ...type.name, size: 27 })]),
    ]),
  );

export const introduceParts = ({ shows = 'main', scene = MAIN, title }: IntroduceLook = {}): readonly NodeDraft[] => {
  const window = {
    kind: 'rect',
    x: -PICTURE_SIZE[0] / 2,
    y: -PICTURE_SIZE[1] / 2,
    width: PICTURE_SIZE[0],
    height: PICTURE_SIZE[1],
    radius: CORNER_RADIUS,
  } as const;
  return [
    panel('panel', { size: PAPER_SIZE }),
    // This area shows only a part of the picture, which is wider. For some seasons, code moves the picture to the left.
    node(
      'window',
      { at: [0, 202], size: PICTURE_SIZE },
      [part(StencilMask, { shapes: [window] })],
      [node('bg', { size: [590, 661] }, [part(Sprite, { spriteFrame: scene })])],
    ),
    prompt(
      'main_box_prompt_container',
      '成长画册',
      cardBox.main,
      ['打开卡包，就有新卡片', '完成带卡包的订单就能得到'],
      shows === 'main',
    ),
    prompt(
      'match_box_prompt_container',
      '新一季开始啦',
      cardBox.season,
      ['打开赛季卡包，集齐这一季', '限时订单、免费卡包里都有'],
      shows === 'season',
    ),
    node(
      'match_over_prompt_container',
      { at: [0, -178], active: shows === 'over' },
      [],
      [
        node('match_end_0', { at: [0, 676] }, [
          part(Sprite, { sizeMode: SpriteSize.Raw, ...(title && { spriteFrame: title }) }),
        ]),
        picture('ground', 'inset', { size: [534, 228], at: [0, -2] }),
        line('match_end_1', 78, '这一季，你收到了', ['card_count', '86'], '张卡片'),
        line('match_end_2', 26, '集齐了', ['group_count', '4'], '个卡组'),
        line('match_end_3', -28, '多出来的换成', ['reward_count', '57'], 'diamond'),
        line('match_end_4', -82, '谢谢你，下一季见', undefined, ''),
      ],
    ),
    button('collect_btn', '去找卡包', { size: 'L', width: 360, at: [0, -378], active: shows !== 'over' }),
    fadable(
      button('reward_btn', '收下钻石', {
        size: 'L',
        width: 360,
        labelName: 'reward_btn_label',
        at: [0, -378],
        active: shows === 'over',
      }),
    ),
    // The close button is at the upper right corner of the paper.
    node('corner', { at: [26, -453] }, [], [closeButton({ at: [263, 930] })]),
  ];
};

const children = introduceParts();

/** The window that introduces a card album, or shows the result of a finished season. */
export default node(
  'card_introduce_view',
  { size: PAPER_SIZE },
  [
    ...viewParts(children, { options: { viewAnimation: ViewAnimation.Pop }, assets: { sprites: [MAIN] } }),
    part(CentredWidget, { minTop: RIBBON_OVERHANG }),
  ],
  children,
);
