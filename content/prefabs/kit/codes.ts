// A window with QR codes, for example of the game's chat group. Each tab shows one code.
import { Layout, LayoutType, ResizeMode } from '#engine/components/Layout';
import { Sprite } from '#engine/components/Sprite';
import { type ComponentDraft, type NodeDraft, node, part } from '#engine/prefab/builder';
import { color, space } from '#framework/constants/style';
import { Loading } from '#framework/views/Loading';
import { press } from './buttons';
import { lookUp } from './cells';
import { tabs } from './choices';
import { card, hollow } from './panels';
import { picture } from './picture';
import { within } from './place';
import { text, type } from './text';
import { dialog } from './view';

const HEIGHT = 904;
const CODE_SIDE = 400;
const at = within(space.popup, HEIGHT);
const [, middle] = at(0, 500);

const pages = [
  ['wjq', '邻居群', '扫一扫，进群和邻居们聊聊'],
  ['vip', '贵宾', '扫一扫，有人专门帮你'],
  ['gzh', '公众号', '扫一扫，新鲜事第一个知道'],
] as const;

/** The content of one tab. The QR code and the texts are hidden until the picture of the code is loaded. */
function page(name: string, words: string, isFirst: boolean): NodeDraft {
  const children = [
    hollow('ground', { size: [CODE_SIDE + 44, CODE_SIDE + 44], at: [0, 20] }),
    node('loading', { at: [0, 20] }, [...picture('', 'loading').parts, part(Loading)]),
    node('image', { at: [0, 20], size: [CODE_SIDE, CODE_SIDE], active: false }, [part(Sprite), press()]),
    text('welcome_hint', words, { ...type.heading, size: 29, at: [0, -246], width: 540, active: false }),
    text('save_hint', '点一下图片，存进相册', { ...type.hint, color: color.ink7, at: [0, -296], active: false }),
  ];
  return node(name, { at: [0, middle], active: isFirst }, [lookUp(children)], children);
}

/** Places the tabs with a Layout, so that a hidden tab leaves no gap. */
function inRow(made: NodeDraft): NodeDraft {
  const names = ['group_select', 'vip_select', 'gzh_select'];
  made.children.forEach((tab, i) => {
    Object.assign(tab.data, { name: names[i] });
  });
  const row: ComponentDraft = part(Layout, {
    type: LayoutType.Horizontal,
    resizeMode: ResizeMode.Container,
    spacingX: -4,
  });
  return node(made.data.name, made.data, [...made.parts, row], made.children);
}

export const codes = (name: string): NodeDraft =>
  dialog(name, { title: '找邻居', height: HEIGHT, ribbonWidth: 380 }, [
    card('paper', { size: [566, 628], at: at(315, 521) }),
    inRow(
      tabs(
        'layout',
        pages.map(([, label]) => label),
        { at: at(315, 173), width: 176 },
      ),
    ),
    ...pages.map(([node, , words], i) => page(node, words, i === 0)),
  ]);
