// The window in which a friend speaks, one line after another. A line without a friend has the picture of a letter.
import { Widget } from '#engine/components/Widget';
import { node, part } from '#engine/prefab/builder';
import { ViewAnimation } from '#framework/constants/FrameworkDefine';
import { dimOpacity } from '#framework/constants/style';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { press } from '../../../kit/buttons';
import { friend, words } from '../../../kit/errands';
import { bubble, chip } from '../../../kit/marks';
import { picture, sprite } from '../../../kit/picture';
import { text, type } from '../../../kit/text';
import { screen } from '../../../kit/view';

const plate = { size: [132, 56], at: [190, 112], active: false } as const;
const paper = bubble('bg', { width: 702, height: 220 }, [
  picture('stamp', 'mail', { at: [288, 78], scale: 0.8 }),
  words(580, { at: [-20, 4] }),
  node(
    'name_bg',
    plate,
    [sprite('tag', plate)],
    [text('name', '', { ...type.name, size: 26, on: 'coral', at: [0, 4], width: 108 }, [part(i18nLabel)])],
  ),
  chip('go_on', '点击继续', { words: true, at: [246, -107] }),
]);
const speaker = friend({ scale: 1.6, active: false });

export default screen(
  'entrust_dialog_view',
  {
    options: {
      viewAnimation: ViewAnimation.Default,
      maskOpacity: dimOpacity.room,
      hideWhenClickMask: false,
    },
  },
  [
    node(speaker.data.name, speaker.data, [...speaker.parts, part(Widget, { horizontalCenter: 0, bottom: 370 })]),
    node(
      paper.data.name,
      paper.data,
      [...paper.parts, part(Widget, { horizontalCenter: 0, bottom: 180 })],
      paper.children,
    ),
    node('big_btn', { size: [2400, 3200] }, [press()]),
  ],
);
