import { Layout, LayoutType, ResizeMode } from '#engine/components/Layout';
import { Opacity } from '#engine/components/Opacity';
import { Sprite } from '#engine/components/Sprite';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { button } from '../../../../kit/buttons';
import { fadable, letters, prefabsOf } from '../../../../kit/cardScreens';
import { picture } from '../../../../kit/picture';
import { text, type } from '../../../../kit/text';
import { screen } from '../../../../kit/view';

const WORDS = '集齐啦！';
const GAP = 14;
const beside = part(Layout, { type: LayoutType.Horizontal, resizeMode: ResizeMode.Container, spacingX: GAP });

export interface CollectedLook {
  readonly group?: string;
  readonly cards?: readonly NodeDraft[];
  readonly lights?: readonly NodeDraft[];
  readonly icons?: readonly NodeDraft[];
  readonly counts?: readonly NodeDraft[];
}

/** The cards of a completed group in front of a turning light, with the reward below. */
export const collectedParts = (look: CollectedLook = {}): readonly NodeDraft[] => [
  node('light', { at: [0, 60], size: [1500, 1500] }, [
    part(Sprite, { spriteFrame: asset('spriteFrame', 'gameassets/common-5/rays/spriteFrame') }),
  ]),
  letters(
    'title',
    { at: [0, 470], size: [400, 120] },
    [...WORDS].map((letter, i) =>
      text(`letter_${i + 1}`, letter, { ...type.ribbon, size: 92, on: 'coral', spacing: 0 }),
    ),
  ),
  text('group_name', look.group ?? '卡组', { ...type.heading, size: 38, on: 'gold', at: [0, 366], width: 560 }, [
    part(Opacity),
    part(i18nLabel, { i18nKey: look.group ?? '卡组' }),
  ]),
  node('card_container', { at: [0, 90], size: [202, 294], scale: 1.1 }, [], look.cards),
  node(
    'reward_container',
    { at: [0, -290] },
    [part(Opacity)],
    [
      picture('reward_ground', 'card', { size: [560, 176] }),
      node('reward_light_container', {}, [beside], look.lights),
      node('reward_icon_container', {}, [{ ...beside }], look.icons),
      node('reward_count_container', {}, [{ ...beside }], look.counts),
    ],
  ),
  fadable(button('reward_btn', '领取', { size: 'L', width: 360, at: [0, -470] })),
];

export default screen(
  'card_collect_reward_view',
  {
    options: { destroyWhenClose: true, hideWhenClickMask: false },
    assets: {
      prefabs: prefabsOf('remote/-card/collectreward/prefab', ['reward_light', 'reward_icon', 'reward_count']),
    },
  },
  collectedParts(),
);
