// The page of themes. Some are locked.
import { node } from '#engine/prefab/builder';
import { cloth } from '../kit/sampleGround';
import { boardTheme, type ThemeCard, themePage } from '../kit/themes';
import { themeView } from '../remote/-theme/view/theme_view';

const card = (picture: string, name: string, more: Partial<ThemeCard> = {}): ThemeCard => ({
  name,
  shown: boardTheme(picture),
  ...more,
});
const rows = [
  [card('theme1', '小摊', { chosen: true }), card('theme3', '金杯'), card('theme21', '糖果镇', { ends: true })],
  [
    card('theme5', '星空', { locked: true }),
    card('theme17', '萤火林', { locked: true }),
    card('theme22', '飘雪路', { locked: true }),
  ],
  [
    card('theme20', '小工坊', { locked: true }),
    card('theme27', '爱心屋', { locked: true }),
    card('theme23', '彩虹天空', { locked: true }),
  ],
];

export default node(
  'theme',
  { size: [750, 1334] },
  [],
  [cloth(), themeView(themePage('theme_board_view', '换上', rows))],
);
