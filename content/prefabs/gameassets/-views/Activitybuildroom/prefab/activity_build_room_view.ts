// The panel in which the player builds the room of an event, one piece of furniture at a time.
import { atlasFrame } from '#engine/assets/formats';
import { Sprite } from '#engine/components/Sprite';
import { Widget } from '#engine/components/Widget';
import { asset, NodeDraft, node, part } from '#engine/prefab/builder';
import { ViewAnimation } from '#framework/constants/FrameworkDefine';
import { dimOpacity } from '#framework/constants/style';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { closeButton, pay } from '../../../../kit/buttons';
import { chip } from '../../../../kit/marks';
import { panel, ribbon } from '../../../../kit/panels';
import { inline, sprite } from '../../../../kit/picture';
import { roomProgress } from '../../../../kit/roomProgress';
import { text, type } from '../../../../kit/text';
import { screen } from '../../../../kit/view';

const ATLAS = 'gameassets/-views/Activitybuildroom/textures/build';
const HEIGHT = 560;
/** Distance from the lower edge of `view_node` up to the origin of the `container` node. */
const ORIGIN_Y = 97;
const at = (x: number, top: number) => [x, HEIGHT - ORIGIN_Y - top] as const;
const money = (side: number): NodeDraft =>
  node('icon', { size: [side, side] }, [
    part(Sprite, {
      spriteFrame: asset('spriteFrame', atlasFrame(ATLAS, 'res_38')),
      atlas: asset('spriteAtlas', ATLAS),
    }),
  ]);

/**
 * A button that builds the next piece of furniture. Code shows the green button if the player can pay, and the grey
 * button if not.
 */
const buildButton = (
  name: string,
  face: 'btn-green-l' | 'btn-grey-l',
  on: 'green' | 'grey',
  active: boolean,
): NodeDraft => {
  const size = { size: [380, 108] } as const;
  const number = (label: string, words: string) => text(label, words, { ...type.number, size: 42, on });
  return node(
    name,
    { ...size, at: at(0, 444), active },
    [sprite(face, size), pay()],
    [
      inline('container', 10, { at: [0, 7] }, [
        money(66),
        inline('label_node', 2, {}, [number('has_num', '120'), number('slash', '/'), number('need_num', '100')]),
      ]),
    ],
  );
};

const paper = panel('panel', { size: [878, HEIGHT + 140], at: at(0, (HEIGHT + 140) / 2) });
const close = closeButton({ at: at(372, 18) });

const sheet = node(
  'container',
  { at: [0, -570], size: [833, 0] },
  [part(Widget, { left: 0, right: 0 })],
  [
    // The panel is wider than the screen, so that its left and right edges are not visible.
    new NodeDraft(paper.data, [...paper.parts, part(Widget, { left: -22, right: -22 })], paper.children),
    ribbon('title', '河边小亭', { at: at(0, 4) }),
    roomProgress(520, { at: at(0, 158) }),
    text('progress_label', '2/6', { ...type.number, at: at(318, 158) }),
    text('talk_label', '小亭子', { ...type.heading, at: at(0, 290), width: 500 }, [part(i18nLabel)]),
    chip('experience', 'x20', { icon: 'res_4', labelName: 'exp_num', width: 128, at: at(0, 344) }),
    buildButton('green_btn_node', 'btn-green-l', 'green', true),
    buildButton('gray_btn_node', 'btn-grey-l', 'grey', false),
    new NodeDraft(close.data, [...close.parts, part(Widget, { right: 4 })], close.children),
  ],
);

export default screen(
  'activity_build_room_view',
  { options: { maskOpacity: dimOpacity.room, destroyWhenClose: true, viewAnimation: ViewAnimation.Default } },
  [node('view_node', { size: [833, 1334] }, [], [sheet])],
);
