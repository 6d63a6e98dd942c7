// The collection book. Its items are ordered by item line.
import { ScrollView } from '#engine/components/ScrollView';
import { StencilMask } from '#engine/components/StencilMask';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { AssetHolder } from '#framework/views/AssetHolder';
import { type BookFrame, bookFrame, bookSprite, dot, tabIcon } from '../../../kit/book';
import { press } from '../../../kit/buttons';
import { hollow } from '../../../kit/panels';
import { type Frame, icon } from '../../../kit/picture';
import { text, type } from '../../../kit/text';
import { dialog } from '../../../kit/view';

const HEIGHT = 1150;
const WINDOW_SIZE = [650, 880] as const;
const TAB_SIZE = [196, 84] as const;
const tabs = ['item', 'cup', 'chef'] as const;

/** A picture and a text, shown in a tab that has no item lines yet. */
const waiting = (name: string, friend: Frame, title: string, words: string): NodeDraft =>
  node(
    name,
    { at: [0, -60], active: false },
    [],
    [
      icon('friend', 200, { at: [0, 120] }, friend),
      text('waiting_title', title, { ...type.heading, at: [0, -24] }),
      text('waiting_words', words, { ...type.body, at: [0, -74] }),
    ],
  );

/** `pages` contains example item lines for the first tab. In the game, code adds them. */
export function bookView(pages: readonly NodeDraft[] = []): NodeDraft {
  const layers = tabs.map((tab, i) =>
    node(
      tab,
      { active: !i },
      [part(AssetHolder, { prefabs: [asset('prefab', 'remote/-views/atlas/item_area')] })],
      [node('area', {}, [], i ? [] : pages), node('text'), node('reward'), node('icon')],
    ),
  );
  const content = node('content', { size: WINDOW_SIZE, anchor: [0.5, 1], at: [0, WINDOW_SIZE[1] / 2] }, [], layers);
  const list = node(
    'scroll_view',
    { size: WINDOW_SIZE, at: [0, -84] },
    [part(ScrollView, { content }), part(StencilMask)],
    [content],
  );
  const buttons = tabs.map((tab, i) => {
    const face: BookFrame = i ? 'label_nor' : 'label_sel';
    return node(
      `btn_${tab}`,
      {
        at: [(i - 1) * (TAB_SIZE[0] + 8), HEIGHT / 2 - 210],
        size: TAB_SIZE,
        anchor: [0.5, 0],
        touch: [TAB_SIZE[0], 110],
      },
      [bookSprite(face, { size: TAB_SIZE }), press()],
      [tabIcon('icon', `icon_${tab}`, !i), dot(`red_${tab}`, [80, 76], i === 1)],
    );
  });
  return dialog(
    'atlas_view',
    {
      title: '图鉴',
      width: 702,
      height: HEIGHT,
      assets: { sprites: (['label_sel', 'label_nor', 'handbook_02'] as const).map(bookFrame) },
    },
    [
      ...buttons,
      hollow('ground', { size: [662, 900], at: [0, -84] }),
      list,
      waiting('cup_waiting', 'head/lion', '留给杯赛的一页', '比赛里合出的新东西，都画在这里'),
      waiting('chef_waiting', 'head/bear', '留给后厨的一页', '后厨开张以后，新菜都写在这里'),
    ],
  );
}

export default bookView();
