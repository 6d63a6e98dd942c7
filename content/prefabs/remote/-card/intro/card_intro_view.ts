import { atlasFrame } from '#engine/assets/formats';
import { PageView } from '#engine/components/PageView';
import { Sprite } from '#engine/components/Sprite';
import { StencilMask } from '#engine/components/StencilMask';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { ViewAnimation } from '#framework/constants/FrameworkDefine';
import { color } from '#framework/constants/style';
import { closeButton, roundButton } from '../../../kit/buttons';
import { panel, ribbon } from '../../../kit/panels';
import { picture } from '../../../kit/picture';
import { spread } from '../../../kit/place';
import { text, type } from '../../../kit/text';
import { screen } from '../../../kit/view';

const BOOK = 'remote/-card/intro/booklet';
type Shown = 'intro_01' | 'intro_02' | 'intro_03' | 'intro_03_1';
const frame = (name: Shown) => asset('spriteFrame', atlasFrame(BOOK, name));
const PAPER_SIZE = [630, 880] as const;
const PAGE_SIZE = [540, 690] as const;

const pages: readonly (readonly [Shown, string, string])[] = [
  ['intro_01', '找到卡包', '完成带卡包的订单，\n打开它，就有新卡片'],
  ['intro_02', '贴进卡册', '每张新卡片送你体力，\n集齐一组，还有大奖'],
  ['intro_03', '多的别丢', '送给朋友，\n或者三张换一个愿望'],
];

const page = ([shown, title, words]: (typeof pages)[number], index: number): NodeDraft =>
  node(
    `page_${index + 1}`,
    { size: PAGE_SIZE },
    [],
    [
      picture('frame', 'frame', { size: [456, 500], at: [0, 100] }),
      // Code replaces the last picture if cards can't be sent to friends.
      node(`picture_${index + 1}`, { size: [406, 452], at: [0, 104] }, [part(Sprite, { spriteFrame: frame(shown) })]),
      text(`title_${index + 1}`, title, { ...type.heading, size: 38, at: [0, -190] }),
      text(`words_${index + 1}`, words, { ...type.body, size: 29, at: [0, -226], width: 500, wraps: true }),
    ],
  );

export const bookletParts = (open = 0): readonly NodeDraft[] => {
  const made = pages.map(page).slice(open);
  const content = node('pages', { size: PAGE_SIZE }, [], made);
  const dots = spread(pages.length, 24, 20).flatMap((x, i) => [
    picture(`off${i + 1}`, 'disc', { at: [x, -384], size: [18, 18] }, { tint: color.milk3 }),
    picture(`on${i + 1}`, 'disc', { at: [x, -384], size: [26, 26], active: i === open }, { tint: color.coral5 }),
  ]);
  return [
    node(
      'container',
      { size: PAPER_SIZE },
      [],
      [
        panel('panel', { size: PAPER_SIZE }),
        ribbon('title', '卡片小册子', { at: [0, PAPER_SIZE[1] / 2 + 5] }),
        node(
          'content$PageView',
          { size: PAGE_SIZE, at: [0, 4] },
          [part(PageView, { content })],
          [node('view', { size: PAGE_SIZE }, [part(StencilMask)], [content])],
        ),
        ...dots,
        roundButton('left$Button', 'sign-back', { side: 84, at: [-292, 112], active: open > 0 }),
        roundButton('right$Button', 'sign-next', { color: 'green', side: 84, at: [292, 112], active: open < 2 }),
        closeButton({ at: [289, PAPER_SIZE[1] / 2 - 23] }),
      ],
    ),
  ];
};

/** A booklet with three pages that explains the cards. */
export default screen(
  'card_intro_view',
  {
    reference: 'CardIntroViewRef',
    options: { viewAnimation: ViewAnimation.Pop },
    assets: { sprites: [frame('intro_03'), frame('intro_03_1')] },
  },
  bookletParts(),
);
