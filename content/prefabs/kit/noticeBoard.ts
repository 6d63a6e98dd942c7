// The window with an announcement and a small gift. If there is no announcement, it shows a warning about fraud.
import { HorizontalAlign } from '#engine/components/Label';
import { Layout, LayoutType, ResizeMode } from '#engine/components/Layout';
import { RichText } from '#engine/components/RichText';
import { ScrollView } from '#engine/components/ScrollView';
import { Sprite } from '#engine/components/Sprite';
import { StencilMask } from '#engine/components/StencilMask';
import { type NodeDraft, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { artOf } from './art';
import { button } from './buttons';
import { picture } from './picture';
import { within } from './place';
import { text, type } from './text';
import { dialog } from './view';

const art = artOf('remote/-views/notice/textures/notice');
const HEIGHT = 960;
const at = within(630, HEIGHT);
const TEXT_SIZE = [452, 522] as const;

export interface Announcement {
  readonly title?: string;
  readonly content?: string;
}

export function noticeBoard(name: string, { title = '', content = '' }: Announcement = {}): NodeDraft {
  // The title can have several lines, so a Layout places the text below it.
  const body = node(
    'notice_words',
    { anchor: [0.5, 1], at: [0, TEXT_SIZE[1] / 2], size: TEXT_SIZE },
    [part(Layout, { type: LayoutType.Vertical, resizeMode: ResizeMode.Container, spacingY: 16 })],
    [
      node('notice_title', { size: [TEXT_SIZE[0], 48] }, [
        part(RichText, {
          text: title,
          maxWidth: TEXT_SIZE[0],
          color: color.ink9,
          font: 'title',
          fontSize: 34,
          horizontalAlign: HorizontalAlign.Center,
        }),
      ]),
      node('notice_content', { size: TEXT_SIZE }, [
        part(RichText, { text: content, maxWidth: TEXT_SIZE[0], color: color.ink7, fontSize: 26, lineHeight: 42 }),
      ]),
    ],
  );
  return dialog(
    name,
    {
      title: '公告',
      height: HEIGHT,
      assets: { sprites: [art.frame('icon_gift_open'), art.frame('icon_gift_closed')] },
    },
    [
      node(
        'activity_view',
        {},
        [],
        [
          picture('board', 'frame', { at: at(315, 412), size: [570, 648] }),
          node('sheet', { at: at(315, 406), size: [506, 588] }, [art.sprite('sheet', { size: [506, 588] })]),
          art.picture('pin_left', 'pin', { at: at(92, 140) }),
          art.picture('pin_right', 'pin-mint', { at: at(538, 140) }),
          node(
            'scroll_view',
            { at: at(315, 416), size: TEXT_SIZE },
            [part(ScrollView, { content: body, horizontal: false, vertical: true })],
            [node('view', { size: TEXT_SIZE }, [part(StencilMask)], [body])],
          ),
          node('bg_image', { at: at(315, 416), size: TEXT_SIZE, active: false }, [part(Sprite)]),
          art.picture('gift', 'icon_gift_closed', { at: at(126, 838) }),
          button('reward_btn', '', { size: 'L', width: 340, at: at(378, 842), labelName: 'reward_space' }),
          text('receive', '收下小礼', { ...type.name, size: 40, on: 'green', at: at(378, 835) }),
          text('received', '收过了', { ...type.name, size: 40, on: 'grey', at: at(378, 835), active: false }),
        ],
      ),
      node(
        'preventing_fraud_view',
        { active: false },
        [],
        [
          art.picture('guard', 'guard', { at: at(315, 230) }),
          text('fraud_title', '安心玩，小心骗', { ...type.heading, at: at(315, 352) }),
          text(
            'fraud_words',
            '付款都从游戏里点开。别人发来的付款链接，请别点。\n\n我们从不问你的密码和验证码。有人问，请别理他，把他的编号告诉我们。',
            { ...type.body, size: 26, align: 'left', at: at(78, 410), width: 474, wraps: true },
          ),
        ],
      ),
    ],
  );
}
